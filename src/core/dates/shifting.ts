import { dateFormatInFirestore } from './constants';
import { convertToValidDateTimeFormat } from './conversions';
import { type DateInput, toDateTime } from './dateTime';

export function addMinutes(date: DateInput, minutes: number): Date {
  return toDateTime(date).add(minutes, 'minute').toDate();
}

export function subtractMinutes(date: DateInput, minutes: number): Date {
  return addMinutes(date, -minutes);
}

/**
 * The end of a block that starts at the date, as stored in documents. A start that comes twice is the later one, or the
 * end could show an earlier time than the start.
 */
export function extendDateWithDuration(date: DateInput, minutes: number | null | undefined): string {
  return convertToValidDateTimeFormat(
    toDateTime(date)
      .atLast()
      .add(minutes ?? 0, 'minute'),
  );
}

export function getDateWithDayInterval(date: DateInput, days: number, pattern: string): string {
  return toDateTime(date).add(days, 'day').format(pattern);
}

export function getNextDayDate(date: DateInput, pattern: string): string {
  return getDateWithDayInterval(date, 1, pattern);
}

export function setHoursAndMinuteForDate(date: DateInput, hour: number, minute: number): Date {
  return toDateTime(date).at(hour, minute).toDate();
}

export function getHoursAndMinute(date?: DateInput): { hour: number; minute: number } {
  const { hour, minute } = toDateTime(date);
  return { hour, minute };
}

/** The end of an event as it is stored. Whoever picks 23:59 means the whole day. */
export function endAtMidnight(end: string): string {
  if (end.length <= dateFormatInFirestore.length) return end;
  const date = toDateTime(end);
  return date.format('HH:mm') === '23:59'
    ? convertToValidDateTimeFormat(date.add(1, 'day').startOf('day'))
    : end;
}
