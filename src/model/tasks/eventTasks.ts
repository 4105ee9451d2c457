import { convertToValidDateTimeFormat, getEndOfDay, getStartOfDay } from '@/core/dates';
import type { CalendarEvent, Task } from '@/core/documents';
import { getBudgetById, getUser } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { RootState } from '@/core/store/state';
import { EventType } from '@/core/vocabulary';
import {
  addChangeSets,
  type ChangeSet,
  createUpdateObject,
  type ServiceTexts,
} from '@/model/changes/changes';
import { getEmptyDoc, getNewItem, getServerTimeStamp } from '@/model/changes/documents';
import { ServiceMessages } from '@/model/changes/messages';
import { getLocalTimes } from '@/model/events/readings';
import { setPlan } from '@/model/plans/setPlan';
import { atTheEnd, handleTreeOrders } from '@/model/tree/placement';
import type { Documents } from '@/platform/documents/types';
import { isFixedEvent, isImported } from '@/queries/eventDisplay/kinds';
import { indexOf } from '@/queries/index/sharedIndex';
import { withChanges } from '@/queries/index/workingState';
import { getBudgetZone, getTaskColor, isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { addToTrash } from './trash';

interface LinkOptions {
  /** The task that the user files the event under. */
  readonly parent?: Task | null | undefined;
  /** The event is still to be stored. */
  readonly isNew?: boolean;
}

/**
 * Writes an event of the user's own or another calendar, given as it is to be, together with the task that mirrors
 * it. Under a new parent it gets a new one, and the former one goes to the trash.
 */
export function manageRelatedTaskForFixedEvent(
  state: RootState,
  documents: Documents,
  event: CalendarEvent,
  { parent, isNew = false }: LinkOptions,
): ChangeSet & ServiceTexts {
  if (!isFixedEvent(event)) return {};
  const stays = parent && parent.id === event.parent;
  const linked =
    parent && !stays ? addMirrorTask(state, documents, event, parent) : { link: stays ? {} : noLink };
  if ('error' in linked) return { error: linked.error };

  const stored = indexOf(state).events.get(event.id);
  const update = createUpdateObject<CalendarEvent>(
    stored ?? { id: event.id },
    { ...event, ...linked.link },
    isNew ? 'ADD' : 'UPDATE',
  );
  const written = addChangeSets(linked.changes ?? {}, { events: { [event.id]: update } });
  const former = stays ? undefined : find(event.taskId, state);
  if (!former) return written;
  const { tasks } = addToTrash(withChanges(state, written), documents, [former]);
  return addChangeSets(written, { tasks });
}

const noLink: Partial<CalendarEvent> = {
  taskId: null,
  parent: null,
  parentName: null,
  timeBlocked: null,
  filterId: null,
  budgetZoneId: null,
  zoneColor: null,
};

interface Mirrored {
  readonly changes?: ChangeSet;
  /** What the event says of its task. */
  readonly link: Partial<CalendarEvent>;
}

/** The last subtask of the parent from now on, at the event's time. */
function addMirrorTask(
  state: RootState,
  documents: Documents,
  event: CalendarEvent,
  parent: Task,
): Mirrored | { readonly error: string } {
  if (isCompleteTask(parent)) return { error: ServiceMessages.errorPlaceBelowCompletedTask };
  const { id } = getEmptyDoc(documents, collections.TASKS);
  const fields: Omit<Task, 'id'> = {
    name: event.name ?? undefined,
    filterId: event.filterId,
    ...(isImported(event) && { fixedEventId: event.id, captureType: 'FIXED_EVENT' }),
  };
  const task: Task = { id, ...getNewItem(fields, getUser(state)?.id, getServerTimeStamp(documents)) };
  const placed: ChangeSet = { tasks: handleTreeOrders(state, [task], parent, atTheEnd, true) };
  const { start, end } = getLocalTimes(event);
  const { error, tasks, plans } = setPlan(withChanges(state, placed), documents, id, {
    action: 'HAS_FIXED_PLAN',
    start: event.allDay ? convertToValidDateTimeFormat(getStartOfDay(start)) : start,
    end: event.allDay ? convertToValidDateTimeFormat(getEndOfDay(end)) : end,
  });
  if (error) return { error };

  const budgetZoneId = getBudgetZone(parent) ?? null;
  return {
    // The event itself stands for the plan on the calendar.
    changes: addChangeSets(placed, { tasks, plans }),
    link: {
      ...(!isImported(event) && { type: EventType.DYNAMIC, color: getTaskColor(parent) ?? null }),
      taskId: id,
      planId: Object.values(plans ?? {}).find(({ method }) => method === 'ADD')?.original.id,
      parent: parent.id,
      parentName: parent.name ?? null,
      timeBlocked: true,
      budgetZoneId,
      zoneColor: (budgetZoneId && getBudgetById(state, budgetZoneId).color) || null,
    },
  };
}
