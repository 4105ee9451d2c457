import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import { getLastDayOf } from './days';
import { setAllDay, setEnd, setParent, setPin, setStart } from './edits';

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-05T10:14:00') }));
afterEach(() => void vi.useRealTimers());

type Fields = Partial<CalendarEvent>;

const timed = (type: string, fields?: Fields): CalendarEvent => ({
  id: 'event',
  type,
  start: '2025-03-05T22:00:00',
  end: '2025-03-05T23:00:00',
  ...fields,
});
const dated = (type: string, start: string, end: string): CalendarEvent => ({
  id: 'event',
  type,
  allDay: true,
  start,
  end,
});

const whatChanged = (before: CalendarEvent, after: CalendarEvent): Fields =>
  Object.fromEntries(Object.entries(after).filter(([field, value]) => value !== Reflect.get(before, field)));

const outOfBundle = { bundleId: null, dontShowOnCalendar: false };
const member = timed('DYNAMIC', { bundleId: 'b', dontShowOnCalendar: true });

describe('a new start', () => {
  const at14 = { start: '2025-03-10T14:00:00', end: '2025-03-10T15:00:00' };

  test.each<[string, CalendarEvent, Fields]>([
    ['moves the end along', timed('BLOCKED'), at14],
    ['pins a bundle', timed('BUNDLE', { bundleId: 'b' }), { ...at14, pinned: true }],
    ['takes a member out of its bundle', member, { ...at14, ...outOfBundle, pinned: true }],
    [
      'keeps the minutes of a night with a clock change',
      timed('BLOCKED', { start: '2025-03-29T23:00:00', end: '2025-03-30T04:00:00' }),
      { start: '2025-03-10T14:00:00', end: '2025-03-10T18:00:00' },
    ],
    [
      'keeps the days of an all-day event, also with a clock change among them',
      dated('BLOCKED', '2025-03-29', '2025-03-31'),
      { start: '2025-03-10', end: '2025-03-12' },
    ],
    [
      'keeps the single day of an all-day block',
      dated('DYNAMIC', '2025-03-05', '2025-03-05'),
      { start: '2025-03-10', end: '2025-03-10', pinned: true },
    ],
    ['is not for imported events', timed('IMPORTED'), {}],
    ['is not for markers', dated('UNSCHEDULED', '2025-03-05', '2025-03-05'), {}],
  ])('%s', (_, event, changes) => {
    expect(whatChanged(event, setStart(event, '2025-03-10', 14))).toEqual(changes);
  });
});

describe('a new end', () => {
  const refusal = 'Start time should be before the end time!';

  test.each<[CalendarEvent, string, number, Fields | string]>([
    [timed('BLOCKED'), '2025-03-05', 23.5, { end: '2025-03-05T23:30:00' }],
    [timed('BLOCKED'), '2025-03-05', 0, { end: '2025-03-06T00:00:00' }],
    [timed('BLOCKED'), '2025-03-05', 22, refusal],
    [timed('BLOCKED'), '2025-03-04', 23, refusal],
    [member, '2025-03-06', 1, { ...outOfBundle, end: '2025-03-06T01:00:00', pinned: true }],
    [dated('BLOCKED', '2025-03-05', '2025-03-07'), '2025-03-05', 0, { end: '2025-03-05' }],
    [dated('BLOCKED', '2025-03-05', '2025-03-07'), '2025-03-04', 23, refusal],
    [timed('IMPORTED'), '2025-03-04', 0, {}],
  ])('of %o on %s at %d', (event, day, hour, expected) => {
    const result = setEnd(event, day, Math.floor(hour), (hour % 1) * 60);
    if (typeof expected === 'string') expect(result).toEqual({ event, error: expected });
    else expect(whatChanged(event, result.event)).toEqual(expected);
  });
});

test('an end at midnight stays where it is when it is confirmed as it is shown', () => {
  const event = timed('BLOCKED', { end: '2025-03-06T00:00:00' });
  expect(setEnd(event, getLastDayOf(event), 0, 0)).toEqual({ event });
});

test.each([
  ['2025-03-05T23:00:00', '2025-03-05'],
  ['2025-03-06T00:00:00', '2025-03-05'],
  ['2025-03-06T01:00:00', '2025-03-06'],
])('an event until %s lasts all day until %s', (end, lastDay) => {
  const { allDay, ...dates } = setAllDay(timed('BLOCKED', { end }), true);
  expect([allDay, dates.start, dates.end]).toEqual([true, '2025-03-05', lastDay]);
});

test.each([
  ['10:14', '10:00', '10:30'],
  ['10:15', '10:30', '11:00'],
  ['23:59', '23:30', '00:00'],
])('at %s an all-day event becomes one from %s to %s', (now, start, end) => {
  vi.setSystemTime(new Date(`2025-03-07T${now}:00`));
  const event = dated('IMPORTED', '2025-03-05', '2025-03-05');
  const endDay = end === '00:00' ? '06' : '05';
  expect(whatChanged(event, setAllDay(event, false))).toEqual({
    allDay: false,
    start: `2025-03-05T${start}:00`,
    end: `2025-03-${endDay}T${end}:00`,
  });
});

test('a block takes over the colour of the task that it is filed under', () => {
  const [own, inherited] = [
    { bg: '#111', fg: '#222', sb: '#333' },
    { bg: '#444', fg: '#555', sb: '#666' },
  ];
  const task: Task = { id: 'task', name: 'Paint', color: own, inheritedConfigs: { color: inherited } };
  const colorOf = (type: string, parent: Task | null) => setParent(timed(type), parent).color;
  expect(colorOf('BLOCKED', task)).toBe(own);
  expect(colorOf('BLOCKED', { ...task, color: null })).toBe(inherited);
  expect(colorOf('BLOCKED', { id: 'plain' })).toBeNull();
  expect(colorOf('BLOCKED', null)).toEqual({ bg: '#5aa8ff', fg: '#fff' });
  expect(setParent(timed('IMPORTED'), task)).toEqual(
    timed('IMPORTED', { parent: 'task', parentName: 'Paint' }),
  );
  expect(setParent(timed('DYNAMIC'), task)).toEqual(timed('DYNAMIC'));
});

test('only what the scheduler places can be pinned', () => {
  const types = ['BUNDLE', 'DYNAMIC', 'BLOCKED', 'IMPORTED', 'UNSCHEDULED'];
  expect(types.filter((type) => setPin(timed(type), true).pinned)).toEqual(['BUNDLE', 'DYNAMIC']);
});
