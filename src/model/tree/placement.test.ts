import { stateWith } from '@tests/support/state';
import { root, stateOf, treeOf, write } from '@tests/support/tree';
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import type { Changes } from '@/model/changes/changes';
import { find } from '@/queries/tasks';
import { atTheEnd, atTheTop, handleTreeOrders } from './placement';

function taskOf(state: RootState, id: string): Task {
  const task = find(id, state);
  if (!task) throw new Error(`There is no task ${id}.`);
  return task;
}

const ordersIn = (changes: Changes<Task>) =>
  Object.fromEntries(
    Object.values(changes).flatMap(({ original: { id }, changes: { order } }) =>
      order ? [[id, order]] : [],
    ),
  );

type PlaceCase = [
  name: string,
  /** The orders of the children of "p". The task "x" still stands elsewhere. */
  orders: Readonly<Record<string, number>>,
  moved: readonly string[],
  before: string | undefined,
  after: string | null | undefined,
  newOrders: Readonly<Record<string, number>>,
];

test.each<PlaceCase>([
  ['at the end', { a: 1_004_000 }, ['x'], undefined, null, { x: 1_005_000 }],
  ['first children', {}, ['x', 'y'], undefined, null, { x: 1_001_000, y: 1_002_000 }],
  ['at the top', { a: 1_001_000 }, ['x', 'y'], undefined, undefined, { x: 1000, y: 2000 }],
  ['at the top of a low number', { a: 900 }, ['x'], undefined, undefined, { x: 450 }],
  ['above the first', { a: 3000 }, ['x'], undefined, 'a', { x: 1500 }],
  ['between two', { a: 1_001_000, b: 1_002_000 }, ['x'], 'a', 'b', { x: 1_001_500 }],
  ['below one', { a: 1_001_000, b: 1_002_000 }, ['x'], 'a', undefined, { x: 1_001_500 }],
  ['above a hidden one', { a: 1000, hidden: 2000, b: 3000 }, ['x'], 'a', 'b', { x: 1500 }],
  ['on the last free number', { a: 1000, b: 1004 }, ['x'], 'a', 'b', { x: 1002 }],
  ['with room made up to the next', { a: 1000, b: 1003, c: 5000 }, ['x'], 'a', 'b', { x: 2333, b: 3666 }],
  ['with room made at the end', { a: 1000, b: 1003 }, ['x'], 'a', 'b', { x: 2000, b: 3000 }],
  ['among equals', { a: 1000, b: 1000, c: 1000 }, ['x'], 'a', 'b', { x: 2000, b: 3000, c: 4000 }],
  [
    'past the numbers',
    { a: 5000, b: 9_999_500 },
    ['x'],
    'b',
    null,
    { a: 1_001_000, b: 1_002_000, x: 1_003_000 },
  ],
  ['one down, without room', { a: 1000, b: 1001, c: 1002 }, ['a'], 'b', 'c', { a: 2001, c: 3001 }],
  ['from the top to the end', { a: 1000, b: 2000 }, ['a'], undefined, null, { a: 3000 }],
])('%s', (_name, orders, moved, before, after, newOrders) => {
  const children = Object.entries(orders).map(([id, order]) => [id, { parent: 'p', order }]);
  const state = stateOf(treeOf({ p: {}, x: {}, y: {}, ...Object.fromEntries(children) }));
  const changes = handleTreeOrders(
    state,
    moved.map((id) => taskOf(state, id)),
    taskOf(state, 'p'),
    { beforeItem: find(before, state), afterItem: after === null ? null : find(after, state) },
  );
  expect(ordersIn(changes)).toEqual(newOrders);
});

test('a new task gets all that its place says, and its parent becomes one', () => {
  const state = stateOf(
    treeOf({
      p: { order: 1_001_000, zentConfig: { dueDate: '2026-06-30', plans: ['plan'], sequential: false } },
    }),
  );
  const task: Task = { id: 'new', name: 'New', parent: 'p', zentConfig: { dueDate: '2026-06-01' } };
  const changes = handleTreeOrders(state, [task], taskOf(state, 'p'), atTheEnd, true);
  expect(changes).toMatchObject({
    new: { method: 'ADD', changes: task },
    p: { method: 'UPDATE', changes: { isParent: true } },
  });
  expect(changes.new?.changes).toEqual({
    ...task,
    order: 1_001_000,
    parentName: 'p',
    ancestors: ['root', 'p'],
    parentTreeOrder: '1001000',
    inheritedConfigs: { dueDate: '2026-06-30', plans: ['plan'], sequential: false },
  });
});

test('the sessions of a recurring plan are forgotten where it stops to apply', () => {
  const recurrenceInfo = { exceptions: [{ sessionId: { start: '2026-06-01' }, status: 'COMPLETED' }] };
  const tasks = treeOf({
    weekly: { zentConfig: { plans: ['recurring'] } },
    moved: { parent: 'weekly', recurrenceInfo },
    follower: { parent: 'moved', recurrenceInfo },
    planned: { parent: 'moved', recurrenceInfo, zentConfig: { plans: ['own'] } },
    other: {},
  });
  const plans = [{ id: 'recurring', recurrencePattern: { rule: 'FREQ=WEEKLY' } }, { id: 'own' }];
  const state = stateWith({ plans }, stateOf(tasks));
  const changes = handleTreeOrders(state, [taskOf(state, 'moved')], taskOf(state, 'other'), atTheEnd);
  const forgetful = Object.values(changes).filter((update) => update.changes.recurrenceInfo === null);
  expect(forgetful.map(({ original }) => original.id)).toEqual(['moved', 'follower']);
});

test('making room leaves the inbox and the tasks in the trash where they are', () => {
  const state = stateOf(
    treeOf({
      a: { order: 1000 },
      trashed: { order: 1001, inTrash: true },
      b: { order: 1002 },
      inbox: { order: 2000, isInbox: true },
      p: { order: 500 },
      x: { parent: 'p' },
    }),
  );
  const changes = handleTreeOrders(state, [taskOf(state, 'x')], root, { beforeItem: taskOf(state, 'a') });
  expect(ordersIn(changes)).toEqual({ x: 2001, b: 3000 });
});

test('orders keep to seven digits with 10,000 siblings', () => {
  const siblings = Array.from({ length: 10_000 }, (_, index) => [`t${index}`, { order: 1000 * (index + 1) }]);
  const tasks = treeOf(Object.fromEntries(siblings));
  const state = stateOf(tasks);
  const added = [{ id: 'new', parent: 'root' }];
  const after = write(tasks, handleTreeOrders(state, added, root, atTheEnd, true));
  const orders = after.filter(({ isRoot }) => !isRoot).map(({ order = 0 }) => order);
  expect(orders).toEqual(orders.toSorted((a, b) => a - b));
  expect(orders.at(-1)).toBeLessThan(10_000_000);
});

test.each([
  ['beside the root', 'a', 'b', { beforeItem: root }],
  ['below itself', 'a', 'a', atTheEnd],
  ['below its own subtask', 'a', 'child', atTheTop],
])('nothing moves %s', (_name, id, parentId, place) => {
  const state = stateOf(treeOf({ a: {}, child: { parent: 'a' }, b: {} }));
  expect(handleTreeOrders(state, [taskOf(state, id)], taskOf(state, parentId), place)).toEqual({});
});
