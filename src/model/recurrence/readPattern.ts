/*
 * Rebuilds the wizard's choices from a stored pattern. The rule's parts come from readRuleParts
 * and are translated field by field; readPattern then corrects them with what only the pattern
 * knows, such as the option type and the length of the session window. Start date and time maps
 * come from the caller and the task, not from the pattern. Fields without a value are mostly left
 * out instead of being set to undefined.
 */
import { ONE_DAY, recurrenceRules } from '@/core/dates';
import type { RecurrencePattern, Task, TimeMap } from '@/core/documents';
import { RecurringEndType, RecurringOptionTypes } from '@/core/vocabulary';
import { readRuleParts, withoutPosition } from './pattern';
import { getDateText, listOf, listWeekdays, type RuleParts } from './rule';
import type { RecurringComponentData, Weekday } from './wizardData';

/** What the wizard opens with: the plan's pattern, or for a new one every day without an end. */
export function prepareDataForRecurringComponent(
  pattern: RecurrencePattern | null | undefined,
  startDate: string | null | undefined,
  task: Task | null | undefined,
  defaultTimeMap: TimeMap | null | undefined,
): RecurringComponentData {
  // Without a start date or a task there is nothing to open with, and even the defaults are left
  // out.
  if (!startDate || !task) return {};
  const { zentConfig, inheritedConfigs } = task;
  // An empty pattern, as createPatternFromRecurringComponentData gives after an error, counts as a
  // new one. The fields below the spread come last and so win over any of the same name.
  return {
    ...(pattern && Object.keys(pattern).length > 0 ? readPattern(pattern) : newRecurrence),
    start: startDate,
    timeMapIds: zentConfig?.timeMapIds ?? [],
    inheritedTimeMapIds: inheritedConfigs?.timeMapIds ?? [],
    defaultTimeMap: defaultTimeMap ? [defaultTimeMap.id] : [],
    timeMapOperation: zentConfig?.timeMapOperation ?? null,
    inheritedTimeMapOperation: inheritedConfigs?.timeMapOperation ?? null,
  };
}

const newRecurrence: RecurringComponentData = {
  optionType: RecurringOptionTypes.DAILY,
  endType: RecurringEndType.NO_END,
  interval: 1,
  ignoreMissed: true,
  ignoreUnscheduled: true,
};

const {
  MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY,
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS,
  MONTHLY_CERTAIN_WEEK_DAYS,
  MONTHLY_X_TIMES,
  YEARLY_MONTH_OF_YEAR_ON_LAST_DAY,
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS,
  YEARLY_MONTH_OF_YEAR_WEEK_DAYS,
  YEARLY_MONTH_OF_YEAR_X_TIMES,
  PERIODICALLY,
} = RecurringOptionTypes;

/** The days in their rules follow from the type. */
const typesWithFixedDay: readonly (string | undefined)[] = [
  MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY,
  YEARLY_MONTH_OF_YEAR_ON_LAST_DAY,
  MONTHLY_X_TIMES,
  YEARLY_MONTH_OF_YEAR_X_TIMES,
];
/**
 * Here the session window covers both ends, so it yields the last day of the range.
 */
const typesBetweenDays: readonly (string | undefined)[] = [
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS,
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS,
];
/**
 * Here the window is shown as the number of extra days after the first.
 */
const typesWithinDays: readonly (string | undefined)[] = [
  PERIODICALLY,
  MONTHLY_CERTAIN_WEEK_DAYS,
  YEARLY_MONTH_OF_YEAR_WEEK_DAYS,
];

/**
 * Narrows the stored text to a known type; readPattern leaves out an unknown one.
 */
const isOptionType = (type: string | undefined): type is RecurringOptionTypes =>
  type !== undefined && type in RecurringOptionTypes;

function readPattern(pattern: RecurrencePattern): RecurringComponentData {
  const { optionType, sessionWindow, xTimes, ignoreMissed, ignoreUnscheduled } = pattern;
  // The day is taken out of the rest so that it can be withheld: a rule for the last day lists 28
  // to 31 and would otherwise show 28 as if someone had chosen it.
  const { onDay, ...props } = extractPropsAfterParsing(readRuleParts(pattern));
  // The window includes its first day, hence the minus 1. From day 5 a window of 3 ends on day 7,
  // and for the types within days it gives 2. The comparisons with undefined let a stored false
  // through.
  return {
    ...props,
    ...(onDay && !typesWithFixedDay.includes(optionType) && { onDay }),
    ...(sessionWindow &&
      typesBetweenDays.includes(optionType) &&
      onDay && { endOnDay: onDay + sessionWindow - 1 }),
    ...(sessionWindow && typesWithinDays.includes(optionType) && { withInDays: sessionWindow - 1 }),
    ...(isOptionType(optionType) && { optionType }),
    ...(xTimes !== undefined && { xTimes }),
    ...(ignoreMissed !== undefined && { ignoreMissed }),
    ...(ignoreUnscheduled !== undefined && { ignoreUnscheduled }),
  };
}

/** What a rule says of the wizard's fields, each absent where it says nothing. */
export function extractPropsAfterParsing(parts: RuleParts | undefined): RecurringComponentData {
  if (!parts) return {};
  const { interval, wkst } = parts;
  // The wizard has a single field for each of these, so only the first value of a list is used.
  // Months are kept as a whole list.
  const [onDay] = listOf(parts.bymonthday);
  const [weekPositionInMonth] = listOf(parts.bysetpos);
  const [weekNo] = listOf(parts.byweekno);
  const selectedMonths = listOf(parts.bymonth);
  // A week start is taken over only as a weekday value of the library, since that is what the
  // wizard's field holds.
  return {
    ...(interval && { interval }),
    ...(wkst instanceof recurrenceRules.Weekday && { weekStart: wkst }),
    ...readEnd(parts),
    ...readWeekdays(listWeekdays(parts)),
    ...(onDay !== undefined && { onDay }),
    ...(weekPositionInMonth !== undefined && { weekPositionInMonth }),
    ...(selectedMonths.length > 0 && { selectedMonths }),
    ...(weekNo !== undefined && { weekNo }),
  };
}

function readEnd({ count, until }: RuleParts): RecurringComponentData {
  // A count goes before an end date if a rule has both, and a count of 0 is treated as none.
  if (count) return { endType: RecurringEndType.END_AFTER_N_OCCURRENCE, endValue: count };
  if (!until) return { endType: RecurringEndType.NO_END };
  // Written as midnight UTC, which is still the day before to the west.
  return { endType: RecurringEndType.END_UNTIL_DATE, endValue: getDateText(until.getTime() / ONE_DAY) };
}

/**
 * Days without a position win, and any with one are then dropped. Otherwise only the first is
 * read: a second Monday gives Monday as the selected day and 2 as its position.
 */
function readWeekdays(days: readonly Weekday[]): RecurringComponentData {
  const plain = days.filter(({ n }) => !n);
  if (plain.length > 0) return { selectedDays: plain };
  const [first] = days;
  return first ? { selectedDays: [withoutPosition(first)], dayPositionInMonth: first.n } : {};
}
