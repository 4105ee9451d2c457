import type { CalendarEvent } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { EventType } from '@/core/vocabulary';
import { type ChangeSet, createUpdateObject, type ServiceTexts } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { moveOrPinnedBundleEvent } from '@/model/events/bundles';
import { isDataValid } from '@/model/events/readings';
import { deletePlanOrDueDate } from '@/model/plans/removePlans';
import { manageRelatedTaskForFixedEvent } from '@/model/tasks/eventTasks';
import { type MaybeId, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import type { Documents } from '@/platform/documents/types';
import { isBundle, isDynamic, isFixedEvent } from '@/queries/eventDisplay/kinds';
import { findEvent, getAllEvents } from '@/queries/events';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { deleteEvent as getDeletion } from '@/services/events/deletion';

type Result = ChangeSet & ServiceTexts;

/** Filed under a task, the event becomes the block of a new subtask with a fixed plan. */
export const createEvent =
  (given: CalendarEvent, parentId?: MaybeId): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const result = getCreation(getState(), getFirestore(), given, parentId);
    return dispatch(writeChanges(result, reportAs('CREATE_EVENT', [given.id])));
  };

function getCreation(
  state: RootState,
  documents: Documents,
  given: CalendarEvent,
  parentId: MaybeId,
): Result {
  const event: CalendarEvent = {
    ...given,
    type: EventType.BLOCKED,
    userId: state.firebase.auth.uid,
    createdAt: documents.now(),
    parent: null,
    parentName: null,
  };
  if (!isDataValid(event)) return { error: ServiceMessages.errorDataIntegrity };
  const parent = find(parentId, state);
  return parent
    ? manageRelatedTaskForFixedEvent(state, documents, event, { parent, isNew: true })
    : { events: { [event.id]: createUpdateObject<CalendarEvent>({ id: event.id }, event, 'ADD') } };
}

export const updateEvent =
  (eventId: MaybeId, changes: Partial<CalendarEvent>, parentId?: MaybeId): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const result = getEventUpdate(getState(), getFirestore(), eventId, changes, parentId);
    return Boolean(result && dispatch(writeChanges(result, reportAs('UPDATE_EVENT', [eventId]))));
  };

/**
 * A fixed event that is saved without a parent loses the one it had, and with it the task that mirrors it. No value
 * where there is no such event.
 */
export function getEventUpdate(
  state: RootState,
  documents: Documents,
  eventId: MaybeId,
  changes: Partial<CalendarEvent>,
  parentId?: MaybeId,
): Result | undefined {
  const stored = findEvent(eventId, state);
  if (!stored) return undefined;
  const parent = find(parentId, state);
  // The parent need not be loaded for that: it can have been completed long ago.
  const keepsParent = Boolean(stored.parent) && (parentId || changes.parent) === stored.parent;
  const isFiledAnew = Boolean(parentId && changes.parent) && !keepsParent;
  const edited = isFiledAnew ? { ...changes, parent: null } : changes;
  return isFixedEvent(stored) && !keepsParent && (stored.taskId || parent)
    ? manageRelatedTaskForFixedEvent(state, documents, { ...stored, ...edited }, { parent })
    : getUpdate(state, stored, edited);
}

function getUpdate(state: RootState, stored: CalendarEvent, changes: Partial<CalendarEvent>): ChangeSet {
  const isMoved = (['start', 'end'] as const).some((time) => changes[time] && changes[time] !== stored[time]);
  const takesMembers = isBundle(stored) && (isMoved || changes.pinned !== stored.pinned);
  return {
    events: {
      [stored.id]: createUpdateObject(stored, changes, 'UPDATE'),
      ...(takesMembers && moveOrPinnedBundleEvent({ ...stored, ...changes }, getAllEvents(state))),
    },
  };
}

/** Moves it to the trash. */
export const deleteEvent =
  (given: CalendarEvent | null | undefined): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    if (!given) return false;
    const event = findEvent(given.id, getState()) ?? given;
    const changes = getDeletion(getState(), getFirestore(), event);
    return dispatch(writeChanges(changes, reportAs('DELETE_EVENT', [event.id])));
  };

/**
 * Whether the scheduler would only place the block again, so that the user has to choose what becomes of its task.
 * Any other block of the scheduler's is deleted here and now.
 */
export const needToDeleteTaskOrUnPlanForDynamicEvent =
  (event: CalendarEvent | null | undefined): Operation<boolean> =>
  (dispatch, getState) => {
    if (!event || !isDynamic(event)) return false;
    const { completed, planId, taskId, sessionId } = event;
    const isOrphan = (planId && !findPlan(planId, getState())) || (taskId && !find(taskId, getState()));
    if (!completed && !isOrphan && !isSession(sessionId)) return true;
    dispatch(deleteEvent(event));
    return false;
  };

/** Takes away the plan for which the event was placed. */
export const unPlanRelatedTask =
  (eventId: MaybeId): Operation<boolean> =>
  (dispatch, getState) => {
    const event = findEvent(eventId, getState());
    if (!event) return false;
    return dispatch(writeChanges(getUnplanning(getState(), event), reportAs('SET_PLAN', [event.taskId])));
  };

function getUnplanning(state: RootState, { taskId, planId, sessionId }: CalendarEvent): Result {
  if (!taskId) return { error: ServiceMessages.errorDataIntegrity };
  if (isSession(sessionId)) return { error: ServiceMessages.errorRemoveRecurringPlanFromEvent };
  if (!findPlan(planId, state)) return { error: ServiceMessages.errorInvalidPlan };
  return deletePlanOrDueDate(state, taskId, { planId });
}
