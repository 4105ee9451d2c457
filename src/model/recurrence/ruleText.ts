/*
 * Describes a recurrence as an English sentence, either from a stored pattern or from wizard
 * choices that are first built into one. Periodic patterns have a fixed sentence. For the others,
 * describe looks for wording by option type: some types have their own words, to which the end of
 * the series is added, some adjust the library's text, and the rest use that text as it is. The
 * replacements depend on the exact wording of the library's English output, so a change in it
 * would leave them without effect.
 */
import { recurrenceRules } from '@/core/dates';
import { monthNames } from '@/core/dates/constants';
import type { RecurrencePattern, User } from '@/core/documents';
import { RecurringOptionTypes } from '@/core/vocabulary';
import { createPatternFromRecurringComponentData, readRuleParts } from './pattern';
import { listOf, listWeekdays, type RuleParts } from './rule';
import type { RecurringComponentData } from './wizardData';

const { RRule } = recurrenceRules;

/** The recurrence in one English sentence. */
export function getMessageOfPattern(pattern: RecurrencePattern | null | undefined): string | undefined {
  if (!pattern?.rule) return undefined;
  const parts = readRuleParts(pattern);
  // Comes before the check for missing parts, because the interval is read from the text itself:
  // even a rule that the library can't read gets its sentence, just without an end.
  if (pattern.periodical) {
    return `Repeat ${getDaysAfterCompletion(pattern.rule)} day(s) after completion${getEndText(parts)}.`;
  }
  if (!parts) return undefined;
  const { optionType, xTimes = 1 } = pattern;
  // A count above 1 goes in front here, so the descriptions must not repeat it. With 3 times, "per
  // month" becomes "3 times per month".
  const sentence = (xTimes > 1 ? `${xTimes} times ` : '') + describe(pattern, parts);
  const isOnWeekdays = typesOnWeekdays.includes(optionType);
  // Anchored to the start, so that "every" gets its capital only where no count precedes it.
  return (isOnWeekdays ? shortenWeekdays(sentence) : sentence).replace(/^every/, 'Every');
}

/** Null for choices that make no valid pattern. */
export function getMessageOfRecurringComponentData(
  user: User | null | undefined,
  data: RecurringComponentData | null | undefined,
): string | null {
  // Missing data leads to null as well, since the empty pattern has no rule to describe.
  const { error, recurrencePattern } = createPatternFromRecurringComponentData(user, data);
  return error ? null : (getMessageOfPattern(recurrencePattern) ?? null);
}

/**
 * Reads the number straight from the text: "FREQ=HOURLY;INTERVAL=3" gives 3, and a rule without an
 * interval gives 1.
 */
function getDaysAfterCompletion(rule: string): number {
  const part = rule.split(';').findLast((text) => text.includes('INTERVAL='));
  return part ? Number(part.replace('INTERVAL=', '')) : 1;
}

const typesOnWeekdays: readonly (string | undefined)[] = [
  RecurringOptionTypes.DAILY_EVERY_SELECTED_DAYS,
  RecurringOptionTypes.WEEKLY_EVERY_SELECTED_DAYS,
  RecurringOptionTypes.WEEKLY_ANY_SELECTED_DAYS,
];

/**
 * Replaces the first mention of each name, turning "Monday, Friday" into "Mon, Fri".
 */
const shortenWeekdays = (text: string): string =>
  ['Monday', 'Tuesday', 'Wednesday', 'Sunday', 'Thursday', 'Friday', 'Saturday'].reduce(
    (shortened, name) => shortened.replace(name, name.slice(0, 3)),
    text,
  );

type Describe = (pattern: RecurrencePattern, parts: RuleParts) => string;

/** The library leaves out a word where every day of the week or certain months are chosen, but not each time. */
const getLibraryText = (parts: RuleParts): string =>
  new RRule(parts)
    .toText()
    .replace('weeks days', `weeks${onAllDays}`)
    .replace(/(years) (?=[A-Z])/, '$1 in ');

/**
 * Inserted by getLibraryText and removed again by joinWithOr, which is why both share it.
 */
const onAllDays = ' on all days';

/** Such as " until August 1, 2026" or " for 5 times". Empty for a series without an end. */
function getEndText({ until, count }: RuleParts = {}): string {
  // The library words a daily rule that has nothing but the end, and cutting "every day" leaves
  // the end with its leading space, ready to be appended.
  const end = { ...(until && { until }), ...(count && { count }) };
  return getLibraryText({ freq: RRule.DAILY, ...end }).replace('every day', '');
}

/**
 * The window counts its first day: day 5 with a window of 3 reads "between 5th and 7th".
 */
const describeBetweenDays: Describe = ({ sessionWindow = 1 }, parts) =>
  replaceDay(
    parts,
    (day) => `${getMessageForDayNumber(day)} and ${getMessageForDayNumber(day + sessionWindow - 1)}`,
  );

const describeToLastDay: Describe = (_pattern, parts) =>
  replaceDay(parts, (day) => `${getMessageForDayNumber(day)} and last day of month`);

/**
 * A window of 3 leaves 2 more days after the named one. With a window of 1 the library's sentence
 * needs no addition.
 */
const describeWeekdayOfMonth: Describe = ({ sessionWindow = 1 }, parts) => {
  const text = getLibraryText(parts);
  return sessionWindow > 1
    ? `${text.replace('1st', 'First')} Or within ${sessionWindow - 1} Days after then`
    : text;
};

