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

/** Rounded up: a started minute counts. Of a stored start that comes twice, the later one does where the end allows it. */
export function getMinutesBetween(from: DateInput, to: DateInput): number {
  const [start, end] = [toDateTime(from), toDateTime(to)];
  const last = isWallTime(from) ? start.atLast() : start;
  return Math.ceil(end.since(last.isAfter(end) ? start : last, 'millisecond') / ONE_MINUTE) + 0;
}

const isWallTime = (date: DateInput): boolean =>
  typeof date === 'string' && date.length === 'YYYY-MM-DDTHH:mm:ss'.length;
