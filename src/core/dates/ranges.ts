import { type DateInput, toDateTime } from './dateTime';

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
