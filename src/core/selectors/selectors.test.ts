/*
 * Checks the selectors through the folder's index, against a state taken from a test store. Each
 * case spreads that state and replaces only what it needs, so the tests don't affect one another
 * through it. ShareCodeValues lies outside the store and is shared by all of them, as is the
 * clock, so both are put back after each test.
 */
import { createTestStore } from '@tests/support/store';
import { afterEach, expect, test, vi } from 'vitest';
import type { Plan, Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import type { StoredDocument, Timestamp } from '@/platform/documents/types';
import {
  dataByIdSnapshotWithId,
  getEventById,
  getLatestPlan,
  getParentPlan,
  getPlanById,
  getSelectedByIds,
  getSelectedTaskIds,
  getTaskById,
  schedulingInProgress,
} from '.';

/**
 * Built once for the whole file and never changed in place; several tests rely on its holding none
 * of their ids.
 */
const initial = createTestStore().getState();

const withApplication = (fields: Partial<RootState['applicationReducer']>): RootState => ({
  ...initial,
  applicationReducer: { ...initial.applicationReducer, ...fields },
});

// A lastCompletedTask left behind would be found by getTaskById in a later test, and a leftover
// arrival time would keep schedulingInProgress from noting its own.
afterEach(() => {
  vi.useRealTimers();
  ShareCodeValues.lastCompletedTask = null;
  ShareCodeValues.lastUpdateTimestampInData = null;
});

const at = (hour: number): Timestamp => {
  // Months count from 0, so 2 is March. The hour is local time, which is enough because the times
  // are only compared with each other.
  const date = new Date(2026, 2, 10, hour);
  return {
    seconds: date.getTime() / 1000,
    nanoseconds: 0,
    toDate: () => date,
    toMillis: () => date.getTime(),
    isEqual: (other) => other.toMillis() === date.getTime(),
  };
};

test('the latest plan is the one created last, whatever the order', () => {
  // The latest plan stands first, with an older and an undated one after it, so taking the last or
  // the first undated plan would fail. b sets the time to 11 o'clock; a at 10 and c at negative
  // infinity are both less and are skipped.
  const plans: Record<string, Plan> = {
    b: { id: 'b', createdAt: at(11) },
    a: { id: 'a', createdAt: at(10) },
    c: { id: 'c' },
  };
  expect(getLatestPlan({ t1: plans }, 't1')?.id).toBe('b');
  expect(getLatestPlan({ t1: { c: { id: 'c' } } }, 't1')?.id).toBe('c');
  expect(getLatestPlan({ t1: {} }, 't1')).toBeNull();
  expect(getLatestPlan(undefined, 't1')).toBeNull();
});

test('a task takes over a plan only while it has none of its own', () => {
  const plans = { p1: { id: 'p1' }, p2: { id: 'p2' } };
  const task: Task = { id: 't1', zentConfig: { plans: [] }, inheritedConfigs: { plans: ['p2'] } };
  expect(getParentPlan(task, plans)?.id).toBe('p2');
  // Both plans are loaded here, so undefined can only come from the task's own plan p1 and not
  // from a failed lookup.
  expect(getParentPlan({ ...task, zentConfig: { plans: ['p1'] } }, plans)).toBeUndefined();
});

// A missing list and an empty map both give an empty result. In the last row no document has the
// id b, so it is dropped without leaving a gap, and a remains.
test.each<{ ids?: string[]; documents: Record<string, Task>; result: Task[] }>([
  { ids: [], documents: {}, result: [] },
  { ids: ['a'], documents: {}, result: [] },
  { documents: { a: { id: 'a' } }, result: [] },
  {
    ids: ['b', 'a'],
    documents: { a: { id: 'a', name: 'A' } },
    result: [{ id: 'a', name: 'A' }],
  },
])('the documents of $ids are $result', ({ ids, documents, result }) => {
  expect(getSelectedByIds(ids, documents)).toEqual(result);
});

test('a task is found in each place that can hold it, the listeners first', () => {
  const named = (name: string): Task => ({ id: 't1', name });
  // Each state holds t1 in one place further down the search than the one before. The second has
  // null for the active tasks, which the search must pass over.
  const places: RootState[] = [
    { ...initial, firestore: { data: { tasks: { t1: named('active') } }, ordered: {} } },
    { ...initial, firestore: { data: { tasks: null, completedTasks: { t1: named('done') } }, ordered: {} } },
    { ...initial, taskReducer: { ...initial.taskReducer, rootAndInboxList: [named('root')] } },
    initial,
  ];
  // Set for all four states, so the first three also show that a task in the store goes before the
  // last completed one.
  ShareCodeValues.lastCompletedTask = named('last');
  expect(places.map((state) => getTaskById(state, 't1')?.name)).toEqual(['active', 'done', 'root', 'last']);
  expect(getTaskById(initial, 't2')).toBeNull();
});

test('a document that is not in the store is its id alone, the same object each time', () => {
  expect(getPlanById(initial, 'p1')).toEqual({ id: 'p1' });
  // toBe compares identity: both calls must get the one blank record that withId keeps for the id.
  expect(getPlanById(initial, 'p1')).toBe(getPlanById(initial, 'p1'));
  const events = { e1: { id: 'e1', inTrash: true } };
  // e1 is stored but in the trash, and e2 is not stored at all; the two must give different
  // answers.
  const state = { ...initial, firestore: { data: { events }, ordered: {} } };
  expect(getEventById(state, 'e1')).toBeNull();
  expect(getEventById(state, 'e2')).toEqual({ id: 'e2' });
});

test('an unchanged document keeps its record from one snapshot to the next', () => {
  const kept: StoredDocument = { id: 'a', data: { name: 'A' } };
  const first = dataByIdSnapshotWithId('tasks', { documents: [kept], changes: [] });
  // The same document object comes again, now second in the list, so its record must be found by
  // the document and not by its position.
  const second = dataByIdSnapshotWithId('tasks', { documents: [{ id: 'b', data: {} }, kept], changes: [] });
  // toEqual looks at the fields and not the prototype, so the map without a prototype that
  // orderToData makes equals a plain object.
  expect(second).toEqual({ a: { id: 'a', name: 'A' }, b: { id: 'b' } });
  expect(second?.a).toBe(first?.a);
  expect(dataByIdSnapshotWithId('tasks', { documents: [], changes: [] })).toBeNull();
});

test('selected sessions give the id of their task once', () => {
  // The second session of a is dropped because its id is already there. Rows without a task are
  // never compared, so b appears twice.
  const selectedData = [{ task: { id: 'a' } }, { task: { id: 'a' } }, { id: 'b' }, { id: 'b' }];
  expect(getSelectedTaskIds(withApplication({ selectedData }))).toEqual(['a', 'b', 'b']);
});

const now = Date.parse('2026-03-10T12:00:00Z');

// The rows stand on the edges of both limits. Data 1000 ms ago is still within the quiet period
// and 1001 is not; a click 29,999 ms ago still counts and one 30,000 ms ago does not. Negative
// ages are times in the future, which the absolute difference treats like times long past.
test.each([
  { sinceData: 1000, sinceClick: 29_999, flag: true, running: true },
  { sinceData: 1001, sinceClick: 5000, flag: true, running: false },
  { sinceData: 0, sinceClick: 30_000, flag: true, running: false },
  { sinceData: 0, sinceClick: 5000, flag: false, running: false },
  { sinceData: null, sinceClick: 5000, flag: true, running: true },
  // The clock was set back by an hour.
  { sinceData: -3_600_000, sinceClick: -3_600_000, flag: true, running: false },
])(
  'data $sinceData ms ago, click $sinceClick ms ago, flag $flag: still scheduling is $running',
  ({ sinceData, sinceClick, flag, running }) => {
    // The clock stands still at now, so the ages in the table are exact to the millisecond.
    vi.useFakeTimers({ now });
    ShareCodeValues.lastUpdateTimestampInData = sinceData === null ? null : now - sinceData;
    const state = withApplication({ schedulingInProgress: flag });
    expect(schedulingInProgress(state, now - sinceClick)).toBe(running);
    // Without a recorded arrival the selector writes the current time itself, hence now - 0. In
    // the other rows the recorded time must stay untouched.
    expect(ShareCodeValues.lastUpdateTimestampInData).toBe(now - (sinceData ?? 0));
  },
);

test('without a click nothing is scheduled, and no time is noted', () => {
  // A click time of 0 returns before the clock is read, so the arrival time stays null although
  // the flag is set.
  expect(schedulingInProgress(withApplication({ schedulingInProgress: true }), 0)).toBe(false);
  expect(ShareCodeValues.lastUpdateTimestampInData).toBeNull();
});
