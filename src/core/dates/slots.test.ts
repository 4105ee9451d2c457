import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  areRangesOverlapping,
  convertToValidDateTimeFormat,
  extendDateWithDuration,
  getDayHours,
  getDayHoursBySlotLength,
  getMinutesBetween,
  getRoundedDate,
  getStartAndEndOfCurrentSlot,
  isAllDayEvent,
  isBeforeNow,
  isSameDay,
  isToday,
  normalizedToSlotLength,
  setHoursAndMinuteForDate,
} from '@/core/dates';

const text = convertToValidDateTimeFormat;

beforeEach(() => {
  vi.useFakeTimers();
  vi.setSystemTime(new Date('2025-03-05T10:07:00'));
});

afterEach(() => {
  vi.useRealTimers();
});

test('dates are rounded to a multiple of the length', () => {
  expect(text(getRoundedDate())).toBe('2025-03-05T10:15:00');
  expect(text(getRoundedDate('?', 30, 'up'))).toBe('2025-03-05T10:30:00');
  expect(text(getRoundedDate('2025-03-05T10:30:00', 30))).toBe('2025-03-05T10:30:00');
  expect(text(getRoundedDate('2025-03-05T10:07:00', 30, 'floor'))).toBe('2025-03-05T10:00:00');
});

test.each([
  ['2025-03-05T23:30:00', '2025-03-05T23:40:00', '2025-03-05T23:59:00'],
  ['2025-03-05T10:00:00', '2025-03-05T10:10:00', '2025-03-05T10:30:00'],
  ['2025-03-05T10:00:00', '2025-03-05T11:00:00', '2025-03-05T11:00:00'],
  ['2025-03-05T22:00:00', '2025-03-06T00:00:00', '2025-03-05T23:59:00'],
])('a block from %s to %s of at least half an hour ends at %s', (start, end, expected) => {
  const block = normalizedToSlotLength(start, end, 30);
  expect([block.start, block.end]).toEqual([new Date(start), new Date(expected)]);
});

test('a block that ends before it starts is left alone', () => {
  const block = { start: '2025-03-05T10:00:00', end: '2025-03-05T09:00:00' };
  expect(normalizedToSlotLength(block.start, block.end, 30)).toEqual(block);
});

test.each([
  ['2025-03-05T10:07:42+01:00', '2025-03-05T10:00:00', '2025-03-05T10:30:00'],
  ['2025-03-05T23:45:00+01:00', '2025-03-05T23:30:00', '2025-03-06T00:00:00'],
  // The clocks went forward earlier that day, or show this hour for the second time.
  ['2025-03-30T10:07:00+02:00', '2025-03-30T10:00:00', '2025-03-30T10:30:00'],
  ['2025-10-26T02:40:00+01:00', '2025-10-26T02:30:00', '2025-10-26T03:00:00'],
])('the slot of %s', (now, start, end) => {
  vi.setSystemTime(new Date(now));
  const slot = getStartAndEndOfCurrentSlot(30);
  expect([text(slot.start), text(slot.end)]).toEqual([start, end]);
  expect(
    slot.start <= slot.end && slot.start.valueOf() <= Date.now() && Date.now() < slot.end.valueOf(),
  ).toBe(true);
});

test('the hours of a day', () => {
  expect(getDayHours().filter((_, hour) => hour % 12 < 2)).toEqual([
    '12:00 AM',
    '01:00 AM',
    '12:00 PM',
    '01:00 PM',
  ]);
  expect(getDayHours('H').at(-1)).toBe('23:00');
  expect(getDayHoursBySlotLength('HH:mm', 720)).toEqual([
    '00:00',
    { timeString: '12:00', timeValue: { hour: 12, minute: 0 } },
    { timeString: '00:00', timeValue: { hour: 0, minute: 0 } },
  ]);
});

test.each([
  ['2025-03-05T00:00:00', '2025-03-05T23:59:00', true],
  ['2025-03-05T00:00:00', '2025-03-05T23:58:00', false],
  ['2025-03-30T00:00:00', '2025-03-30T23:59:00', true],
])('an event from %s to %s fills the day: %s', (start, end, allDay) => {
  expect(isAllDayEvent({ start, end })).toBe(allDay);
});

test('ranges that only touch do not overlap', () => {
  const range = (start: number, end: number) => ({ start, end });
  expect(areRangesOverlapping(range(1, 3), range(2, 4))).toBe(true);
  expect(areRangesOverlapping(range(1, 2), range(2, 4))).toBe(false);
});

test('minutes and times of day', () => {
  expect(getMinutesBetween('2025-03-05T10:00:00', '2025-03-05T10:01:01')).toBe(2);
  expect(extendDateWithDuration('2025-10-26T01:30:00', 120)).toBe('2025-10-26T02:30:00');
  expect(extendDateWithDuration('2025-03-05T23:30:00', undefined)).toBe('2025-03-05T23:30:00');
  expect(text(setHoursAndMinuteForDate('2025-03-30T00:30:10', 9, 5))).toBe('2025-03-30T09:05:00');
});

test('a missing date is never taken for today', () => {
  const tests = [
    isToday(undefined),
    isBeforeNow(null),
    isSameDay(undefined, Date.now()),
    isSameDay(null, null),
  ];
  expect(tests).toEqual([false, false, false, false]);
});
