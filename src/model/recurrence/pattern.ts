/*
 * Turns the choices made in the recurrence wizard into a stored pattern and reads the rule of such
 * a pattern back into its parts. The choices are checked first; a table keyed by option type then
 * picks the builder that gives the frequency and days, and createRule adds time zone, week start,
 * interval and end around them. The library writes the result as text, which is kept without its
 * "RRULE:" prefix. On the way back, readRuleParts brings yearly rules of two types into the shape
 * that readers expect from the monthly ones.
 */
import { recurrenceRules } from '@/core/dates';
import type { RecurrencePattern, User } from '@/core/documents';
import { RecurringOptionTypes } from '@/core/vocabulary';
import { listWeekdays, type RuleParts, readRule } from './rule';
import {
  checkDataValidity,
  fillFixedAndCalculableValue,
  getEndProps,
  type RecurringComponentData,
  type Weekday,
} from './wizardData';

const { Frequency, RRule } = recurrenceRules;

export interface BuiltPattern {
  readonly error?: string;
  /** Empty after an error. Its `ruleText` is added where it is stored. */
  readonly recurrencePattern: RecurrencePattern;
}

export function createPatternFromRecurringComponentData(
  user: User | null | undefined,
  data: RecurringComponentData | null | undefined,
): BuiltPattern {
  const { startDayOfWeek, timezone } = user?.calendarSettings ?? {};
  const error = checkDataValidity(data, startDayOfWeek, user);
  // Without data the pattern stays empty even if the check reports no error, so a caller can't
  // take a missing error as proof that there is a rule.
  if (error || !data) return { error, recurrencePattern: {} };
  const { optionType, ignoreMissed, ignoreUnscheduled } = data;
  return {
    recurrencePattern: {
      onAnySelectedDays: optionType === RecurringOptionTypes.WEEKLY_ANY_SELECTED_DAYS,
      periodical: optionType === RecurringOptionTypes.PERIODICALLY,
      optionType,
      ...(typeof ignoreMissed === 'boolean' && { ignoreMissed }),
      ...(typeof ignoreUnscheduled === 'boolean' && { ignoreUnscheduled }),
      ...fillFixedAndCalculableValue(data),
      rule: RRule.optionsToString(createRule(data, startDayOfWeek, timezone)).replace(/^RRULE:/, ''),
    },
  };
}

const weekdays: Readonly<Record<string, Weekday>> = {
  MON: RRule.MO,
  TUE: RRule.TU,
  WED: RRule.WE,
  THU: RRule.TH,
  FRI: RRule.FR,
  SAT: RRule.SA,
  SUN: RRule.SU,
};

/**
 * A missing code gives no value and no default, because the callers differ: getFistDayOfWeek falls
 * back to Monday, while createRule hands the gap on to the builders.
 */
const findWeekday = (code: string | null | undefined): Weekday | undefined => weekdays[code ?? ''];

/** On which day the rule's weeks begin. */
export function getFistDayOfWeek(
  { optionType, weekStart }: RecurringComponentData,
  startDayOfWeek: string | null | undefined,
): Weekday | undefined {
  // Only the type with any of the selected days brings its own week start. The others follow the
  // user's calendar setting, or Monday where it has none.
  if (optionType !== RecurringOptionTypes.WEEKLY_ANY_SELECTED_DAYS) {
    return findWeekday(startDayOfWeek) ?? RRule.MO;
  }
  // The field may hold one weekday or a list; flattening makes both a list, of which the first
  // counts.
  return [weekStart].flat()[0];
}

/** Nobody can see or change the interval of these, so that one chosen for another kind must not stay. */
const typesOfEveryMonth: readonly (string | undefined)[] = [
  RecurringOptionTypes.MONTHLY_CERTAIN_WEEK_DAYS,
  RecurringOptionTypes.MONTHLY_DURING_CERTAIN_WEEK,
  RecurringOptionTypes.MONTHLY_X_TIMES,
];

/**
 * A missing interval and 0 both become 1. An interval of 3 left over from a daily choice also
 * gives 1 once the type is MONTHLY_X_TIMES.
 */
