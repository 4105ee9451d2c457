import { dateFormatInFirestore } from './constants';
import { type DateInput, type DateTime, toDateTime } from './dateTime';

/**
 * The starts and ends of days, weeks and months. Each is looked up after the shift, never shifted itself:
 * where a clock change skips midnight, a day starts at 01:00, and the next one does not.
 */

export const getStartOfDay = (date?: DateInput): DateTime => toDateTime(date).startOf('day');
export const getEndOfDay = (date?: DateInput): DateTime => toDateTime(date).endOf('day');
export const getEndOfDayEpoch = (date?: DateInput): number => getEndOfDay(date).valueOf();

export const getStartOfToday = (): DateTime => getStartOfDay();
export const getEndOfToday = (): DateTime => getEndOfDay();
export const getStartOfTomorrow = (): DateTime => toDateTime().add(1, 'day').startOf('day');
export const getEndOfTomorrow = (): DateTime => toDateTime().add(1, 'day').endOf('day');

/** The first weekday is the user's, unless the caller has weeks of its own, as a recurrence rule does. */
export const getStartOfWeek = (date?: DateInput, firstWeekday?: number): DateTime =>
  toDateTime(date).startOf('week', firstWeekday);
export const getEndOfWeek = (date?: DateInput, firstWeekday?: number): DateTime =>
  toDateTime(date).endOf('week', firstWeekday);

export const getStartOfThisWeek = (): DateTime => getStartOfWeek();
export const getEndOfThisWeek = (): DateTime => getEndOfWeek();
export const getStartOfNextWeek = (): DateTime => getStartOfNextWeekByDate();
export const getEndOfNextWeek = (): DateTime => toDateTime().add(1, 'week').endOf('week');
export const getStartOfNextWeekByDate = (date?: DateInput): DateTime =>
  toDateTime(date).add(1, 'week').startOf('week');

export const getStartOfThisMonth = (): DateTime => toDateTime().startOf('month');
export const getEndOfThisMonth = (): DateTime => toDateTime().endOf('month');
export const getStartOfNextMonth = (): DateTime => toDateTime().add(1, 'month').startOf('month');
export const getEndOfNextMonth = (): DateTime => toDateTime().add(1, 'month').endOf('month');

export const getNext7Day = (): DateTime => toDateTime().add(6, 'day').startOf('day');

/** Today on a Saturday. Keeps the time of day. */
export function getNextSaturday(): DateTime {
  const now = toDateTime();
  return now.add(6 - now.weekday, 'day');
}

/** The day that many days from today, as stored in documents. */
export function getDaysFromNow(days: number): string {
  return toDateTime().add(days, 'day').format(dateFormatInFirestore);
}

/** Events that ended before this day are not loaded. */
export const getPreviousFourteenDays = (): string => getDaysFromNow(-14);

/** The days that the calendar's list shows. */
export function getCalendarListTimFrame() {
  const start = getDaysFromNow(-7);
  const end = getDaysFromNow(21);
  return { start, startEpoch: getStartOfDay(start).valueOf(), end, endEpoch: getEndOfDayEpoch(end) };
}
