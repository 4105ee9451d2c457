import { type DateInput, type DateTime, getMomentForDate, ONE_DAY } from '@/core/dates';
import { type CalendarUnit, startOf } from '@/core/dates/days';
import type { CalendarSettings, Plan, RecurrencePattern, SessionId } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getDateText, getOccurrences, getRule, type Rule } from './rule';
import { getEarliestOpenStart } from './timeFrame';

export interface GenerationFrame {
  readonly start: DateTime;
  readonly end: DateTime;
}

/** The time around now, or around the start of a plan that is still to begin, in which sessions are listed. */
export function getUsefulTimeFrame(plan: Plan, isWide: boolean, multiplier = 1): GenerationFrame {
  const now = getMomentForDate();
  const planStart = getMomentForDate(plan.start);
  const centre = planStart.isAfter(now) ? planStart : now;
  const [length, unit] = getReach(plan, isWide);
  return {
    start: centre.subtract(length * multiplier, unit),
    end: centre.add(length * multiplier, unit),
  };
}

function getReach({ recurrencePattern: pattern }: Plan, isWide: boolean): [number, CalendarUnit] {
  if (pattern?.onAnySelectedDays) return [4, 'week'];
  if (pattern?.optionType?.startsWith('MONTHLY')) return [4, 'month'];
  if (pattern?.optionType?.startsWith('YEARLY')) return [2, 'year'];
  return [isWide ? 14 : 7, 'day'];
}

/**
 * The plan's sessions between the two instants, neither of which counts itself; without both of them, those in
 * the useful time frame. What counts of a session is midnight UTC of its date.
 */
export function generateSessionIdsInTimeFrame(
  plan: Plan,
  _calendarSettings: CalendarSettings | null | undefined,
  from: DateInput,
  to: DateInput,
  isWide: boolean,
): readonly SessionId[] {
  const rule = getRule(plan.recurrencePattern);
  const planStart = getMomentForDate(plan.start ?? null).dayNumber;
  // An interval of 0 leads nowhere.
  if (!rule || !(rule.interval > 0) || Number.isNaN(planStart)) return noItems;
  const [first, last] = getDays(plan, rule, from, to, isWide);
  const known = knownSessions.get(plan);
  if (known?.first === first && known.last === last && known.planStart === planStart) return known.sessions;
  const sessions = generate(plan.recurrencePattern ?? {}, rule, planStart, first, last);
  knownSessions.set(plan, { first, last, planStart, sessions });
  return sessions;
}

interface KnownSessions {
  readonly first: number;
  readonly last: number;
  readonly planStart: number;
  readonly sessions: readonly SessionId[];
}

/** All tasks that follow a plan share its sessions, and the frame moves on only once a day. */
const knownSessions = new WeakMap<Plan, KnownSessions>();

/**
 * The first and the last day that count: midnight UTC lies between the two instants, and the day itself between
 * the days on which they fall.
 */
function getDays(plan: Plan, rule: Rule, from: DateInput, to: DateInput, isWide: boolean): [number, number] {
  const useful = from != null && to != null ? undefined : getUsefulTimeFrame(plan, isWide, rule.interval);
  const start = useful?.start ?? getMomentForDate(from);
  const end = useful?.end ?? getMomentForDate(to);
  const now = getMomentForDate();
  const earliest = useful || start.isBefore(now) ? start : now;
  const latest = useful || end.isAfter(now) ? end : now;
  return [
    Math.max(earliest.dayNumber, Math.floor(start.valueOf() / ONE_DAY)) + 1,
    Math.min(latest.dayNumber, Math.ceil(end.valueOf() / ONE_DAY)) - 1,
  ];
}

function generate(
  pattern: RecurrencePattern,
  rule: Rule,
  planStart: number,
  first: number,
  last: number,
): SessionId[] {
  const numbers = Array.from({ length: pattern.xTimes ?? 1 }, (_, index) => index + 1);
  return getSessionDays(pattern, rule, planStart, first, last).flatMap((day) => {
    const start = getDateText(day);
    return numbers.length > 1 ? numbers.map((number) => ({ start, number })) : { start };
  });
}

function getSessionDays(
  pattern: RecurrencePattern,
  rule: Rule,
  planStart: number,
  first: number,
  last: number,
): number[] {
  // A session that began earlier can still be open when the plan starts.
  const earliest = getEarliestOpenStart(planStart, pattern);
  const list = (from: number, of = rule) => getOccurrences(of, from, Math.max(first, earliest), last);
  if (pattern.onAnySelectedDays) {
    // One session a week, from the day on which the rule's weeks begin.
    const weekly = { ...rule, parts: { ...rule.parts, byweekday: (rule.firstWeekday + 6) % 7 } };
    return list(startOf(planStart, 'week', rule.firstWeekday), weekly);
  }
  if (pattern.sessionWindow && pattern.sessionWindow <= 1) return list(planStart);
  const month = startOf(planStart, 'month', 0);
  // Of a counted series none may be spent on a session that is over by then.
  const isSpent = rule.count && getOccurrences(rule, month, month, earliest - 1).length > 0;
  return list(isSpent ? planStart : month);
}
