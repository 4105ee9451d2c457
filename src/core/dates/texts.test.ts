import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  getCalendarFormattedDate,
  getDeferStatusFormat,
  getEventPopupFullDateAndTimeString,
  getFormattedDate,
  getFormattedDuration,
  getFormattedTime,
  setStartOfTheWeek,
  showPlanFor,
} from '@/core/dates';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';

const today = (text: string) => vi.setSystemTime(new Date(text));

beforeEach(() => {
  vi.useFakeTimers();
  // A Wednesday.
  today('2025-03-05T15:30:00');
});

afterEach(() => {
  vi.useRealTimers();
  ShareCodeValues.user = null;
  setStartOfTheWeek({ startDayOfWeek: 'SUN' });
});

test.each([
  ['2025-03-05T15:30:00', 'Today 3:30 pm'],
  ['2025-03-05T00:00:00', 'Today'],
  ['2025-03-05T23:59:59.999', 'Today'],
  ['2025-03-05T00:00:01', 'Today 12:00 am'],
  ['2025-03-04', 'Yesterday'],
  ['2025-03-06T09:05:00', 'Tomorrow 9:05 am'],
  ['2025-03-07', 'Friday'],
  ['2025-03-11T08:00:00', 'Tuesday 8:00 am'],
  ['2025-03-12', '12 Mar'],
  ['2025-03-03', '03 Mar'],
  ['2026-03-19T09:05:00', '19 Mar 2026 9:05 am'],
  ['no date', undefined],
  [undefined, undefined],
])('%s reads "%s" on 5 March 2025', (date, text) => {
  expect(getFormattedDate(date)).toBe(text);
});

test('flags leave out relative words, the time of day and the short form', () => {
  expect(getFormattedDate('2025-03-05T15:30:00', false)).toBe('05 Mar 3:30 pm');
  expect(getFormattedDate('2025-03-05T15:30:00', true, true)).toBe('Today');
  expect(getFormattedDate('2025-03-05T15:30:00', false, true, true)).toBe('05 Mar 2025');
});

test('weekdays reach into the next year', () => {
  today('2025-12-29T12:00:00');
  expect(getFormattedDate('2026-01-01')).toBe('Thursday');
  expect(getFormattedDate('2026-01-10')).toBe('10 Jan 2026');
});

test("the user's formats hold from the next text on", () => {
  ShareCodeValues.user = { id: 'u', calendarSettings: { dateFormat: 'MM/DD/YYYY', timeFormat: 'HH:mm' } };
  expect(getFormattedDate('2026-03-19T09:05:00')).toBe('Mar 19 2026 09:05');
  expect(getFormattedTime('2025-03-05T15:30:00')).toBe('15:30');
  expect(getCalendarFormattedDate('2025-03-05')).toBe('TODAY, WED, MAR 05');
});

test('headings, deferred days and the event popup', () => {
  expect(getCalendarFormattedDate('2025-03-04')).toBe('YESTERDAY, TUE, 04 MAR');
  expect(getCalendarFormattedDate('2025-03-10')).toBe('MON, 10 MAR');
  expect(getCalendarFormattedDate('2026-03-07')).toBe('SAT, 07 MAR 2026');
  expect(getCalendarFormattedDate('')).toBeNull();
  expect(getDeferStatusFormat('2025-03-06T10:00:00')).toBe('Tomorrow');
  expect(getDeferStatusFormat(undefined)).toBe('');
  expect(
    getEventPopupFullDateAndTimeString('2025-03-05T23:00:00', '2025-03-06T01:00:00', undefined, 'HH:mm'),
  ).toEqual({ startDate: 'Today', endDate: 'Tomorrow', startTime: '23:00', endTime: '01:00' });
});

test.each([
  [0, '0 min '],
  [59, '59 min '],
  [60, '1 hr '],
  [65, '1 hr 5 min '],
  [90.5, '1 hr 30 min '],
  [120, '2 hrs '],
  [150, '2 hrs 30 min '],
  [-5, ''],
  [-60, ''],
  ['60', undefined],
])('%s minutes read "%s"', (minutes, text) => {
  expect(getFormattedDuration(minutes)).toBe(text);
});

describe('the period of a plan', () => {
  test.each([
    [null, null, 'Flexible'],
    ['2025-03-07', null, 'Start from Friday'],
    ['?', '2025-03-06', 'Now - Tomorrow'],
    [null, '2025-03-05', 'Today'],
    [null, '2025-03-05T18:00:00', 'Today 6:00 pm'],
    [null, '2025-02-20', '20 Feb'],
    ['2025-03-05T09:00:00', '2025-03-05T17:00:00', 'Today 9:00 am'],
    ['2025-03-05T20:00:00', '2025-03-06T00:00:00', 'Today 8:00 pm'],
    ['2025-03-05', '2025-03-06', 'Today - Tomorrow'],
    ['2025-03-02', '2025-03-08', 'This Week'],
    ['2025-03-09', '2025-03-15', 'Next Week'],
    ['2025-03-08', '2025-03-09', 'This Weekend'],
    ['2025-03-15', '2025-03-16', 'Next Weekend'],
    ['2025-03-10', '2025-03-16', 'Monday - 16 Mar'],
  ])('from %s to %s reads "%s"', (start, end, text) => {
    expect(showPlanFor(start, end)).toBe(text);
  });

  test('weeks are those of the user, unless they are not wanted', () => {
    setStartOfTheWeek({ startDayOfWeek: 'MON' });
    expect(showPlanFor('2025-03-10', '2025-03-16')).toBe('Next Week');
    expect(showPlanFor('2025-03-10', '2025-03-16', false)).toBe('Monday - 16 Mar');
  });

  test('on a Saturday this weekend begins today', () => {
    today('2025-03-08T12:00:00');
    expect(showPlanFor('2025-03-08', '2025-03-09')).toBe('This Weekend');
  });
});
