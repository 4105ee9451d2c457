import { ONE_HOUR, ONE_MINUTE } from './constants';
import { type DateInput, DateTime, toDateTime } from './dateTime';
import { getDifferentMinutesBetween } from './differences';
import { formatWallTime } from './format';

/** Counted from 1970 in UTC, so the result may lie off the local quarter hour in zones with an odd offset. */
export function getRoundedDate(date?: DateInput, length?: number, mode = 'ceil'): Date {
  const given = toDateTime(date);
  const epoch = given.isValid() ? given.valueOf() : Date.now();
  const slot = (length || 15) * ONE_MINUTE;
  const round = mode === 'floor' ? Math.floor : Math.ceil;
  return new Date(round(epoch / slot) * slot);
}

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
