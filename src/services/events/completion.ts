import type { CalendarEvent, SessionId, Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import { EventType, SessionStatus } from '@/core/vocabulary';
import { addChangeSets, type ChangeSet, type Changes, createUpdateObject } from '@/model/changes/changes';
import { getCompletion } from '@/model/events/actions';
import { getBundleMembers, mappingBundleMembers } from '@/model/events/bundles';
import { getDuration } from '@/model/plans/durations';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { loadPlansToRestore, markComplete, takeBackCompletion } from '@/model/tasks/completion';
import type { Documents } from '@/platform/documents/types';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isBundle, isDynamic, isImported } from '@/queries/eventDisplay/kinds';
import { getAllEvents } from '@/queries/events';
import { withChanges } from '@/queries/index/workingState';
import type { PlanHistoryEntry } from '@/queries/planHistory';
import { hasMultiPlan, isDirectCompleted } from '@/queries/settings';
import { find } from '@/queries/tasks';
import { partialComplete } from '@/services/partialCompletion/partialWork';
import { applyActionOnSelectedSessions } from '@/services/sessions/sessions';
import { shareOutMinutes } from './reopening';

/** What an event is for: a task, through one of its plans or in one of its sessions. */
export interface EventWork {
  readonly taskId?: string | null | undefined;
  readonly planId?: string | null | undefined;
  readonly sessionId?: SessionId | null | undefined;
}

/** Minutes. */
interface WorkTime {
  readonly minutes: number;
  /** Without a value the event stands for all the work. */
  readonly remaining: number | null | undefined;
}

interface Completion {
  /** False takes a completion back. */
  readonly completed: boolean;
  /** By task id, the plans that come back with completed tasks. */
  readonly restoredPlans?: ReadonlyMap<string, PlanHistoryEntry>;
}

/** The plans that come back when the event's completion is taken back. */
export function loadPlansOfEvent(
  state: RootState,
  documents: Documents,
  event: CalendarEvent,
): Promise<ReadonlyMap<string, PlanHistoryEntry>> {
  const ids = new Set([event, ...getMembers(state, event, false)].map(({ taskId }) => taskId));
  const tasks = Array.from(ids, (id) => find(id, state) ?? []).flat();
  return loadPlansToRestore(state, documents, tasks.filter(isDirectCompleted));
}

/**
 * Completes an event or takes that back, and does the same to the work behind it: the task or session as a whole
 * where the event covers what is left of it, else as many minutes as the event has.
 */
export function applyCompletionOnEvent(
  state: RootState,
  documents: Documents,
  event: CalendarEvent,
  completion: Completion,
): ChangeSet {
  const members = getMembers(state, event, completion.completed);
  const own = updateCompletion([event, ...members], completion);
  // Work that is opened again goes by the blocks as they will be.
  const working = completion.completed ? state : withChanges(state, { events: own });
  if (isBundle(event)) return completeBundle(working, documents, members, completion, { events: own });
  // Minutes that were counted already must not be counted again. A completed marker is deleted and not completed.
  const isCounted = completion.completed || isDynamic(event);
  const isDone = isCounted && Boolean(event.completed) === completion.completed;
  const changes = isDone ? noEntries : completeWorkOf(working, documents, event, completion);
  if (!completion.completed) return addChangeSets({ events: own }, changes);
  return { ...changes, events: { ...own, ...changes.events } };
}

/**
 * Both steps at once. A command that other changes can overtake reads the plans first, and the state after that.
 */
export const completeEvent = async (
  state: RootState,
  documents: Documents,
  event: CalendarEvent,
  completed: boolean,
): Promise<ChangeSet> =>
  applyCompletionOnEvent(state, documents, event, {
    completed,
    ...(!completed && { restoredPlans: await loadPlansOfEvent(state, documents, event) }),
  });

/** Those for which the completion is news. */
const getMembers = (state: RootState, event: CalendarEvent, completed: boolean): readonly CalendarEvent[] =>
  isBundle(event)
    ? getBundleMembers(
        getAllEvents(state),
        event.bundleId,
        (member) => Boolean(member.completed) !== completed,
      )
    : noItems;

