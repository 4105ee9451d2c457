import { configuration } from './configuration';
import { monthNames, ONE_DAY, shortWeekdayNames, weekdayNames } from './constants';
import { type DateInput, toDateTime } from './dateTime';
import { getStartOfFirstWeek, getWeekNumber } from './days';
import { formatWallTime } from './format';

/** The names turned so that they begin with the one at the start index. */
export function getWeekDays(
  startIndex: number | string = configuration.firstWeekday,
  names: readonly string[] = shortWeekdayNames,
): string[] {
  const start = Number(startIndex) % names.length;
  return [...names.slice(start), ...names.slice(0, start)];
}

/** From "MO", "mon" or "MONDAY" to "Monday": the first two letters decide. */
export function getFullNameWeekDays(text: string | null | undefined): string | null {
  const beginning = text?.slice(0, 2).toLowerCase();
  return weekdayNames.find((name) => name.slice(0, 2).toLowerCase() === beginning) ?? null;
}

export function getAllMonths(): string[] {
  return [...monthNames];
}

/**
 * The days of December that belong to week 1 are given to the next year. The days of January before week 1
 * keep their own year together with the last week number of the year before: stored time maps compare
 * these pairs.
 */
export function getYearAndWeekNumbers(date?: DateInput): { yearNumber: number; weekNumber: number } {
  const { dayNumber, month, year } = toDateTime(date);
  const weekNumber = getWeekNumber(dayNumber, configuration.firstWeekday);
  return { yearNumber: weekNumber === 1 && month === 12 ? year + 1 : year, weekNumber };
}

/**
 * With a pattern, the first day of that week as text. Without one, a date in that week: the present time of
 * day on the weekday that today's date has in that year.
 */
export function getStartDateOfWeek(year: number, week: number): Date;
export function getStartDateOfWeek(year: number, week: number, pattern: string): string;
export function getStartDateOfWeek(year: number, week: number, pattern?: string): Date | string {
  const { firstWeekday } = configuration;
  const firstDay = getStartOfFirstWeek(year, firstWeekday) + 7 * (week - 1);
  if (pattern) return formatWallTime(firstDay * ONE_DAY, pattern);
  const now = toDateTime();
  const inYear = now.add(year - now.year, 'year');
  const daysIntoWeek = (inYear.weekday - firstWeekday + 7) % 7;
  return inYear.add(firstDay + daysIntoWeek - inYear.dayNumber, 'day').toDate();
}
