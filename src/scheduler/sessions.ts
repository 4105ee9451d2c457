import { ONE_DAY } from '@/core/dates';
import type { Plan, SessionId, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getSessionKey, isSameSession, isSession } from '@/core/getters/session';
import { getTaskRecurrenceExceptions } from '@/core/getters/task';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { generateSessionIdsInTimeFrame } from '@/model/recurrence/generate';
import { getCurrentSessionOfPeriodicPattern } from '@/model/recurrence/periodic';
import { getDateText, getRule, listWeekdays } from '@/model/recurrence/rule';
import { getEarliestOpenStart, getEndOfSession } from '@/model/recurrence/timeFrame';
import type { Grid } from './grid';
import { getDay, getLastDay, getSpan, type Span } from './spans';

/** For so long a missed session is held against the user. */
const DAYS_BACK = 14;
/** How far a series that has an end is searched for its next session. */
const DAYS_TO_SEARCH = 10 * 366;

export interface OpenSession {
  readonly id: SessionId;
  readonly range: Span;
}

/** The sessions without a status that a run looks at: those around the horizon, and those pinned into it. */
export function listOpenSessions(
  task: Task,
  plan: Plan,
  grid: Grid,
  pinned: readonly SessionId[] = noItems,
): readonly OpenSession[] {
  const planStart = getSpan(plan).start;
  const read = (id: SessionId): OpenSession | [] => {
    const { exception } = getSessionProps(task, id);
    if (exception?.status) return [];
    const first = exception?.deferredDate || id.start;
    const firstDay = getSpan({ start: first, end: first, allDay: true });
    const end = Math.max(getEndOfSession(id, exception, plan) + 1, firstDay.end);
    return end > planStart ? { id, range: { start: Math.max(firstDay.start, planStart), end } } : [];
  };
  if (plan.recurrencePattern?.periodical) {
    const open = getCurrentSessionOfPeriodicPattern(plan, task.recurrenceInfo);
    return open ? [open].flatMap(read) : noItems;
  }
  const firstDay = grid.firstDay - DAYS_BACK;
  // A session that can be done all month long is still open weeks after its date.
  const generated = generate(plan, getEarliestOpenStart(firstDay, plan.recurrencePattern), grid.lastDay);
  const moved = getTaskRecurrenceExceptions(task).flatMap(({ sessionId, deferredDate, end }) =>
    (deferredDate || end) && isSession(sessionId) ? sessionId : [],
  );
  const distinct = new Map([...moved, ...generated].map((id) => [getSessionKey(id), id]));
  const near = [...distinct.values()].flatMap(read).filter(({ range }) => getLastDay(range.end) >= firstDay);
  const keys = new Set(near.map(({ id }) => getSessionKey(id)));
  const far = pinned.filter((id) => {
    const day = getDay(getSpan(id).start);
    const isNew =
      !keys.has(getSessionKey(id)) && generate(plan, day, day).some((each) => isSameSession(each, id));
    return isNew && keys.add(getSessionKey(id));
  });
  return [...near, ...far.flatMap(read)];
}

/** Whether an open session follows beyond the horizon. */
export function hasLaterSession(task: Task, plan: Plan, { lastDay }: Grid): boolean {
  const rule = getRule(plan.recurrencePattern);
  if (!rule || plan.recurrencePattern?.periodical) return false;
  if (rule.count === undefined && rule.until === undefined) return true;
  const later = generate(plan, lastDay + 1, lastDay + DAYS_TO_SEARCH);
  return later.some((id) => !getSessionProps(task, id).exception?.status);
}

/** Both days count. The generator leaves out the edges of its frame, which also shift with the zone. */
function generate(plan: Plan, firstDay: number, lastDay: number): readonly SessionId[] {
  const [first, last] = [getDateText(firstDay), getDateText(lastDay)];
  const sessions = generateSessionIdsInTimeFrame(
    plan,
    null,
    (firstDay - 2) * ONE_DAY,
    (lastDay + 2) * ONE_DAY,
    true,
  );
  return sessions.filter(({ start = '' }) => start >= first && start <= last);
}

/** The only weekdays on which the plan's sessions may lie, 0 being Sunday. Empty where any will do. */
export function getAllowedWeekdays({ recurrencePattern: pattern }: Plan): readonly number[] {
  const rule = pattern?.onAnySelectedDays ? getRule(pattern) : undefined;
  return rule ? listWeekdays(rule.parts).map(({ weekday }) => (weekday + 1) % 7) : noItems;
}