/** Of each type whose sentence isn't the library's own. */
const descriptions: Readonly<Partial<Record<string, Describe>>> = {
  // With a single day there is nothing to join, and the library's text stays as it is.
  WEEKLY_ANY_SELECTED_DAYS: (_pattern, parts) =>
    listWeekdays(parts).length > 1 ? joinWithOr(getLibraryText(parts)) : getLibraryText(parts),
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS: describeBetweenDays,
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS: describeBetweenDays,
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY: describeToLastDay,
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY: describeToLastDay,
  MONTHLY_CERTAIN_WEEK_DAYS: describeWeekdayOfMonth,
  YEARLY_MONTH_OF_YEAR_WEEK_DAYS: describeWeekdayOfMonth,
};

/** The same for types of which the library knows only how they end. */
const ownDescriptions: Readonly<Partial<Record<string, Describe>>> = {
  MONTHLY_DURING_CERTAIN_WEEK: (_pattern, parts) => `every month during ${getWeekText(parts)}`,
  MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY: (_pattern, { interval = 1 }) =>
    `every ${interval > 1 ? `${interval} months` : 'month'} on last day`,
  YEARLY_MONTH_OF_YEAR_ON_LAST_DAY: (_pattern, parts) => `${getMonthText(parts)} on last day`,
  // Says "1 time per month" itself only for a count of exactly 1; larger counts are put in front
  // by getMessageOfPattern.
  MONTHLY_X_TIMES: ({ xTimes }) => `${getSingleTime(xTimes)}per month`,
  YEARLY_MONTH_OF_YEAR_X_TIMES: ({ xTimes }, parts) =>
    `${getSingleTime(xTimes)}${getMonthText(parts)} between 1st and last day of month`,
  YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK: (_pattern, parts) =>
    `${getMonthText(parts)} during ${getWeekText(parts)}`,
};

function describe(pattern: RecurrencePattern, parts: RuleParts): string {
  const { optionType = '' } = pattern;
  const own = ownDescriptions[optionType]?.(pattern, parts);
  // Only own wording needs the end appended. The adjusted descriptions start from the library's
  // text, which already contains it.
  return own
    ? own + getEndText(parts)
    : (descriptions[optionType]?.(pattern, parts) ?? getLibraryText(parts));
}

/** More than one time is said in front of every sentence. */
const getSingleTime = (xTimes: number | undefined) => (xTimes === 1 ? '1 time ' : '');
function getMonthText({ bymonth, freq, interval = 1 }: RuleParts): string {
  const text = getSelectedMonthString(listOf(bymonth));
  // With an interval of 2, "every March" becomes "every 2 years in March". The frequency is
  // checked because in a monthly rule the interval doesn't count years.
  return freq === RRule.YEARLY && interval > 1 ? text.replace('every', `every ${interval} years in`) : text;
}
/**
 * Without a set position the first week is named.
 */
const getWeekText = ({ bysetpos }: RuleParts) => `${getTextOfPositionValue(listOf(bysetpos)[0] ?? 1)} week`;

/** From "every week on Monday, Friday until …" to "every week on Monday OR Friday until …". */
function joinWithOr(text: string): string {
  // The end is split off first because a date such as "August 1, 2026" has a comma of its own,
  // which would otherwise be taken for the last one between the days.
  const end = text.indexOf('until');
  const [days, tail] = end < 0 ? [text, ''] : [text.slice(0, end), ` ${text.slice(end)}`];
  // The library sums up all seven days as "every day" and Monday to Friday as "every weekday".
  // Since any one of the days will do for this type, both turn into "every week".
  return (
    days
      .replace(/,(?=[^,]*$)/, ' OR')
      .replace(/^every day/, 'every week')
      .replace('every weekday', 'every week')
      .replace('on weekdays', '')
      .replace(onAllDays, '') + tail
  );
}

function replaceDay(parts: RuleParts, describeDays: (day: number) => string): string {
  const text = getLibraryText(parts);
  const [day] = listOf(parts.bymonthday);
  if (day === undefined) return text;
  // The ending is looked up in the library's text because the two spell days differently: it
  // writes "21st" where getMessageForDayNumber gives "21th", so a search for the latter would find
  // nothing.
  const suffix = ['st', 'nd', 'rd', 'th'].find((ending) => text.includes(`${day}${ending}`)) ?? '';
  return text.replace(`on the ${day}${suffix}`, `between ${describeDays(day)}`);
}

/** "every January, March and May". */
export function getSelectedMonthString(months: readonly number[]): string {
  // Months count from 1 and the names from 0.
  const names = months.map((month) => monthNames[month - 1] ?? '');
  // The last name is taken off to be joined with "and"; with a single month no names remain and
  // the "and" is dropped too. An empty list gives an empty text.
  const last = names.pop();
  if (last === undefined) return '';
  return `every ${names.length > 0 ? `${names.join(', ')} and ` : ''}${last}`;
}

/** The sentences have always said "21th". */
export const getSecondOrNext = (number: number): string =>
  number === 2 ? '2nd' : number === 3 ? '3rd' : `${number}th`;

/**
 * The 1 is handled here because getSecondOrNext would make it "1th".
 */
export const getMessageForDayNumber = (day: number): string => (day === 1 ? '1st' : getSecondOrNext(day));

/**
 * Position -1 is the library's way of counting from the end. For 1 the word is "First", not "1st"
 * as for day numbers.
 */
export function getTextOfPositionValue(position: number): string {
  if (position === -1) return 'Last';
  return position === 1 ? 'First' : getSecondOrNext(position);
}
