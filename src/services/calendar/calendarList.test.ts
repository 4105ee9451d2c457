import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { setStartOfTheWeek } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import type { CalendarSnippet } from '@/core/store/viewModels';
import { prepareMobileCalendarData } from './calendarList';

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-05T08:00:00') }));
afterEach(() => void vi.useRealTimers());

const timed = (id: string, start: string, end: string, fields?: Partial<CalendarEvent>): CalendarEvent => ({
  id,
  type: 'BLOCKED',
  start: `2025-03-${start}:00`,
  end: `2025-03-${end}:00`,
  ...fields,
});
const dated = (id: string, type: string, start: string, end: string): CalendarEvent => ({
  id,
  type,
  allDay: true,
  start: `2025-03-${start}`,
  end: `2025-03-${end}`,
});

const list = (events: readonly CalendarEvent[]) => prepareMobileCalendarData(stateWith({ events })).result;

const inWords = ({ snippetType, sectionStart, event, duration, tShirtValue }: CalendarSnippet) =>
  snippetType === 'SECTION'
    ? `\n${sectionStart.slice(8)}:`
    : ` ${[event && 'id' in event ? event.id : snippetType, duration, tShirtValue].filter(Boolean).join(' ')}`;

/** One line for each day that has more than its placeholder. */
const byDay = (rows: readonly CalendarSnippet[]) =>
  rows
    .map(inWords)
    .join('')
    .split('\n')
    .filter((line) => line && !line.endsWith('EMPTY_HOLDER'));

test.each<{
  readonly name: string;
  readonly events: readonly CalendarEvent[];
  readonly days: readonly string[];
}>([
  {
    name: 'an event over several nights',
    events: [timed('trip', '03T22:00', '05T02:00')],
    days: ['03: trip 120 LARGE', '04: trip 1440 LARGE', '05: trip 120 LARGE'],
  },
  {
    name: 'ends at midnight',
    events: [
      timed('own', '07T22:00', '08T00:00'),
      timed('planned', '09T23:00', '10T00:00', { type: 'DYNAMIC' }),
    ],
    days: ['07: own 120 LARGE', '09: planned 60 MEDIUM'],
  },
  {
    name: 'work under the day on which it begins, or the first one of the list',
    events: [
      timed('conference', '10T22:00', '12T02:00', { type: 'DYNAMIC' }),
      {
        ...timed('over', '01T22:00', '01T22:30', { type: 'DYNAMIC' }),
        start: '2025-02-25T23:00:00',
        end: '2025-02-26T00:00:00',
      },
      {
        ...timed('shift', '01T22:00', '01T22:30', { type: 'DYNAMIC' }),
        start: '2025-02-25T22:00:00',
        end: '2025-02-26T06:00:00',
      },
      { ...dated('moving', 'DYNAMIC', '13', '14'), taskId: 'a' },
    ],
    days: ['26: shift 480 LARGE', '10: conference 1680 LARGE', '13: moving', '14: moving'],
  },
  {
    name: 'all-day events and markers above the others',
    events: [
      timed('early', '06T07:00', '06T07:30'),
      dated('fair', 'IMPORTED', '05', '07'),
      dated('marker', 'UNSCHEDULED', '06', '06'),
    ],
    days: ['05: fair', '06: fair marker early 30 SMALL', '07: fair'],
  },
  {
    name: 'free time from 15 minutes on, and only ahead',
    events: [
      timed('a', '05T06:00', '05T06:30'),
      timed('b', '05T07:30', '05T09:00'),
      timed('c', '05T09:10', '05T10:41'),
      timed('d', '05T10:56', '05T11:00'),
    ],
    days: ['05: a 30 SMALL b 90 MEDIUM c 91 LARGE OPEN 15 SMALL d 4 SMALL'],
  },
  {
    name: 'free time only when nothing is on',
    events: [
      timed('fair', '06T00:00', '06T00:00', { allDay: true }),
      timed('workshop', '06T09:00', '06T17:00'),
      timed('call', '06T10:00', '06T10:30'),
      timed('talk', '06T12:00', '06T13:00'),
      timed('dinner', '06T18:00', '06T19:00'),
    ],
    days: ['06: fair workshop 480 LARGE call 30 SMALL talk 60 MEDIUM OPEN 60 MEDIUM dinner 60 MEDIUM'],
  },
  {
    name: 'a bundle shows through its members, its size once',
    events: [
      timed('bundle', '06T14:00', '06T16:00', { type: 'BUNDLE', bundleId: 'x' }),
      timed('one', '06T14:00', '06T14:30', { type: 'DYNAMIC', bundleId: 'x', dontShowOnCalendar: true }),
      timed('two', '06T14:30', '06T16:00', { type: 'DYNAMIC', bundleId: 'x' }),
    ],
    days: ['06: one 120 LARGE two'],
  },
  {
    name: 'what takes no time of its own',
    events: [
      timed('shown', '06T14:00', '06T16:00'),
      timed('hidden', '06T14:00', '06T16:00', { dontShowOnCalendar: true }),
      timed('skipped', '06T14:00', '06T16:00', { temp: true }),
      timed('deleted', '06T14:00', '06T16:00', { inTrash: true }),
      timed('buffer', '06T14:00', '06T16:00', { type: 'BUFFER' }),
    ],
    days: ['06: shown 120 LARGE'],
  },
])('$name', ({ events, days }) => {
  expect(byDay(list(events))).toEqual(days);
});

test('29 days around today are listed, also without an event in them', () => {
  const rows = list([timed('a', '05T09:00', '05T10:00')]);
  expect(rows.filter(({ snippetType }) => snippetType === 'SECTION')).toHaveLength(29);
  expect([rows[0]?.sectionStart, rows.at(-1)?.sectionStart]).toEqual(['2025-02-26', '2025-03-26']);
  expect(list([]).filter(({ snippetType }) => snippetType === 'EMPTY_HOLDER')).toHaveLength(29);
});

test('rows that did not change stay the same objects', () => {
  const events = [timed('a', '05T09:00', '05T10:00'), timed('b', '06T09:00', '07T10:00')];
  const state = stateWith({ events });
  const { result } = prepareMobileCalendarData(state);
  const shown = { ...state, eventReducer: { ...state.eventReducer, filteredEvents: result } };
  expect(prepareMobileCalendarData(shown).result).toBe(result);
  const moved = prepareMobileCalendarData(shown, [
    timed('a', '05T09:00', '05T11:00'),
    ...events.slice(1),
  ]).result;
  expect(moved.filter((row, index) => row !== result[index]).map(inWords)).toEqual([' a 120 LARGE']);
});

test('after a flight the order and the free time follow the clock times, which events keep', () => {
  const { timeZone } = new Intl.DateTimeFormat().resolvedOptions();
  const travelTo = (timezone: string) => setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone });
  onTestFinished(() => travelTo(timeZone));
  const writtenAt = (offset: string, event: CalendarEvent) => ({
    ...event,
    startTimeStamp: Date.parse(event.start + offset),
    endTimeStamp: Date.parse(event.end + offset),
  });
  const events = [
    writtenAt('+01:00', timed('made in Berlin', '06T15:30', '06T16:00')),
    writtenAt('-05:00', timed('made here', '06T10:45', '06T11:30')),
  ];
  for (const zone of ['Europe/Berlin', 'America/New_York']) {
    travelTo(zone);
    expect(byDay(list(events))).toEqual(['06: made here 45 MEDIUM OPEN 240 LARGE made in Berlin 30 SMALL']);
  }
});