const updateCompletion = (
  events: readonly CalendarEvent[],
  { completed }: Completion,
): Changes<CalendarEvent> =>
  Object.fromEntries(
    events.map((event) => {
      const changes = { ...getCompletion(completed), ...(isImported(event) && { planId: null }) };
      return [event.id, createUpdateObject<CalendarEvent>(event, changes, 'UPDATE')];
    }),
  );

function completeWorkOf(
  state: RootState,
  documents: Documents,
  event: CalendarEvent,
  completion: Completion,
): ChangeSet {
  const task = find(event.taskId, state);
  if (!task) return noEntries;
  switch (event.type) {
    case EventType.UNSCHEDULED:
      return completeAll(state, documents, task, event, completion);
    case EventType.DYNAMIC: {
      const minutes = getEventDuration(event);
      const remaining = getDuration(state, task.id, null, event.sessionId).remainingTime;
      return managePartCompleteForEvent(state, documents, event, { minutes, remaining }, completion);
    }
    case EventType.IMPORTED: {
      const { tasks, plans } = completeAll(state, documents, task, noEntries, completion);
      return { tasks, plans };
    }
    default:
      return noEntries;
  }
}

/** Each piece of work sees what became of those before it: several can belong to one task. */
function completeBundle(
  state: RootState,
  documents: Documents,
  members: readonly CalendarEvent[],
  completion: Completion,
  own: ChangeSet,
): ChangeSet {
  let collected = own;
  let working = state;
  for (const { duration: minutes, ...work } of mappingBundleMembers(members).values()) {
    const [before, task] = [find(work.taskId, state), find(work.taskId, working)];
    // Completing the work as a whole, or opening it again, has seen to all of its blocks.
    if (before && task && isCompleted(before, work.sessionId) !== isCompleted(task, work.sessionId)) continue;
    // A task with several plans is done when all of them are, as with a block of its own.
    const planId = hasMultiPlan(task) ? null : work.planId;
    const remaining = getDuration(working, work.taskId, planId, work.sessionId).remainingTime;
    const time = { minutes, remaining };
    const changes = managePartCompleteForEvent(working, documents, work, time, completion);
    working = withChanges(working, changes);
    collected = addChangeSets(collected, changes);
  }
  return collected;
}

/** Does the minutes of a block to the work behind it, or gives them back. Work with an open block is open. */
export function managePartCompleteForEvent(
  state: RootState,
  documents: Documents,
  work: EventWork,
  { minutes, remaining }: WorkTime,
  completion: Completion,
): ChangeSet {
  const task = find(work.taskId, state);
  if (!task) return noEntries;
  const { completed } = completion;
  if (completed ? minutes >= (remaining ?? 0) : isCompleted(task, work.sessionId)) {
    return completeAll(state, documents, task, work, completion);
  }
  const { planId, sessionId } = work;
  return partialComplete(state, task, { planId, sessionId, minutes, isCompleting: completed });
}

const isCompleted = (task: Task, sessionId: SessionId | null | undefined): boolean =>
  isSession(sessionId)
    ? getSessionProps(task, sessionId).exception?.status === SessionStatus.COMPLETED
    : isDirectCompleted(task);

/** The session as a whole, or the task. What is not completed has no completion to take back. */
function completeAll(
  state: RootState,
  documents: Documents,
  task: Task,
  work: EventWork,
  completion: Completion,
): ChangeSet {
  if (completion.completed) return setCompletion(state, documents, task, work, completion);
  if (!isCompleted(task, work.sessionId)) return noEntries;
  const opened = setCompletion(state, documents, task, work, completion);
  return addChangeSets(opened, shareOutMinutes(withChanges(state, opened), task, work.sessionId));
}

function setCompletion(
  state: RootState,
  documents: Documents,
  task: Task,
  { planId, sessionId }: EventWork,
  { completed, restoredPlans = new Map() }: Completion,
): ChangeSet {
  if (isSession(sessionId)) {
    return applyActionOnSelectedSessions(state, task.id, {
      planId,
      sessionIds: [sessionId],
      ...(completed
        ? { status: 'COMPLETED', action: 'COMPLETE' }
        : { status: 'REMOVE_FROM_EXCEPTION', action: 'UNDO_COMPLETE' }),
    });
  }
  const { tasks, plans, events } = completed
    ? markComplete(state, documents, [task])
    : takeBackCompletion(state, documents, [task], restoredPlans);
  return { tasks, plans, events };
}
