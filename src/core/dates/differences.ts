import { ONE_MINUTE } from './constants';
import { type DateInput, toDateTime } from './dateTime';

/** From the first date to the second, in whole units cut toward zero. */

export const getDifferentWeeksBetween = (from: DateInput, to: DateInput): number =>
  toDateTime(to).since(toDateTime(from), 'week');
export const getDifferentDaysBetween = (from: DateInput, to: DateInput): number =>
  toDateTime(to).since(toDateTime(from), 'day');
export const getDifferentMinutesBetween = (from: DateInput, to: DateInput): number =>
  toDateTime(to).since(toDateTime(from), 'minute');
export const getDifferentMillisecondsBetween = (from: DateInput, to: DateInput): number =>
  toDateTime(to).since(toDateTime(from), 'millisecond');

/** Rounded up: a started minute counts. */
export function getMinutesBetween(from: DateInput, to: DateInput): number {
  return Math.ceil(getDifferentMillisecondsBetween(from, to) / ONE_MINUTE) + 0;
}
