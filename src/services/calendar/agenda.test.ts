import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { AgendaRow } from '@/core/store/state';
import { getSectionData } from './agenda';

// The clocks go forward in the night before the 30th.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-29T12:00:00') }));
afterEach(() => void vi.useRealTimers());

type Fields = Partial<CalendarEvent>;

const timed = (id: string, start: string, end: string, fields?: Fields): CalendarEvent => ({
  id,
  type: 'DYNAMIC',
  taskId: 'task',
  planId: `plan of ${id}`,
  start: `2025-03-${start}:00`,
  end: `2025-03-${end}:00`,
  ...fields,
});
const fixed = { type: 'BLOCKED', taskId: null, planId: null };
const marker = (id: string, day: string, fields?: Fields): CalendarEvent => ({
  id,
  type: 'UNSCHEDULED',
  taskId: 'task',
  planId: 'plan',
  start: `2025-03-${day}`,
  end: `2025-03-${day}`,
  ...fields,
});
const hidden = { dontShowOnCalendar: true };

const tasks: Task[] = [
  { id: 'task' },
  { id: 'deleted', inTrash: true },
  { id: 'follower', inheritedConfigs: { plans: ['plan'] } },
];

const build = (events: readonly CalendarEvent[], focusIds?: Readonly<Record<string, string>>) =>
  getSectionData(stateWith({ tasks, events }), {
    events,
    tasks: [],
    firstDay: '2025-03-29',
    lastDay: '2025-03-31',
    withHeaders: true,
    ...(focusIds && { focusIds }),
  });

const inWords = ({ isSection, date, sectionType, event }: AgendaRow) => {
  if (!isSection) return ` ${event?.id}`;
  return sectionType === 'DAY' ? `\n${date?.slice(8)}:` : ` ${sectionType}:`;
};
const byDay = (rows: readonly AgendaRow[]) => rows.map(inWords).join('').trim().split('\n');

test.each<{
  readonly name: string;
  readonly events: readonly CalendarEvent[];
  readonly days: readonly string[];
}>([
  { name: 'days without anything', events: [], days: ['29:', '30:', '31:'] },
  {
    name: 'a block stands under the day on which it starts, also up to midnight and over the clock change',
    events: [
      timed('over', '28T23:00', '29T04:00'),
      timed('under way', '28T23:00', '29T13:00'),
      timed('night', '29T23:00', '30T04:00'),
      timed('late', '30T23:00', '31T00:00'),
      timed('early', '31T00:00', '31T00:30'),
    ],
    days: ['29: under way night', '30: late', '31: early'],
  },
  {
    name: 'fixed events stand under each of their days, all-day ones first',
    events: [
      timed('trip', '28T22:00', '31T00:00', fixed),
      { ...marker('fair', '30'), type: 'IMPORTED', taskId: null, allDay: true, end: '2025-03-31' },
      timed('work', '30T00:00', '30T01:00'),
      { id: 'call', type: 'IMPORTED', start: '2025-03-30T22:30:00Z', end: '2025-03-30T23:00:00Z' },
    ],
    days: ['29: trip', '30: fair trip work', '31: fair call'],
  },
  {
    name: 'of what is over, only the blocks of tasks stay',
    events: [timed('call', '29T10:00', '29T11:00', fixed), timed('done', '29T10:00', '29T11:00')],
    days: ['29: done', '30:', '31:'],
  },
  {
    name: 'a new plan stands once, and not beside other events of it',
    events: [
      marker('again', '31', { ...hidden, planId: 'new' }),
      marker('new', '30', { ...hidden, planId: 'new' }),
      marker('placed', '30', { ...hidden, planId: 'plan of block' }),
      timed('block', '31T08:00', '31T09:00'),
      marker('no time', '31', { planId: 'tight' }),
      marker('its stand-in', '31', { ...hidden, planId: 'tight' }),
      marker('skipped', '31', { ...hidden, planId: 'other', temp: true }),
    ],
    days: ['29:', '30: NEW: new', '31: block UNSCHEDULED: no time'],
  },
  {
    name: 'an event without a plan of its own stands for the one that its task follows',
    events: [
      marker('new', '30', hidden),
      timed('block', '31T08:00', '31T09:00', { taskId: 'follower', planId: null }),
    ],
    days: ['29:', '30:', '31: block'],
  },
  {
    name: 'what shows through others, or whose task is gone',
    events: [
      timed('bundle', '30T08:00', '30T09:00', { type: 'BUNDLE' }),
      timed('deleted', '30T08:00', '30T09:00', { inTrash: true }),
      timed('of a deleted task', '30T08:00', '30T09:00', { taskId: 'deleted' }),
      timed('of no task', '30T08:00', '30T09:00', { taskId: null }),
    ],
    days: ['29:', '30:', '31:'],
  },
])('$name', ({ events, days }) => {
  expect(byDay(build(events).result)).toEqual(days);
});

test('the parts of an event meet at midnight, on the short day as well', () => {
  const { result } = build([timed('trip', '29T22:00', '31T02:00', fixed)]);
  const hours = result.flatMap(({ startEpoch, endEpoch }) =>
    startEpoch && endEpoch ? Math.round((endEpoch - startEpoch) / 3_600_000) : [],
  );
  expect(hours).toEqual([2, 23, 2]);
});

test('a missing task is reported, and its fixed events are listed all the same', () => {
  const events = [
    timed('linked', '30T08:00', '30T09:00', { type: 'IMPORTED', taskId: 'gone' }),
    timed('block', '30T08:00', '30T09:00', { taskId: 'lost' }),
  ];
  const { result, errors } = build(events);
  expect(byDay(result)).toEqual(['29:', '30: linked', '31:']);
  expect(errors.map((error) => error.slice(-4))).toEqual(['gone', 'lost']);
});

test('only the list after a drop brings the dropped task into focus', () => {
  const events = [timed('a', '29T13:00', '29T14:00'), timed('b', '30T13:00', '30T14:00')];
  ShareCodeValues.lastAddedInAgenda = { task: 'dropped' };
  const focusOf = ({ result }: ReturnType<typeof build>) =>
    result.filter(({ focused }) => focused).map(({ id }) => id);
  expect(focusOf(build(events, ShareCodeValues.lastAddedInAgenda))).toEqual(['dropped', 'dropped']);
  expect(focusOf(build(events, { task: 'again' }))).toEqual(['again', 'again']);
  expect(focusOf(build(events, ShareCodeValues.lastAddedInAgenda))).toEqual([]);
});

test('rows that did not change stay the same objects', () => {
  const events = [
    timed('trip', '29T22:00', '30T02:00', fixed),
    timed('a', '30T13:00', '30T14:00'),
    marker('b', '30'),
  ];
  const { result } = build(events);
  const next = build([...events.slice(0, 1), timed('a', '30T13:00', '30T15:00'), ...events.slice(2)]).result;
  expect(next.filter((row, index) => row !== result[index]).map(inWords)).toEqual([' a']);
});
