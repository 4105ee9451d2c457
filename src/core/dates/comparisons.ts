import { type DateInput, DateTime, toDateTime, toEpoch } from './dateTime';

/** Only for tests: a missing date is no date here, so that it is not taken for today. */
const given = (date: DateInput): DateTime => toDateTime(date ?? null);

export function isValidDate(date: unknown): boolean {
  return date !== undefined && new DateTime(toEpoch(date)).isValid();
}

/** The calendar days from today to the date: 1 for tomorrow. Not a number without a valid date. */
export function getDaysFromToday(date: DateInput): number {
  return given(date).dayNumber - toDateTime().dayNumber;
}

export const isToday = (date: DateInput): boolean => getDaysFromToday(date) === 0;
export const isTomorrow = (date: DateInput): boolean => getDaysFromToday(date) === 1;
export const isBeforeToday = (date: DateInput): boolean => getDaysFromToday(date) < 0;

export const isInCurrentYear = (date: DateInput): boolean => given(date).year === toDateTime().year;

export const isBeforeNow = (date: DateInput): boolean => given(date).valueOf() < Date.now();

export const isSameDay = (a: DateInput, b: DateInput): boolean => given(a).dayNumber === given(b).dayNumber;
export const isSameDate = (a: DateInput, b: DateInput): boolean => given(a).isSame(given(b));
export const isBeforeDate = (a: DateInput, b: DateInput): boolean => given(a) < given(b);
export const isSameOrBefore = (a: DateInput, b: DateInput): boolean => given(a) <= given(b);
export const isSameOrAfter = (a: DateInput, b: DateInput): boolean => given(a) >= given(b);
export const isAfter = (a: DateInput, b: DateInput): boolean => given(a) > given(b);

/** How a date without a time of day looks: a stored day begins at its start, a period ends at a day's end. */
export function isStartOrEndOfDay(date: DateInput): boolean {
  const time = given(date);
  return time.isSame(time.startOf('day')) || time.isSame(time.endOf('day'));
}

export function hasTime(date: DateInput): boolean {
  const { hour, minute } = given(date);
  return hour > 0 || minute > 0;
}
