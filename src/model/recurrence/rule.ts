import { ONE_DAY, recurrenceRules } from '@/core/dates';
import { type CalendarUnit, shift, startOf, weekdayOf } from '@/core/dates/days';
import type { RecurrencePattern } from '@/core/documents';
import { Logger } from '@/core/logging/logger';

const { Frequency, RRule } = recurrenceRules;
export type RuleParts = Partial<recurrenceRules.Options>;

/** A stored recurrence rule. Days are whole numbers here, counted from 1 January 1970. */
export interface Rule {
  /** As stored, in units of the rule's own frequency. */
  readonly interval: number;
  readonly count?: number;
  /** The last day on which a session can begin. */
  readonly until?: number;
  /** 0 is Sunday. */
  readonly firstWeekday: number;
  /** Only every n-th of these units has occurrences, `step` being the n. */
  readonly unit: CalendarUnit;
  readonly step: number;
  /** Which days of such a unit they are, in the library's words. */
  readonly parts: RuleParts;
}

const units: Readonly<Record<number, CalendarUnit>> = {
  [Frequency.YEARLY]: 'year',
  [Frequency.MONTHLY]: 'month',
  [Frequency.WEEKLY]: 'week',
};

const rules = new WeakMap<RecurrencePattern, Rule | undefined>();

/** No value for a pattern without a rule, or with one that can't be read. */
export function getRule(pattern: RecurrencePattern | null | undefined): Rule | undefined {
  if (!pattern?.rule) return undefined;
  if (!rules.has(pattern)) rules.set(pattern, parseRule(pattern.rule));
  return rules.get(pattern);
}

/** No value where the text can't be read. */
export function readRule(text: string): recurrenceRules.RRule | undefined {
  try {
    // The constructor refuses what parses but makes no sense.
    return RRule.fromString(text);
  } catch {
    Logger.logError('readRule', null, 'unreadable_recurrence_rule', { rule: text });
    return undefined;
  }
}

/** The library gives a single value without its list. */
export function listOf<Value>(value: Value | Value[] | null | undefined): Value[] {
  if (Array.isArray(value)) return value;
  return value === null || value === undefined ? [] : [value];
}

/** Without those that the library knows by other means than its own weekday values. */
export const listWeekdays = ({ byweekday }: RuleParts): recurrenceRules.Weekday[] =>
  listOf(byweekday).filter((day) => day instanceof recurrenceRules.Weekday);

function parseRule(text: string): Rule | undefined {
  const options = readRule(text)?.origOptions;
  if (!options) return undefined;
  const { freq = Frequency.YEARLY, interval = 1, count, until, dtstart, tzid, ...parts } = options;
  // The library counts weekdays from Monday, and weeks begin then unless the rule says otherwise.
  const weekStart = typeof parts.wkst === 'object' ? parts.wkst?.weekday : parts.wkst;
  return {
    interval,
    count: count ?? undefined,
    until: until ? Math.floor(until.getTime() / ONE_DAY) : undefined,
    firstWeekday: ((weekStart ?? 0) + 1) % 7,
    unit: units[freq] ?? 'day',
    // Of an hourly rule only the midnights count.
    step: freq === Frequency.HOURLY ? interval / getCommonDivisor(interval, 24) : interval,
    parts,
  };
}

const getCommonDivisor = (a: number, b: number): number => (b ? getCommonDivisor(b, a % b) : a);

/**
 * The days from `first` to `last` on which a rule falls that starts on the day `start`. The library is asked
 * about one month or year at a time, because left alone it walks from the start of the series, and for a rule
 * that never matches on to the year 9999.
 */
export function getOccurrences(rule: Rule, start: number, first: number, last: number): number[] {
  const period = rule.unit === 'year' ? 'year' : 'month';
  const end = Math.min(last, rule.until ?? last);
  const count = rule.count ?? Number.POSITIVE_INFINITY;
  const parts = nameDays(rule, start);
  const days: number[] = [];
  // The occurrences of a counted series have to be counted from its start.
  let next = rule.count === undefined ? Math.max(start, first) : start;
  while (days.length < count) {
    const from = startOf(next + getDaysToStep(rule, start, next), period, 0);
    if (from > end) break;
    const found = findDays(parts, period, Math.max(from, start));
    days.push(...found.filter((day) => day <= end && getDaysToStep(rule, start, day) === 0));
    next = shift(from, 1, period);
  }
  return days.slice(0, count).filter((day) => day >= first);
}

/** From a day to the next unit that has occurrences, nothing where its own has them. */
function getDaysToStep(rule: Rule, start: number, day: number): number {
  const { unit, step, firstWeekday } = rule;
  if (step === 1) return 0;
  const past = (getUnitNumber(rule, day) - getUnitNumber(rule, start)) % step;
  return past === 0 ? 0 : startOf(shift(day, step - past, unit), unit, firstWeekday) - day;
}

/** A rule that names no days falls on the days like its first one. */
function nameDays({ unit, parts }: Rule, start: number): RuleParts {
  const { byweekday, bymonthday, byyearday, byweekno, byeaster } = parts;
  if ([byweekday, bymonthday, byyearday, byweekno, byeaster].some((part) => part !== undefined)) return parts;
  const date = new Date(start * ONE_DAY);
  if (unit === 'day') return { ...parts, byweekday: [0, 1, 2, 3, 4, 5, 6] };
  if (unit === 'week') return { ...parts, byweekday: (weekdayOf(start) + 6) % 7 };
  if (unit === 'month') return { ...parts, bymonthday: date.getUTCDate() };
  return { bymonth: date.getUTCMonth() + 1, ...parts, bymonthday: date.getUTCDate() };
}

function getUnitNumber({ unit, firstWeekday }: Rule, day: number): number {
  if (unit === 'day') return day;
  // 1 January 1970 was a Thursday.
  if (unit === 'week') return Math.floor((day + 4 - firstWeekday) / 7);
  const date = new Date(day * ONE_DAY);
  return unit === 'year' ? date.getUTCFullYear() : 12 * date.getUTCFullYear() + date.getUTCMonth();
}

/** The next interval leads out of the library's calendar, so that it stops after the first month or year. */
const onlyOnce = 12 * 10_000;

/** The days that the rule's parts name in the month or year of the given day, from that day on. */
function findDays(parts: RuleParts, period: 'month' | 'year', from: number): number[] {
  const rule = new RRule(
    {
      ...parts,
      freq: period === 'year' ? Frequency.YEARLY : Frequency.MONTHLY,
      interval: onlyOnce,
      dtstart: new Date(from * ONE_DAY),
      byhour: 0,
      byminute: 0,
      bysecond: 0,
    },
    true,
  );
  return rule.all().map((date) => date.getTime() / ONE_DAY);
}

/** As stored in documents. */
export const getDateText = (day: number): string => new Date(day * ONE_DAY).toISOString().slice(0, 10);
