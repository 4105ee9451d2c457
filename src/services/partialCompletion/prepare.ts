import { showPlanFor } from '@/core/dates';
import type { CalendarEvent, Plan, SessionId, Task, WorkDuration } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { sortEventWithStart } from '@/model/events/order';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { convertSessionIdToClearTextOfDate } from '@/model/recurrence/labels';
import { getStartAndEndDateAndEpochOfSession } from '@/model/recurrence/timeFrame';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { getCompletedEvents } from '@/queries/events';
import { getRecurringPlan } from '@/queries/planReadings';
import { findPlan } from '@/queries/plans';
import { getDefaultDuration, hasDirectPlan } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import {
  EventActionForPartialComplete,
  type PartialCompleteData,
  type PlanEntry,
  planStatus,
  type RemainingWork,
  type WorkedEvent,
} from './types';

/** With several plans nobody knows which of them an event takes its minutes from. */
export function createDurationObject(
  stored: WorkDuration | null | undefined,
  defaultMinutes: number,
  eventMinutes: number | undefined,
  planCount: number,
): RemainingWork {
  const { remainingTime } = stored ?? {};
  const isDefault = typeof remainingTime !== 'number';
  const before = isDefault ? defaultMinutes : remainingTime;
  if (!eventMinutes || planCount > 1) return { remainingTime: before, isDefault };
  return { remainingTime: Math.max(0, before - eventMinutes), isDefault };
}

/** What the block took from the minutes that were left. */
export const getDoneMinutes = (event: WorkedEvent): number => event.doneMinutes ?? getEventDuration(event);

export const getTotalCompletedTime = (events: readonly WorkedEvent[]): number =>
  events
    .filter(({ action }) => action !== EventActionForPartialComplete.REMOVED)
    .reduce((total, event) => total + getEventDuration(event), 0);

/** No value for a task that is gone. Without a session id, the work is on the whole task. */
export function prepareDataForPartialComplete(
  state: RootState,
  taskId: string,
  sessionId?: SessionId | null,
  event?: CalendarEvent | null,
): PartialCompleteData | undefined {
  const task = find(taskId, state);
  if (!task) return undefined;
  // Saving completes the event, which does these minutes of the work.
  const eventMinutes = event && !event.completed && !event.allDay ? getEventDuration(event) : undefined;
  const getWork = (minutes?: number) =>
    isSession(sessionId)
      ? getWorkOnSession(state, task, sessionId, minutes)
      : getWorkOnTask(state, task, minutes);
  const work = getWork(eventMinutes);
  // The events of a series that has ended are not those of its former session.
  const completed = work.planStatus
    ? getCompletedEvents(state, null, getUser(state)?.id, task.id, sessionId)
    : [];
  const isAdded = event && !event.allDay && !completed.some(({ id }) => id === event.id);
  const doneMinutes = getRemainingMinutes(getWork()) - getRemainingMinutes(work);
  const isCounted = eventMinutes && work.planStatus !== planStatus.MULTI_DIRECT_PLANS;
  const added = isAdded && { ...event, ...(isCounted && { doneMinutes }) };
  const events = added ? [...completed, added].sort(sortEventWithStart) : completed;
  return {
    task,
    ...work,
    events,
    totalCompletedTime: getTotalCompletedTime(events),
    ...(isAdded && { updated: true }),
  };
}

type Work = Pick<PartialCompleteData, 'planStatus' | 'session' | 'plans' | 'duration'>;

const getRemainingMinutes = ({ plans, duration }: Work): number =>
  Object.values(plans ?? {}).reduce((sum, entry) => sum + entry.duration.remainingTime, 0) ||
  (duration?.remainingTime ?? 0);

const getDefaultMinutes = (state: RootState) => getDefaultDuration(getUser(state)) ?? 0;

function getWorkOnSession(
  state: RootState,
  task: Task,
  sessionId: SessionId,
  eventMinutes: number | undefined,
): Work {
  const plan = getRecurringPlan(task, state);
  if (!plan) return {};
  const { exception } = getSessionProps(task, sessionId);
  const own = exception?.duration;
  const duration = typeof own?.remainingTime === 'number' ? own : task.duration;
  return {
    planStatus: planStatus.RECURRING,
    session: {
      exception: exception ?? { sessionId },
      sessionText: convertSessionIdToClearTextOfDate(sessionId, plan.recurrencePattern),
      ...getStartAndEndDateAndEpochOfSession(sessionId, exception, plan),
    },
    duration: createDurationObject(duration, getDefaultMinutes(state), eventMinutes, 1),
  };
}

function getWorkOnTask(state: RootState, task: Task, eventMinutes: number | undefined): Work {
  const inherited = !hasDirectPlan(task);
  const ids = inherited ? task.inheritedConfigs?.plans : task.zentConfig?.plans;
  const plans = (ids ?? []).flatMap((id) => findPlan(id, state) ?? []);
  const getDuration = (stored: WorkDuration | null | undefined, planCount: number) =>
    createDurationObject(stored, getDefaultMinutes(state), eventMinutes, planCount);
  if (plans.length === 0) {
    return { planStatus: planStatus.WITHOUT_PLAN, duration: getDuration(task.duration, 0) };
  }
  const toEntry = (plan: Plan): PlanEntry => ({
    plan,
    inherited,
    duration: inherited ? getDuration(task.duration, 0) : getDuration(plan.duration, plans.length),
    text: showPlanFor(plan.start ?? null, plan.end ?? null),
  });
  return {
    planStatus: inherited
      ? planStatus.SINGLE_INHERITED_PLAN
      : plans.length > 1
        ? planStatus.MULTI_DIRECT_PLANS
        : planStatus.SINGLE_DIRECT_PLAN,
    plans: Object.fromEntries(plans.map((plan) => [plan.id, toEntry(plan)])),
  };
}
