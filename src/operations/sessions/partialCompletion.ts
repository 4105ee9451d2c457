import type { CalendarEvent, SessionId, Task } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { getUser } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import type { ListRow, RootState } from '@/core/store/state';
import { ServiceMessages } from '@/model/changes/messages';
import { type MaybeId, query, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { getRecurringPlan } from '@/queries/planReadings';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { getDefaultDuration, isOnHoldTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { prepareDataForPartialComplete as prepare } from '@/services/partialCompletion/prepare';
import { savePartialObject } from '@/services/partialCompletion/save';
import { CompletionComponent, type PartialCompleteData } from '@/services/partialCompletion/types';

/** What comes next, and what it is about. For "PARTIAL_COMPONENT" it is a whole `PartialCompleteData`. */
export interface CompletionStep extends Partial<PartialCompleteData> {
  readonly event?: CalendarEvent;
  readonly sessions?: readonly SessionId[];
  /** The recurring plan among whose sessions the user has to choose. */
  readonly planId?: string;
  /** Minutes. */
  readonly defaultDuration?: number | undefined;
}

type MaybeRow = ListRow | null | undefined;
type BundleRow = (ListRow & { readonly events?: readonly CalendarEvent[] }) | null | undefined;

/** Where the request comes from. */
interface Origin {
  readonly event: CalendarEvent | null | undefined;
  readonly suggestionRow: MaybeRow;
  readonly bundleRow: BundleRow;
  readonly filterRow: MaybeRow;
}

const getSessionIdOfRow = (row: MaybeRow) => (row?.session ?? row?.sessionProps)?.sessionId;

const getComponent = (subject: 'TASK' | 'SESSION' | 'EVENT' | 'EVENTS', isUndo?: boolean) =>
  CompletionComponent[isUndo ? (`UNDO_COMPLETE_${subject}` as const) : (`COMPLETE_${subject}` as const)];

/** Decides what a request to complete something leads to. The row is given in the place of its list. */
export const getPartialCompleteComponent = (
  taskId: MaybeId,
  agendaRow?: MaybeRow,
  suggestionRow?: MaybeRow,
  isPartial?: boolean,
  bundleRow?: BundleRow,
  isUndo?: boolean,
  filterRow?: MaybeRow,
  calendarEvent?: CalendarEvent | null,
) =>
  query((state): CompletionStep => {
    const event = calendarEvent ?? agendaRow?.event;
    const origin = { event, suggestionRow, bundleRow, filterRow };
    const task = find(calendarEvent?.taskId || taskId, state);
    const defaultDuration = getDefaultDuration(getUser(state));
    if (!task) return { defaultDuration, ...(event && { component: getComponent('EVENT', isUndo), event }) };
    if (!isPartial || isUndo) return { defaultDuration, task, ...getFullStep(state, task, origin, isUndo) };
    const step = getPartialStep(state, task, origin);
    return step.component === CompletionComponent.PARTIAL_COMPONENT ? step : { defaultDuration, ...step };
  });

function getFullStep(state: RootState, task: Task, origin: Origin, isUndo?: boolean): CompletionStep {
  const { suggestionRow, bundleRow, filterRow } = origin;
  const events = origin.event
    ? [origin.event]
    : suggestionRow
      ? undefined
      : bundleRow && (bundleRow.events ?? []);
  if (events) {
    const [event] = events;
    if (events.length > 1) return { component: getComponent('EVENTS', isUndo), events };
    return event ? { component: getComponent('EVENT', isUndo), event } : {};
  }
  const sessionId = getSessionIdOfRow(suggestionRow ?? filterRow);
  if (isSession(sessionId)) return { component: getComponent('SESSION', isUndo), sessions: [sessionId] };
  const plan = getRecurringPlan(task, state);
  if (suggestionRow || isUndo || !plan || isOnHoldTask(task))
    return { component: getComponent('TASK', isUndo) };
  return { component: CompletionComponent.SELECT_SESSIONS_COMPONENT, planId: plan.id };
}

function getPartialStep(state: RootState, task: Task, origin: Origin): CompletionStep {
  if (!isLeaveWithCheckActiveSubTasks(task, state))
    return { error: ServiceMessages.errorUpdateDurationForParent };
  const { event, suggestionRow, bundleRow, filterRow } = origin;
  const sessionId = [
    event?.sessionId,
    getSessionIdOfRow(suggestionRow),
    bundleRow?.event?.sessionId,
    getSessionIdOfRow(filterRow),
  ].find(isSession);
  const plan = getRecurringPlan(task, state);
  if (plan && !sessionId) {
    return {
      component: CompletionComponent.SELECT_SESSIONS_COMPONENT_FOR_PARTIAL_COMPONENT,
      planId: plan.id,
    };
  }
  const data = prepare(state, task.id, sessionId, event ?? bundleRow?.event);
  return { ...data, component: CompletionComponent.PARTIAL_COMPONENT };
}

/** No value for a task that is gone. */
export const prepareDataForPartialComplete = (taskId: string, sessionId?: SessionId | null) =>
  query((state) => prepare(state, taskId, sessionId));

export const savePartialCompleteData =
  (data: PartialCompleteData): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const result = savePartialObject(getState(), getFirestore(), data);
    return dispatch(writeChanges(result, reportAs('UPDATE_TASK', [data.task.id])));
  };