export const getInterval = ({ interval, optionType }: RecurringComponentData): number =>
  typesOfEveryMonth.includes(optionType) ? 1 : interval || 1;

interface Choices extends RecurringComponentData {
  /** Ascending; no value where none is chosen. */
  readonly months?: number[];
  /** The user's, fixed into the rule. */
  readonly firstDay?: Weekday;
}

/**
 * Gives only the parts that depend on the type. Interval, end and week start are added by
 * createRule for all of them.
 */
type PartsBuilder = (choices: Choices) => RuleParts;

const { DAILY, WEEKLY, MONTHLY, YEARLY, HOURLY } = Frequency;
/**
 * Together with the set position -1 these give the last day of a month, since days that a month
 * lacks drop out: 28 in a common February, 30 in April, 31 in May.
 */
const daysThatCanBeLast = [28, 29, 30, 31];

const onSelectedDays: PartsBuilder = ({ selectedDays }) => ({
  freq: WEEKLY,
  byweekday: selectedDays && [...selectedDays],
});
/**
 * A day of 0 counts as none, so that it doesn't reach the rule as a day number.
 */
const onDayOfMonth: PartsBuilder = ({ onDay }) => ({ freq: MONTHLY, bymonthday: onDay || undefined });
const onDayOfMonths: PartsBuilder = ({ months, onDay }) => ({
  freq: YEARLY,
  bymonth: months,
  bymonthday: onDay || undefined,
});
/**
 * Only the first selected day counts. Monday with position 2 becomes the second Monday; if either
 * is missing, the rule names no day.
 */
const onWeekdayOfMonth = ({ selectedDays, dayPositionInMonth }: Choices): RuleParts =>
  dayPositionInMonth && selectedDays?.[0] ? { byweekday: [selectedDays[0].nth(dayPositionInMonth)] } : {};
/**
 * A week is represented by its first day: position 2 with weeks from Monday gives the second
 * Monday of the month.
 */
const duringWeekOfMonth = ({ weekPositionInMonth, firstDay }: Choices): RuleParts =>
  weekPositionInMonth ? { bysetpos: weekPositionInMonth, byweekday: firstDay } : {};

/** The parts of each type in the order in which the rule's text has them. */
const partsOfTypes: Readonly<Record<RecurringOptionTypes, PartsBuilder>> = {
  DAILY: () => ({ freq: DAILY }),
  DAILY_EVERY_SELECTED_DAYS: onSelectedDays,
  WEEKLY_EVERY_SELECTED_DAYS: onSelectedDays,
  WEEKLY_ANY_SELECTED_DAYS: onSelectedDays,
  MONTHLY_CERTAIN_DAY_NUMBER_ON_DAY: onDayOfMonth,
  MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY: () => ({
    freq: MONTHLY,
    bymonthday: daysThatCanBeLast,
    bysetpos: -1,
  }),
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS: onDayOfMonth,
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY: onDayOfMonth,
  MONTHLY_CERTAIN_WEEK_DAYS: (choices) => ({ freq: MONTHLY, ...onWeekdayOfMonth(choices) }),
  MONTHLY_DURING_CERTAIN_WEEK: (choices) => ({ freq: MONTHLY, ...duringWeekOfMonth(choices) }),
  // One occurrence a month, on the 1st, stands for the whole month; how often it is to be done is
  // not part of the rule.
  MONTHLY_X_TIMES: () => ({ freq: MONTHLY, bymonthday: 1 }),
  YEARLY_MONTH_OF_YEAR_ON_DAY: onDayOfMonths,
  // Written monthly as long as no year is skipped. With an interval of 2, a monthly rule starting
  // in January would visit January, March and May but never February, hence the yearly form.
  YEARLY_MONTH_OF_YEAR_ON_LAST_DAY(choices) {
    const { months } = choices;
    if (!months) return { freq: MONTHLY };
    if (skipsYears(choices)) return { freq: YEARLY, bymonthday: -1, bymonth: months };
    return { freq: MONTHLY, bymonthday: daysThatCanBeLast, bysetpos: -1, bymonth: months };
  },
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS: onDayOfMonths,
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY: onDayOfMonths,
  YEARLY_MONTH_OF_YEAR_WEEK_DAYS: (choices) => ({
    freq: YEARLY,
    bymonth: choices.months,
    ...onWeekdayOfMonth(choices),
  }),
  YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK(choices) {
    const { months, weekPositionInMonth, firstDay = RRule.MO } = choices;
    if (!months || !skipsYears(choices)) {
      return { freq: MONTHLY, bymonth: months, ...duringWeekOfMonth(choices) };
    }
    // In a yearly rule a set position would count through the days of all chosen months together,
    // so the position goes onto the weekday, where it counts within each month.
    const day = weekPositionInMonth ? firstDay.nth(weekPositionInMonth) : undefined;
    return { freq: YEARLY, bymonth: months, byweekday: day && [day] };
  },
  YEARLY_MONTH_OF_YEAR_X_TIMES: ({ months }) => ({
    freq: YEARLY,
    ...(months && { bymonthday: 1, bymonth: months }),
  }),
  // Position 1 keeps just the first matching day, so that a year has one occurrence instead of one
  // for each day of the week.
  YEARLY_DURING_CERTAIN_WEEKS: ({ weekNo }) => ({
    freq: YEARLY,
    ...(weekNo && { bysetpos: 1, byweekno: weekNo }),
  }),
  // The interval of this type means days after completion, despite the hourly frequency:
  // getCurrentSessionOfPeriodicPattern adds it to a day number.
  PERIODICALLY: () => ({ freq: HOURLY }),
};

