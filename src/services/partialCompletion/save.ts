import { getNowEpoch } from '@/core/dates';
import type { CalendarEvent, Plan, Task, WorkDuration } from '@/core/documents';
import { getBudgetById, getUser } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { RootState } from '@/core/store/state';
import { removeEmpty } from '@/core/utils';
import {
  addChangeSets,
  type ChangeSet,
  type Changes,
  createUpdateObject,
  type ServiceTexts,
  type UpdateObject,
} from '@/model/changes/changes';
import { getEmptyDoc, getServerTimeStamp } from '@/model/changes/documents';
import { ServiceMessages } from '@/model/changes/messages';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { replaceException } from '@/model/recurrence/replaceException';
import { markComplete } from '@/model/tasks/completion';
import type { Documents } from '@/platform/documents/types';
import { withChanges } from '@/queries/index/workingState';
import { getDefaultTimeBlocked } from '@/queries/settings';
import { find } from '@/queries/tasks';
import { applyActionOnSelectedSessions } from '@/services/sessions/sessions';
import {
  EventActionForPartialComplete,
  type PartialCompleteData,
  planStatus,
  type WorkedEvent,
} from './types';

const { ADDED, UPDATED, REMOVED } = EventActionForPartialComplete;

/** What the user entered about work done in part, and the completion of the whole where that was asked for. */
export function savePartialObject(
  state: RootState,
  documents: Documents,
  data: PartialCompleteData,
): ChangeSet & ServiceTexts {
  if (!data.updated && !data.fullCompleted) return { tasks: {}, plans: {}, events: {} };
  // The task can have changed since the popup opened.
  const task = find(data.task.id, state);
  if (!task) return { error: ServiceMessages.errorDataIntegrity };
  const events = getEventChanges(state, documents, data.events);
  const work = { tasks: {}, plans: {}, ...getDurationChanges(task, data), events };
  if (!data.fullCompleted) return work;

  const { error, ...completion } = completeWhole(withChanges(state, work), documents, data);
  if (error) return { error };
  // What the user entered about an event counts more than what follows from the completion.
  return { ...addChangeSets(work, completion), events: { ...completion.events, ...events } };
}

function completeWhole(
  state: RootState,
  documents: Documents,
  { task: { id }, session }: PartialCompleteData,
): ChangeSet & ServiceTexts {
  const sessionId = session?.exception.sessionId;
  if (sessionId) {
    const change = { status: 'COMPLETED', action: 'COMPLETE' } as const;
    return applyActionOnSelectedSessions(state, id, { ...change, planId: null, sessionIds: [sessionId] });
  }
  const task = find(id, state);
  return task ? markComplete(state, documents, [task]) : {};
}

function getEventChanges(
  state: RootState,
  documents: Documents,
  events: readonly WorkedEvent[],
): Changes<CalendarEvent> {
  const updates = events.flatMap((event) => getEventChange(state, documents, event) ?? []);
  return Object.fromEntries(updates.map((update) => [update.original.id, update]));
}

function getEventChange(
  state: RootState,
  documents: Documents,
  { action, isNew, ...event }: WorkedEvent,
): UpdateObject<CalendarEvent> | undefined {
  const completion = event.completed ? {} : { completed: true, completedAt: getNowEpoch() };
  if (isNew) {
    return action === REMOVED ? undefined : createNewEvent(state, documents, event, action === ADDED);
  }
  if (action === REMOVED) return createUpdateObject<CalendarEvent>(event, {}, 'DELETE');
  if (action === UPDATED) {
    const { start, end, duration, dontShowOnCalendar, bundleId } = event;
    const changes = { start, end, duration, dontShowOnCalendar, bundleId, ...completion };
    return createUpdateObject<CalendarEvent>(event, removeEmpty(changes), 'UPDATE');
  }
  return event.completed ? undefined : createUpdateObject<CalendarEvent>(event, completion, 'UPDATE');
}

function createNewEvent(
  state: RootState,
  documents: Documents,
  { id: _temporary, ...event }: CalendarEvent,
  isAsEntered: boolean,
): UpdateObject<CalendarEvent> {
  const { id } = getEmptyDoc(documents, collections.EVENTS);
  const zoneColor = event.budgetZoneId && getBudgetById(state, event.budgetZoneId).color;
  const changes: Partial<CalendarEvent> = {
    ...(isAsEntered && { timeBlocked: getDefaultTimeBlocked(getUser(state)) ?? false }),
    ...event,
    createdAt: getServerTimeStamp(documents),
    ...(zoneColor && { zoneColor }),
  };
  return createUpdateObject<CalendarEvent>({ id }, changes, 'ADD');
}

function getDurationChanges(task: Task, data: PartialCompleteData): ChangeSet {
  const { session, duration, totalCompletedTime: completedTime } = data;
  const remaining = duration && { remainingTime: duration.remainingTime, completedTime };
  if (session) {
    const { sessionId } = session.exception;
    const { exception } = getSessionProps(task, sessionId);
    return remaining ? replaceException(task, { sessionId, ...exception, duration: remaining }) : {};
  }
  const entries = Object.values(data.plans ?? {});
  const [last] = entries.slice(-1);
  if (!last) return remaining ? setDurationOfTask(task, remaining) : {};
  if (data.planStatus === planStatus.MULTI_DIRECT_PLANS) {
    const changed = entries.filter((entry) => !entry.duration.isDefault);
    const remainingTime = entries.reduce((sum, entry) => sum + entry.duration.remainingTime, 0);
    return {
      ...setDurationOfTask(task, { remainingTime, completedTime }),
      plans: Object.fromEntries(
        changed.map((entry) =>
          setDurationOfPlan(entry.plan, { remainingTime: entry.duration.remainingTime }),
        ),
      ),
    };
  }
  const ofLast = { remainingTime: last.duration.remainingTime, completedTime };
  return {
    ...setDurationOfTask(task, ofLast),
    ...(!last.inherited && { plans: Object.fromEntries([setDurationOfPlan(last.plan, ofLast)]) }),
  };
}

const setDurationOfTask = (task: Task, duration: WorkDuration): ChangeSet => ({
  tasks: { [task.id]: createUpdateObject<Task>(task, { duration }, 'UPDATE') },
});

const setDurationOfPlan = (plan: Plan, duration: WorkDuration): [string, UpdateObject<Plan>] => [
  plan.id,
  createUpdateObject<Plan>(plan, { duration }, 'UPDATE'),
];
