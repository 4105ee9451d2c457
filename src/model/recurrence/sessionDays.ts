import { getMomentForDate, ONE_DAY } from '@/core/dates';
import type { Plan, SessionException, SessionId, Task } from '@/core/documents';
import { getSessionKey, isSession } from '@/core/getters/session';
import { getTaskRecurrenceExceptions } from '@/core/getters/task';
import { getSessionProps } from './exceptions';
import { generateSessionIdsInTimeFrame } from './generate';
import { getCurrentSessionOfPeriodicPattern } from './periodic';
import { getRule } from './rule';
import { getEarliestOpenStart, getStartAndEndDateAndEpochOfSession } from './timeFrame';

/** A session with the first and the last day on which it can be done, as days since 1970. */
export interface SessionDays {
  readonly id: SessionId;
  readonly exception: SessionException | undefined;
  readonly first: number;
  readonly last: number;
}

export function getSessionDays(task: Task, plan: Plan, id: SessionId): SessionDays {
  const { exception } = getSessionProps(task, id);
  const { planStart, planEnd } = getStartAndEndDateAndEpochOfSession(id, exception, plan);
  return {
    ...{ id, exception },
    first: getMomentForDate(planStart).dayNumber,
    last: getMomentForDate(planEnd).dayNumber,
  };
}

/** The sessions that can be done on one of the days, both of which count, also where they were moved there. */
export function listSessionsOfDays(
  task: Task,
  plan: Plan,
  first: number,
  last: number,
): readonly SessionDays[] {
  // The generator leaves out the edges of its frame, which also shift with the zone.
  const from = (getEarliestOpenStart(first, plan.recurrencePattern) - 2) * ONE_DAY;
  const generated = generateSessionIdsInTimeFrame(plan, null, from, (last + 2) * ONE_DAY, true);
  const moved = getTaskRecurrenceExceptions(task).flatMap(({ sessionId, deferredDate, end }) =>
    (deferredDate || end) && isSession(sessionId) ? sessionId : [],
  );
  const distinct = new Map([...generated, ...moved].map((id) => [getSessionKey(id), id]));
  return [...distinct.values()]
    .map((id) => getSessionDays(task, plan, id))
    .filter((session) => session.first <= last && session.last >= first);
}

/** How far a series that has an end is searched. */
const DAYS_TO_SEARCH = 10 * 366;

/** Whether the series has a session that can still be done, today or later. */
export function hasSessionLeft(task: Task, plan: Plan): boolean {
  const rule = getRule(plan.recurrencePattern);
  if (plan.recurrencePattern?.periodical) {
    return getCurrentSessionOfPeriodicPattern(plan, task.recurrenceInfo) !== undefined;
  }
  if (!rule) return false;
  if (rule.count === undefined && rule.until === undefined) return true;
  const today = getMomentForDate().dayNumber;
  const sessions = listSessionsOfDays(task, plan, today, today + DAYS_TO_SEARCH);
  return sessions.some(({ exception }) => !exception?.status);
}
