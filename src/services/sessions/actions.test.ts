import { createTestDocuments } from '@tests/support/documents';
import { describeResult, type Stored, stateOf } from '@tests/support/plans';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setStartOfTheWeek } from '@/core/dates';
import type { Plan, Task } from '@/core/documents';
import type { ListRow } from '@/core/store/state';
import { find } from '@/queries/tasks';
import { skip } from './actions';
import { skipMultiSelect } from './selection';

const useZone = (timezone: string) => setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone });
const now = new Date('2025-03-07T12:00:00Z');

beforeEach(() => void vi.useFakeTimers({ now }));
afterEach(() => {
  vi.useRealTimers();
  useZone('Europe/Berlin');
});

const plan: Plan = {
  id: 'p',
  taskId: 'a',
  start: '2025-03-01',
  recurrencePattern: { rule: 'FREQ=DAILY;INTERVAL=1', sessionWindow: 1 },
};

function skipWith(stored: Stored, options: Omit<Parameters<typeof skip>[3], 'plan'>) {
  const state = stateOf({ plans: [plan], ...stored });
  const task = find('a', state) ?? { id: 'a' };
  return describeResult(skip(state, createTestDocuments(), task, { plan, ...options }));
}

test.each([
  // The clocks change on 30 March in Europe and on 9 March in America.
  { zone: 'Europe/Berlin', from: '2025-03-29', to: '2025-03-31', days: ['29', '30', '31'] },
  { zone: 'America/Los_Angeles', from: '2025-03-08', to: '2025-03-10', days: ['08', '09', '10'] },
  { zone: 'Etc/GMT+12', from: '2025-03-08', to: '2025-03-08', days: ['08'] },
  { zone: 'Pacific/Kiritimati', from: '2025-03-10', to: '2025-03-10', days: ['10'] },
  // Today is the 7th: a session that was missed yesterday can be skipped too.
  { zone: 'America/Los_Angeles', from: '2025-03-06', to: '2025-03-08', days: ['06', '07', '08'] },
  { zone: 'America/Los_Angeles', from: '2025-03-08', to: null, days: [] },
])('skips from $from to $to in $zone', ({ zone, from, to, days }) => {
  useZone(zone);
  const { tasks } = skipWith({}, { type: 'SKIP_PERIOD_OF_SESSIONS', from, to });
  const exceptions = days.map((day) => ({
    sessionId: { start: `2025-03-${day}` },
    status: 'SKIPPED',
    statusChangedAt: now.valueOf(),
  }));
  expect(tasks).toEqual(days.length > 0 ? { a: { recurrenceInfo: { exceptions } } } : {});
});

// Today is Friday, 7 March. The weeks begin on Monday.
const anyDays = 'FREQ=WEEKLY;INTERVAL=1;WKST=MO;BYDAY=';
test.each([
  { rule: `${anyDays}FR,SA`, from: '07', to: '08', sessions: ['03 1', '03 2'] },
  { rule: `${anyDays}FR,SA,SU`, from: '07', to: '08', sessions: [] },
  { rule: `${anyDays}MO,TU`, from: '10', to: '20', sessions: ['10 1', '10 2', '17 1', '17 2'] },
  { rule: 'FREQ=MONTHLY;BYMONTHDAY=1', from: '07', to: '30', sessions: [] },
  { rule: 'FREQ=MONTHLY;BYMONTHDAY=1', from: '07', to: '31', sessions: ['01 1', '01 2'] },
])('$rule, 2 times, can be done on no day but $from to $to: $sessions', ({ rule, from, to, sessions }) => {
  const isWeekly = rule.startsWith(anyDays);
  const recurrencePattern = {
    ...{ rule, xTimes: 2, onAnySelectedDays: isWeekly },
    ...(isWeekly ? { sessionWindow: 7 } : { optionType: 'MONTHLY_X_TIMES' }),
  };
  const twice = { ...plan, recurrencePattern };
  const options = { type: 'SKIP_PERIOD_OF_SESSIONS', plan: twice } as const;
  const days = { from: `2025-03-${from}`, to: `2025-03-${to}` };
  const { tasks } = skip(
    stateOf({ plans: [twice] }),
    createTestDocuments(),
    { id: 'a' },
    { ...options, ...days },
  );
  const skipped = tasks?.a?.changes.recurrenceInfo?.exceptions ?? [];
  expect(skipped.map(({ sessionId }) => `${sessionId?.start?.slice(8)} ${sessionId?.number}`)).toEqual(
    sessions,
  );
});

