import { type DateInput, getMomentForDate } from '@/core/dates';
import { weekdayOf } from '@/core/dates/days';
import type { Plan, SessionId, Task } from '@/core/documents';
import { applyActionOnSessionId } from '@/model/recurrence/exceptionChanges';
import { getCurrentSessionOfPeriodicPattern } from '@/model/recurrence/periodic';
import { getSessionDays, listSessionsOfDays, type SessionDays } from '@/model/recurrence/sessionDays';
import { getAllowedWeekdays } from '@/model/recurrence/timeFrame';

/** The sessions that can be done on no day outside the period any more. Both dates count wherever the user is. */
export function getSessionsOfPeriod(task: Task, plan: Plan, from: DateInput, to: DateInput): SessionId[] {
  const [first, last] = [getMomentForDate(from).dayNumber, getMomentForDate(to).dayNumber];
  const liesWithin = (session: SessionDays) =>
    listDaysLeft(session, plan).every((day) => day >= first && day <= last);
  if (plan.recurrencePattern?.periodical) return getPeriodicSessions(task, plan, liesWithin);
  return listSessionsOfDays(task, plan, first, last)
    .filter(liesWithin)
    .map(({ id }) => id);
}

/** Of a session that was missed, the days on which it was to be done. */
function listDaysLeft({ first, last }: SessionDays, plan: Plan): readonly number[] {
  const weekdays = getAllowedWeekdays(plan);
  const all = Array.from({ length: last - first + 1 }, (_, index) => first + index);
  const days = all.filter((day) => weekdays.length === 0 || weekdays.includes(weekdayOf(day)));
  const today = getMomentForDate().dayNumber;
  return [days.filter((day) => day >= today), days, all].find(({ length }) => length > 0) ?? all;
}

/** Each session opens only when the one before it is skipped. */
function getPeriodicSessions(
  task: Task,
  plan: Plan,
  liesWithin: (session: SessionDays) => boolean,
): SessionId[] {
  const sessions: SessionId[] = [];
  let { recurrenceInfo } = task;
  for (;;) {
    const open = getCurrentSessionOfPeriodicPattern(plan, recurrenceInfo);
    const isNext = open && (open.start ?? '') > (sessions.at(-1)?.start ?? '');
    if (!isNext || !liesWithin(getSessionDays(task, plan, open))) return sessions;
    sessions.push(open);
    recurrenceInfo = applyActionOnSessionId(recurrenceInfo, open, 'SKIPPED');
  }
}
