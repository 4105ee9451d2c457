import {
  convertToValidDateTimeFormat,
  type DateInput,
  getEndOfDay,
  getMinutesBetween,
  getMomentForDate,
  isSameDay,
} from '@/core/dates';
import type { CalendarEvent, SchedulingOutcome, Task } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { isSession } from '@/core/getters/session';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { getRemainingTime } from '@/model/plans/durations';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { findPlan } from '@/queries/plans';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { getDefaultDuration } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';

/** Minutes, where neither the work nor the user's settings say how long a block is. */
const usualLength = 30;

interface Work {
  readonly outcome?: SchedulingOutcome | null | undefined;
  readonly remaining?: number | null | undefined;
}

function getWork(state: RootState, task: Task, { planId, sessionId }: CalendarEvent): Work {
  const plan = findPlan(planId, state);
  if (plan) {
    const { remainingTime } = getRemainingTime(task.id, plan.id, state);
    return { outcome: plan.schedulingOutcome, remaining: remainingTime };
  }
  if (!isSession(sessionId)) return noEntries;
  const { exception } = getSessionProps(task, sessionId);
  return {
    outcome: exception?.schedulingOutcome,
    remaining: exception?.duration?.remainingTime ?? getRemainingTime(task.id, null, state).remainingTime,
  };
}

/** Gives the work that a marker stands for a time on the marker's place: a pinned block, on one day. */
export function convertUnScheduleEventToDynamic(
  state: RootState,
  event: CalendarEvent | null | undefined,
  start: DateInput,
): { readonly events: Changes<CalendarEvent>; readonly error?: string } {
  const task = find(event?.taskId, state);
  if (!event || !task || !start || !isUnscheduledEvent(event)) return { events: noEntries };
  if (!isLeaveWithCheckActiveSubTasks(task, state)) {
    const error = 'This is a parent task. Please use the Suggestion list to schedule the sub-tasks.';
    return { events: noEntries, error };
  }
  const { outcome, remaining } = getWork(state, task, event);
  const minutes = outcome?.timeShortage || (remaining ?? getDefaultDuration(getUser(state)) ?? usualLength);
  const wantedEnd = getMomentForDate(start).add(minutes, 'minute');
  const end = isSameDay(start, wantedEnd) ? wantedEnd : getEndOfDay(start);
  const block: CalendarEvent = {
    ...event,
    type: 'DYNAMIC',
    start: convertToValidDateTimeFormat(start),
    end: convertToValidDateTimeFormat(end),
    duration: getMinutesBetween(start, end),
    pinned: true,
    allDay: false,
  };
  return { events: { [event.id]: createUpdateObject<CalendarEvent>(event, block, 'UPDATE') } };
}
