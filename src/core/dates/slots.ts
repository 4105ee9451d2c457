import { ONE_MINUTE } from './constants';
import { type DateInput, DateTime, toDateTime } from './dateTime';
import { getDifferentMinutesBetween } from './differences';

/**
 * Moves the end to at least the minimum after the start, and an end at midnight back to 23:59, so that the
 * block stays within its day. An end before the start is the caller's to refuse: both come back as they are.
 */
export function normalizedToSlotLength<Input extends DateInput>(
  start: Input,
  end: Input,
  minimumMinutes: number,
): { start: Input | Date; end: Input | Date } {
  const minutes = getDifferentMinutesBetween(start, end);
  if (minutes < 0) return { start, end };
  const longEnough = toDateTime(end).add(Math.max(minimumMinutes - minutes, 0), 'minute');
  const { hour, minute, second } = longEnough;
  const isMidnight = hour === 0 && minute === 0 && second === 0;
  return {
    start: toDateTime(start).toDate(),
    end: longEnough.subtract(isMidnight ? 1 : 0, 'minute').toDate(),
  };
}

/** The slot that holds the present time. Slots are counted on the clock, from 0:00. */
export function getStartAndEndOfCurrentSlot(slotMinutes: number): { start: DateTime; end: DateTime } {
  const now = toDateTime();
  const minutesIntoSlot = (now.hour * 60 + now.minute) % slotMinutes;
  // Going back from now rather than on from midnight keeps to the clock on days on which it is changed.
  const thisMinute = new DateTime(Math.floor(now.valueOf() / ONE_MINUTE) * ONE_MINUTE);
  const start = thisMinute.subtract(minutesIntoSlot, 'minute');
  return { start, end: start.add(slotMinutes, 'minute') };
}
