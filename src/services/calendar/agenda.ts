import { getDifferentDaysBetween } from '@/core/dates';
import type { CalendarEvent, Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { AgendaRow, RootState } from '@/core/store/state';
import { AgendaSectionType } from '@/core/vocabulary';
import { createNeededSections, getDayOf, getListedDay, spreadOverDays } from '@/model/events/days';
import { newPlanSort } from '@/model/events/order';
import { getEndEpoch } from '@/model/events/readings';
import { isBundle, isDynamic, isFixedEvent, isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { getLevelOfNumber } from '@/queries/priorities/numbers';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { hasDirectPlan, inTrashTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { comparatorForTreeOrder } from '@/queries/treeOrder';
import {
  createBlockRow,
  createFixedRow,
  createHeader,
  createMarkerRow,
  getAgendaRowKey,
  isSameAgendaRow,
} from './agendaRows';
import { sortWithEventStartEpoch } from './calendarRows';
import { keepUnchangedRows } from './keepRows';

interface Agenda {
  readonly events: readonly CalendarEvent[] | null | undefined;
  /** Looked through for what the store doesn't hold. */
  readonly tasks: readonly Task[] | null | undefined;
  readonly firstDay: string | null | undefined;
  readonly lastDay: string | null | undefined;
  /** Whether each day has a header of its own. */
  readonly withHeaders: boolean;
  /** From the id of a task that was just dropped into the agenda to the id that its rows are to take. */
  readonly focusIds?: Readonly<Record<string, string>>;
}

/**
 * The rows of the given days: for each day what has a time, then the work for which the scheduler found none,
 * then the work that it has not looked at yet.
 */
export function getSectionData(
  state: RootState,
  { events, tasks, firstDay, lastDay, withHeaders, focusIds = noEntries }: Agenda,
): { readonly result: readonly AgendaRow[]; readonly errors: readonly string[] } {
  Logger.consoleLog('prepare agenda data');
  if (!events || !tasks || !firstDay || !lastDay) return { result: noItems, errors: noItems };

  const errors: string[] = [];
  const sections = createNeededSections<AgendaRow>(getDifferentDaysBetween(firstDay, lastDay), firstDay);
  const days = [...sections.keys()];
  const addRow = (row: AgendaRow) => sections.get(row.sectionStart ?? '')?.push(row);
  const findTask = createTaskLookup(state, tasks);
  const now = Date.now();
  // What has a time is put in order day by day.
  const markers = events.filter(isUnscheduledEvent).sort(newPlanSort);
  const unseenPlans = new Set(markers.map(({ planId }) => planId));
  for (const event of [...events.filter((event) => !isUnscheduledEvent(event)), ...markers]) {
    if (isBundle(event) || event.inTrash || isFixedEventInPast(event, now)) continue;
    const task = event.taskId ? findTask(event.taskId) : undefined;
    if (event.taskId && !task) errors.push(`This task does not exist in the store: ${event.taskId}`);
    const isFirstOfPlan = unseenPlans.delete(getPlanIdFromTaskAndEvent(event, task));
    if (isFixedEvent(event)) {
      for (const { day, part } of spreadOverDays(event, days)) addRow(createFixedRow(part, day));
    } else if (task && !inTrashTask(task)) {
      if (isDynamic(event)) {
        // What began before today is listed as long as it is under way.
        const day = getEndEpoch(event) > now ? getListedDay(event, firstDay) : getDayOf(event.start);
        addRow(focus(createBlockRow(event, task, day), focusIds[task.id]));
      } else if (isUnscheduledEvent(event) && isMarkerListed(event, isFirstOfPlan)) {
        const { UNSCHEDULED, NEW } = AgendaSectionType;
        const isLeaf = isLeaveWithCheckActiveSubTasks(task, state);
        addRow(createMarkerRow(event, task, event.dontShowOnCalendar ? NEW : UNSCHEDULED, isLeaf));
      }
    }
  }
  const rows = Array.from(sections, ([day, rowsOfDay]) => listDay(day, rowsOfDay, withHeaders)).flat();
  // Only one list shows what was just dropped: the first one for which both its event and its task have arrived.
  if (rows.some(({ task }) => task && focusIds[task.id])) ShareCodeValues.lastAddedInAgenda = {};
  const result = keepUnchangedRows(rows, ShareCodeValues.agendaRows, isSameAgendaRow, getAgendaRowKey);
  ShareCodeValues.agendaRows = result;
  return { result, errors };
}

function createTaskLookup(state: RootState, tasks: readonly Task[]): (id: string) => Task | undefined {
  let byId: ReadonlyMap<string, Task> | undefined;
  return (id) => {
    const task = find(id, state);
    if (task) return task;
    byId ??= new Map(tasks.map((given) => [given.id, given]));
    return byId.get(id);
  };
}

export const isFixedEventInPast = (event: CalendarEvent, nowEpoch: number): boolean =>
  isFixedEvent(event) && !event.allDay && getEndEpoch(event) < nowEpoch;

/** The plan that the event stands for: without one of its own, the one that its task follows. */
export function getPlanIdFromTaskAndEvent({ planId }: CalendarEvent, task?: Task | null): string | null {
  return planId || (hasDirectPlan(task) ? null : (task?.inheritedConfigs?.plans?.[0] ?? null));
}

const focus = (row: AgendaRow, id: string | undefined): AgendaRow =>
  id ? { ...row, id, focused: true } : row;

/** A hidden marker is the only trace of a new plan. It counts once, and not beside anything else of the plan. */
const isMarkerListed = (
  { planId, temp, dontShowOnCalendar }: CalendarEvent,
  isFirstOfPlan: boolean,
): boolean => !dontShowOnCalendar || Boolean(!temp && planId && isFirstOfPlan);

/** A marker tells no time, so the tasks themselves decide. */
const byPriorityThenOutline = (a: AgendaRow, b: AgendaRow): number =>
  getLevelOfNumber(a.task?.priority ?? 0) - getLevelOfNumber(b.task?.priority ?? 0) ||
  comparatorForTreeOrder(a.task, b.task);

function listDay(day: string, rows: readonly AgendaRow[], withHeader: boolean): readonly AgendaRow[] {
  const { DAY, UNSCHEDULED, NEW } = AgendaSectionType;
  const rowsOf = (type: AgendaSectionType) => rows.filter(({ sectionType }) => sectionType === type);
  const withOwnHeader = (type: AgendaSectionType) => {
    const markers = rowsOf(type).sort(byPriorityThenOutline);
    return markers.length > 0 ? [createHeader(day, type), ...markers] : markers;
  };
  return [
    ...(withHeader ? [createHeader(day, DAY)] : []),
    ...sortWithEventStartEpoch(rowsOf(DAY)),
    ...withOwnHeader(UNSCHEDULED),
    ...withOwnHeader(NEW),
  ];
}