/** A monthly rule would count its interval in months, which seldom leads to the chosen ones again. */
const skipsYears = (data: RecurringComponentData) => getInterval(data) > 1;

/** The rule in the library's words. Its start is set when sessions are generated. */
export function createRule(
  data: RecurringComponentData,
  startDayOfWeek: string | null | undefined,
  timezone: string | null | undefined,
): RuleParts {
  const { optionType, selectedMonths } = data;
  // Copied before sorting so that the caller's list keeps its order, and compared as numbers
  // because the default order would put 10 before 2. An empty list becomes no value, which is what
  // the builders test for.
  const months = selectedMonths?.length ? [...selectedMonths].sort((a, b) => a - b) : undefined;
  const firstDay = findWeekday(startDayOfWeek);
  return {
    ...(timezone && { tzid: timezone }),
    ...(optionType && partsOfTypes[optionType]({ ...data, months, firstDay })),
    ...(optionType !== RecurringOptionTypes.PERIODICALLY && { wkst: getFistDayOfWeek(data, startDayOfWeek) }),
    interval: getInterval(data),
    ...getEndProps(data),
  };
}

/** The parts of a stored rule, in the monthly form of the two types that have a yearly one beside it. */
export function readRuleParts({ rule, optionType }: RecurrencePattern): RuleParts | undefined {
  const parts = rule ? readRule(rule)?.origOptions : undefined;
  // Rules of any other frequency, and missing or unreadable ones, need no conversion.
  if (parts?.freq !== YEARLY) return parts;
  // The frequency stays yearly, because getMonthText needs it to tell that the interval counts
  // years.
  if (optionType === RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_ON_LAST_DAY) {
    return { ...parts, bymonthday: daysThatCanBeLast, bysetpos: -1 };
  }
  // The reverse of the yearly form for a certain week: a second Monday becomes set position 2 and
  // a plain Monday. A day without a position leaves the parts as they are.
  const [day] = listWeekdays(parts);
  return optionType === RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK && day?.n
    ? { ...parts, bysetpos: day.n, byweekday: [withoutPosition(day)] }
    : parts;
}

/**
 * Makes a new value with the same day of the week, so the second Monday becomes simply Monday and
 * the given one is not changed.
 */
export const withoutPosition = ({ weekday }: Weekday): Weekday => new recurrenceRules.Weekday(weekday);
