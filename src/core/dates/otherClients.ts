import { getDaysFromToday, isBeforeNow, isSameOrBefore, isStartOrEndOfDay, isValidDate } from './comparisons';
import { ONE_HOUR, ONE_MINUTE, weekdayNames } from './constants';
import { type DateInput, type DateTime, toDateTime } from './dateTime';
import { getDifferentMinutesBetween } from './differences';
import { formatWallTime } from './format';

/** For values that know their date, such as the database's timestamps. */
export function isValidDateFunction(value: unknown): boolean {
  return (
    typeof value === 'object' &&
    value !== null &&
    'toDate' in value &&
    typeof value.toDate === 'function' &&
    isValidDate(value.toDate())
  );
}

export const isYesterday = (date: DateInput): boolean => getDaysFromToday(date) === -1;
export const isSameOrBeforeToday = (date: DateInput): boolean => getDaysFromToday(date) <= 0;
export const isBiggerThanNow = (date: DateInput): boolean => getDaysFromToday(date) >= 0;

export function isWithinNextSixDays(date: DateInput): boolean {
  const days = getDaysFromToday(date);
  return days >= 1 && days <= 6;
}

export function isWithinPreviousSixDays(date: DateInput): boolean {
  const days = getDaysFromToday(date);
  return days <= -1 && days >= -6;
}

export const isExpired = isBeforeNow;

export function isDateInTimeFrame(date: DateInput, from: DateInput, to: DateInput): boolean {
  return isSameOrBefore(from, date) && isSameOrBefore(date, to);
}

export const getStartOfYesterday = (): DateTime => toDateTime().subtract(1, 'day').startOf('day');
export const getEndOfYesterday = (): DateTime => toDateTime().subtract(1, 'day').endOf('day');

export const getStartOfPreviousWeekByDate = (date?: DateInput): DateTime =>
  toDateTime(date).subtract(1, 'week').startOf('week');

export const getNextYear = (): DateTime => toDateTime().add(1, 'year').startOf('day');

/** Counted from 1970 in UTC, so the result may lie off the local quarter hour in zones with an odd offset. */
export function getRoundedDate(date?: DateInput, length?: number, mode = 'ceil'): Date {
  const given = toDateTime(date);
  const epoch = given.isValid() ? given.valueOf() : Date.now();
  const slot = (length || 15) * ONE_MINUTE;
  const round = mode === 'floor' ? Math.floor : Math.ceil;
  return new Date(round(epoch / slot) * slot);
}

/** The 24 full hours, in the 12-hour form for exactly "hh:mm A" and in the 24-hour form for all else. */
export function getDayHours(pattern = 'hh:mm A'): string[] {
  const hourPattern = pattern === 'hh:mm A' ? pattern : 'HH:mm';
  return Array.from({ length: 24 }, (_, hour) => formatWallTime(hour * ONE_HOUR, hourPattern));
}

export interface SlotStart {
  readonly timeString: string;
  readonly timeValue: { readonly hour: number; readonly minute: number };
}

/** The text of midnight, then a record for each further slot up to the next midnight. */
export function getDayHoursBySlotLength(pattern = 'hh:mm A', slotMinutes = 30): (string | SlotStart)[] {
  const slots = Array.from({ length: Math.floor((24 * 60) / slotMinutes) }, (_, index) => {
    const minutes = (index + 1) * slotMinutes;
    return {
      timeString: formatWallTime(minutes * ONE_MINUTE, pattern),
      timeValue: { hour: Math.floor(minutes / 60) % 24, minute: minutes % 60 },
    };
  });
  return [formatWallTime(0, pattern), ...slots];
}

export interface DateRange {
  readonly start?: DateInput;
  readonly end?: DateInput;
}

/** 23 h 58 min 58.964 s: an event that ends at 23:59 fills its day, one that ends at 23:58 does not. */
const shortestAllDayLength = 86_338_964;

/** By the clock, since the day on which it is put forward has only 23 hours. */
export function isAllDayEvent(event: DateRange): boolean {
  return toDateTime(event.end).wallTime - toDateTime(event.start).wallTime > shortestAllDayLength;
}

export function isAllDayEventInCalendar(event: DateRange, day: DateInput): boolean {
  const date = toDateTime(day);
  return (
    isAllDayEvent(event) &&
    toDateTime(event.start) >= date.startOf('day') &&
    toDateTime(event.end) <= date.endOf('day')
  );
}

/** Ranges that only touch do not overlap. */
export function areRangesOverlapping(a: DateRange, b: DateRange): boolean {
  return toDateTime(a.start) < toDateTime(b.end) && toDateTime(a.end) > toDateTime(b.start);
}

export function addDays(date: DateInput, days: number): Date {
  return toDateTime(date).add(days, 'day').toDate();
}

export function addHours(date: DateInput, hours: number): DateTime {
  return toDateTime(date).add(hours, 'hour');
}

/** From the second date to the first. */
export const getRoundedTimeToOneMinute = (to: DateInput, from: DateInput): number =>
  getDifferentMinutesBetween(from, to);

/** The days of the month in the date's week, as two digits each. */
export function getWeekDaysNumbers(date?: DateInput): string[] {
  const start = toDateTime(date).startOf('week');
  return weekdayNames.map((_, index) => start.add(index, 'day').format('DD'));
}

export function getDateTimeFormat(date: DateInput, dayBoundaryPattern: string, otherPattern: string): string {
  return isStartOrEndOfDay(date) ? dayBoundaryPattern : otherPattern;
}