const session = (day: number) => ({ start: `2025-03-0${day}` });
const skipped = (day: number) => ({
  sessionId: session(day),
  status: 'SKIPPED',
  statusChangedAt: now.valueOf(),
});
const completed = (day: number) => ({ sessionId: session(day), status: 'COMPLETED', statusChangedAt: 1 });
const follower: Task = { id: 'b', parent: 'a', ancestors: ['a'], inheritedConfigs: { plans: ['p'] } };
const hidden = { temp: true, dontShowOnCalendar: true };

test('subtasks that follow the plan skip along, and what is completed stays', () => {
  const stored: Stored = {
    task: { recurrenceInfo: { exceptions: [completed(8)], lastSession: session(9) } },
    others: [
      { ...follower, recurrenceInfo: { exceptions: [{ sessionId: session(8), priority: 3 }] } },
      { ...follower, id: 'planned', zentConfig: { plans: ['own'] } },
      { ...follower, id: 'other', inheritedConfigs: { plans: ['q', 'p'] } },
    ],
    events: [
      { id: 'a8', taskId: 'a', sessionId: session(8), completed: true },
      { id: 'a9', taskId: 'a', sessionId: session(9) },
      { id: 'a10', taskId: 'a', sessionId: { start: '2025-03-10' } },
      { id: 'b8', taskId: 'b', sessionId: session(8) },
      { id: 'trashed', taskId: 'b', sessionId: session(8), inTrash: true },
    ],
  };
  const sessionIds = [session(8), {}, session(9)];
  expect(skipWith(stored, { type: 'SKIP_THIS_SESSIONS', sessionIds })).toEqual({
    tasks: {
      a: { recurrenceInfo: { exceptions: [completed(8), skipped(9)], lastSession: session(9) } },
      b: { recurrenceInfo: { exceptions: [{ ...skipped(8), priority: 3 }, skipped(9)] } },
    },
    plans: {},
    events: { a9: hidden, b8: hidden },
  });
});

test('only the sessions that ask for attention are skipped, and none below', () => {
  const stored: Stored = {
    task: {
      recurrenceInfo: {
        exceptions: [{ sessionId: session(8), schedulingOutcome: { hot: true } }, { sessionId: session(9) }],
      },
    },
    others: [follower],
  };
  expect(skipWith(stored, { type: 'SKIP_ALL_HOT_SESSIONS' }).tasks).toEqual({
    a: {
      recurrenceInfo: {
        exceptions: [{ sessionId: session(9) }, { ...skipped(8), schedulingOutcome: { hot: true } }],
      },
    },
  });
});

test('selected rows skip their sessions, a subtask the ones of its parent as well, and the rest is told once', () => {
  const done = { id: 'd', parent: 'a', ancestors: ['a'], recurrenceInfo: { exceptions: [completed(9)] } };
  const state = stateOf({ plans: [plan], others: [follower, { id: 'c' }, { ...follower, ...done }] });
  const row = (id: string, day: number) => ({
    task: { id },
    event: { id: `${id}${day}`, sessionId: session(day) },
  });
  const ofFilter = { task: { id: 'a' }, sessionProps: { sessionId: session(9) } };
  const run = (...rows: readonly ListRow[]) => skipMultiSelect(state, createTestDocuments(), rows);
  const result = run(row('b', 8), row('a', 9), ofFilter, row('c', 9), row('gone', 9), row('d', 9));
  expect(describeResult(result).tasks).toEqual({
    b: { recurrenceInfo: { exceptions: [skipped(8), skipped(9)] } },
    a: { recurrenceInfo: { exceptions: [skipped(9)] } },
  });
  const onlySessions = 'Only sessions of recurring tasks can be skipped.';
  expect([result, run({ id: 'a' }), run(row('d', 9)), run(row('a', 9))].map(({ error }) => error)).toEqual([
    onlySessions,
    onlySessions,
    'A completed session cannot be skipped.',
    undefined,
  ]);
});

test.each([
  { from: '2025-03-06', to: '2025-03-11', days: ['07', '10'] },
  { from: '2025-03-07', to: '2025-04-30', days: ['07', '10', '13', '16', '19'] },
  { from: '2025-07-01', to: '2025-07-31', days: [] },
])(
  'of a plan that goes on after each session, $from to $to skips those that open then',
  ({ from, to, days }) => {
    const recurrencePattern = { rule: 'FREQ=HOURLY;INTERVAL=3;COUNT=5', periodical: true };
    const periodic = { ...plan, start: '2025-03-07', recurrencePattern };
    const options = { type: 'SKIP_PERIOD_OF_SESSIONS', plan: periodic, from, to } as const;
    const { tasks } = skip(stateOf({ plans: [periodic] }), createTestDocuments(), { id: 'a' }, options);
    const skipped = tasks?.a?.changes.recurrenceInfo?.exceptions ?? [];
    expect(skipped.map(({ sessionId }) => sessionId?.start)).toEqual(days.map((day) => `2025-03-${day}`));
  },
);
