/*
 * Checks how a stored date criterion becomes a start and an end in epoch milliseconds. The clock,
 * the zone and the first day of the week are fixed for all tests, and expected times are in UTC.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setStartOfTheWeek } from '@/core/dates';
import type { CriterionValue } from '@/core/documents';
import { getTimeFrameOfRelativeDate } from './dateRanges';

/** A Saturday. In the night to Sunday the clocks are put forward, so that Sunday has 23 hours. */
beforeAll(() => {
  vi.useFakeTimers({ now: new Date('2025-03-29T14:00:00+01:00') });
  // Monday as the first day puts the start of THIS_WEEK at 24 March, 00:00 in Berlin, which is
  // 23:00 UTC the day before.
  setStartOfTheWeek({ startDayOfWeek: 'MON', timezone: 'Europe/Berlin' });
});
// Gives the real clock back once the tests are done.
afterAll(() => void vi.useRealTimers());

const at = (text: string) => Date.parse(text);
/**
 * Undefined passes through, so a missing bound matches an omitted column.
 */
const text = (epoch: number | undefined) => epoch && new Date(epoch).toISOString().replace('.000', '');

// NEXT_X_DAYS counts calendar days from midnight, so 2 days last 47 hours here. PAST_X_DAYS counts
// back from the present moment.
test.each<[CriterionValue, string?, string?]>([
  [{ string: 'TODAY' }, '2025-03-28T23:00:00Z', '2025-03-29T22:59:59.999Z'],
  [{ string: 'TOMORROW' }, '2025-03-29T23:00:00Z', '2025-03-30T21:59:59.999Z'],
  [{ string: 'THIS_WEEK' }, '2025-03-23T23:00:00Z', '2025-03-30T21:59:59.999Z'],
  [{ string: 'NEXT_WEEK' }, '2025-03-30T22:00:00Z', '2025-04-06T21:59:59.999Z'],
  [{ string: 'THIS_MONTH' }, '2025-02-28T23:00:00Z', '2025-03-31T21:59:59.999Z'],
  [{ string: 'NEXT_X_DAYS', number: 2 }, '2025-03-28T23:00:00Z', '2025-03-30T22:00:00Z'],
  [{ string: 'PAST_X_DAYS', number: 1 }, '2025-03-28T13:00:00Z', '2025-03-29T13:00:00Z'],
  [{ string: 'PAST_X_DAYS', number: 0 }],
  [{ string: 'NEXT_X_DAYS' }],
  [{ string: 'FLEXIBLE' }],
  [{ string: 'NEXT_CENTURY' }],
  [{ number: 2 }],
])('%o reaches from %s to %s', (value, start, end) => {
  const { startEpoch, endEpoch } = getTimeFrameOfRelativeDate(value);
  expect([text(startEpoch), text(endEpoch)]).toEqual([start, end]);
});

test('any date in the past takes in what has no start', () => {
  expect(getTimeFrameOfRelativeDate({ string: 'ANY_DATE_IN_PAST' })).toEqual({
    startEpoch: -1,
    endEpoch: Date.now(),
  });
});

test('the last day of a chosen range counts whole, a chosen time to the moment', () => {
  const lowerBound = at('2025-03-29T00:00:00+01:00');
  const until = (upperBound: string) =>
    text(getTimeFrameOfRelativeDate({ string: 'ABSOLUTE', lowerBound, upperBound: at(upperBound) }).endEpoch);
  // Midnight in Berlin means the whole day, so the end moves to its last millisecond.
  expect(until('2025-03-30T00:00:00+01:00')).toBe('2025-03-30T21:59:59.999Z');
  expect(until('2025-03-30T12:30:00+02:00')).toBe('2025-03-30T10:30:00Z');
});
