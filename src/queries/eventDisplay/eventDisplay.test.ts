/*
 * Checks which colours, title and dates an event is shown with, and that the stored event can be
 * rebuilt from the shown one. Most slots of the shared theme hold short marks instead of colours,
 * so an expected value such as "n8" tells which slot it came from. Red, yellow and green are real
 * hex values, as the heatmap's shades are expected to differ from the slot itself. The dates
 * expect local time to be that of Berlin.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, ColorObject } from '@/core/documents';
import {
  type EventTheme,
  getNormalizeColor,
  getSafeColor,
  getTitle,
  isEventInPast,
  isValidColor,
  toBigCalendarEvent,
  toFireStoreEvent,
} from '.';

// Runs after a failed test too, so a faked clock can't reach the tests that follow.
afterEach(() => void vi.useRealTimers());

const main = (slot: string) => ({ main: slot });
const theme: EventTheme = {
  palette: {
    neutralShare1: main('n1'),
    neutralShare3: main('n3'),
    neutralShare8: main('n8'),
    neutralShare9: main('n9'),
    primaryShade1: main('p1'),
    primaryShade4: main('p4'),
    supportRed: main('#BA2525'),
    supportYellow: main('#F9BF52'),
    supportGreen: main('#3F9142'),
  },
};
const standard = { bg: 'n9', fg: 'p1', sb: 'p4' };
const event = (fields: Partial<CalendarEvent>): CalendarEvent => ({ id: 'e', ...fields });
/** Other calendars store parts of a colour. */
const color = (parts: Partial<ColorObject>) => parts as ColorObject;

// An imported event keeps its own text colour, but its strip is worked out from the background
// even where one is stored. A background that can't be read as hex, such as "navy", gives black
// for both. A dynamic event's own colours count only when it is time-blocked.
test.each<[Partial<CalendarEvent>, ColorObject]>([
  [
    { type: 'IMPORTED', color: color({ bg: '#4285f4' }) },
    { bg: '#4285f4', fg: '#093e94', sb: '#0b52c5' },
  ],
  [
    { type: 'IMPORTED', color: { bg: '#4285f4', fg: '#ffffff', sb: '#123456' } },
    { bg: '#4285f4', fg: '#ffffff', sb: '#0b52c5' },
  ],
  [
    { type: 'IMPORTED', color: color({ bg: 'navy' }) },
    { bg: 'navy', fg: '#000000', sb: '#000000' },
  ],
  [{ type: 'IMPORTED' }, { bg: 'n8', fg: 'n1', sb: 'n3' }],
  [
    { type: 'BLOCKED', color: color({ bg: '#abc' }) },
    { bg: '#abc', fg: 'p1', sb: 'p4' },
  ],
  [{ type: 'DYNAMIC', color: { bg: 'a', fg: 'b', sb: 'c' } }, standard],
  [
    { type: 'DYNAMIC', timeBlocked: true, color: { bg: 'a', fg: 'b', sb: 'c' } },
    { bg: 'a', fg: 'b', sb: 'c' },
  ],
])('%o shows %o', (fields, expected) => {
  expect(getSafeColor(event(fields), theme)).toEqual(expected);
});

test('the colour mode counts where the event has a colour for it, and a selection always', () => {
  const zoneColor = { bg: 'z', fg: 'z', sb: 'z' };
  const bundle = { ...event({ zoneColor, slack: 'RED' }), subEvents: [{ id: 'member' }] };
  expect(getNormalizeColor(bundle, null, 'Zones', theme)).toBe(zoneColor);
  // The theme's red is the strip, with a lighter shade of it behind the text and a darker one for
  // the text.
  expect(getNormalizeColor(bundle, [], 'Heatmap', theme)).toMatchObject({
    bg: '#eeaaaa',
    fg: '#551111',
    sb: '#BA2525',
  });
  expect(getNormalizeColor(event({}), [], 'Zones', theme)).toEqual(standard);
  // Selecting a member selects the bundle, and that outranks the zone colour.
  expect(getNormalizeColor(bundle, [{ id: 'member' }], 'Zones', theme).bg).toBe('#194747');
});

test.each([
  ['#ABC', true],
  ['#a1b2c3', true],
  ['#abcd', false],
  ['abc', false],
  ['rgb(12, 34, 56)', true],
  ['RGB( 0,0,0 )', true],
  ['rgba(1,2,3,0.5)', false],
  ['rgb(300,0,0)', false],
  [undefined, false],
])('%s is a colour: %s', (text, expected) => {
  expect(isValidColor(text)).toBe(expected);
});

test('a title names the session and the share in the time of the task', () => {
  const piece = {
    type: 'DYNAMIC',
    start: '2025-03-29T10:00:00',
    end: '2025-03-29T10:30:00',
    siblingEventsCount: 2,
    totalDuration: 120,
  };
  // The piece lasts 30 of the task's 120 minutes. The formatted durations end in a space, hence
  // the two spaces before the slash.
  expect(getTitle('Paint', event({ ...piece, sessionText: '2nd' }))).toBe('Paint - 2nd ( 30 min  / 2 hrs )');
  expect(getTitle('Paint', event({ ...piece, siblingEventsCount: 1, sessionText: '' }))).toBe('Paint');
  expect(getTitle('Paint')).toBe('Paint');
});

test('an all-day event is past from the first moment of its last day', () => {
  // One millisecond after midnight in Berlin, with nearly the whole last day still ahead.
  vi.useFakeTimers({ now: new Date('2025-03-30T00:00:00.001+01:00') });
  expect([isEventInPast(event({ end: '2025-03-30' })), isEventInPast(event({}))]).toEqual([true, false]);
});

test('what screens hold of an event is undone when it is stored', () => {
  const allDay = event({
    type: 'BLOCKED',
    allDay: true,
    start: '2025-03-29',
    end: '2025-03-30',
    color: standard,
  });
  const shown = toBigCalendarEvent(allDay, [{ id: 'e' }], 'Tasks', 15, 'Europe/Berlin', theme);
  // The last millisecond of 30 March in Berlin. The clocks went forward that night, so the day
  // ends at 22:00 UTC and not at 23:00.
  expect(shown).toMatchObject({ allDay: false, end: new Date('2025-03-30T21:59:59.999Z') });
  expect(toFireStoreEvent(shown)).toEqual(allDay);
  const timed = { id: 'e', start: new Date('2025-03-30T08:00:00Z'), isNew: true };
  // The strict comparison also fails on keys that are present but undefined, so a missing end has
  // to stay out of the result.
  expect(toFireStoreEvent(timed)).toStrictEqual({ id: 'e', start: '2025-03-30T10:00:00' });
});
