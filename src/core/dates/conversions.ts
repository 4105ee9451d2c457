import { dateFormatInFirestore, ONE_DAY } from './constants';
import { type DateInput, type DateTime, toDateTime } from './dateTime';
import { findZone } from './zone';

export function getNowDate(): Date {
  return new Date();
}

export function getNowEpoch(): number {
  return Date.now();
}

export function getMomentForDate(date?: DateInput): DateTime {
  return toDateTime(date);
}

/** A text without an offset is a wall time of that zone. An unknown zone counts as the user's. */
export function getMomentWithTimeZoneForDate(date: DateInput, zoneName: string): DateTime {
  return toDateTime(date, findZone(zoneName));
}

export function getMomentDate(date?: DateInput): Date {
  return toDateTime(date).toDate();
}

export function getEpochOfDate(date?: DateInput): number {
  return toDateTime(date).valueOf();
}

export function getDateOfEpoch(epoch: number): Date {
  return new Date(epoch);
}

export function convertToValidDateFormat(date?: DateInput): string {
  return toDateTime(date).format(dateFormatInFirestore);
}

/**
 * An end at midnight belongs to the day before, and is read as that day. Any other end stays: a stored date without a
 * time stands for its whole day.
 */
export function toLastDay(end: DateInput): DateInput {
  if (typeof end !== 'string' || end.length <= dateFormatInFirestore.length) return end;
  // Most ends are no midnight, which their text tells. One that the clocks skip shows as 01:00.
  if (end.length === 'YYYY-MM-DDTHH:mm:ss'.length && !/T0[01]:00:00$/.test(end)) return end;
  const time = toDateTime(end);
  return time.isSame(time.startOf('day')) ? time.subtract(1, 'day').format(dateFormatInFirestore) : end;
}

/** The wall time, as a plan or event with a time of day is stored. */
export function convertToValidDateTimeFormat(date?: DateInput): string {
  return toDateTime(date).format('YYYY-MM-DDTHH:mm:ss');
}

export function toFormat(date: DateInput, pattern: string): string {
  return toDateTime(date).format(pattern);
}

/** The recurrence rules know no time zones: they take midnight UTC for the user's calendar day. */
export function getRRuleDateProperty(date?: DateInput): Date {
  return new Date(toDateTime(date).dayNumber * ONE_DAY);
}
