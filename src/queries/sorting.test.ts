/*
 * Fixes the order that the sorters give by joining the sorted ids into one string. The first test
 * places tasks in the outline, bare and wrapped in rows. The second sends one list through four
 * sorters, with values chosen so that each must give the same order.
 */
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import {
  comparatorForTreeOrder,
  sortByDueDate,
  sortByPlan,
  sortByRemainingTime,
  sortByTreeOrder,
  sortByZone,
} from './sorting';

const idsOf = (tasks: readonly Task[]) => tasks.map(({ id }) => id).join(' ');

test('the tree order is that of the outline', () => {
  // The child's parentTreeOrder is that of "first" followed by its order 3 in seven digits, which
  // puts it between "first" and "second". The orders 3, 12 and 100 must compare as numbers.
  const tasks: Task[] = [
    { id: 'lost', order: 1 },
    { id: 'next', parentTreeOrder: '0000001', order: 100 },
    { id: 'second', parentTreeOrder: '0000001', order: 12 },
    { id: 'child', parentTreeOrder: '00000010000003', order: 1 },
    { id: 'unplaced', parentTreeOrder: '0000001' },
    { id: 'first', parentTreeOrder: '0000001', order: 3 },
    { id: 'top', parentTreeOrder: '', order: 1 },
    { id: 'zero', order: 0 },
  ];
  expect(idsOf(sortByTreeOrder(tasks))).toBe('unplaced zero top first child second next lost');
  expect(comparatorForTreeOrder({ order: 0 }, {})).toBe(0);
  const rows = tasks.map((task) => ({ data: { fireStoreData: task } }));
  expect(idsOf(sortByTreeOrder(rows, true).map(({ data }) => data.fireStoreData))).toBe(
    idsOf(sortByTreeOrder(tasks)),
  );
});

test('items without the key come first, and the given list stays as it is', () => {
  // "none" and "broken" end up without a usable key in each sorting: a remaining time of 0 and a
  // date that cannot be read count as missing. They tie, and a stable sort leaves them as given,
  // "none" first.
  const tasks: Task[] = [
    { id: 'late', zentConfig: { dueDate: '2025-03-07', budgetZoneId: 'z' }, duration: { remainingTime: 60 } },
    { id: 'none', duration: { remainingTime: 0 } },
    { id: 'soon', zentConfig: { dueDate: '2025-03-06', budgetZoneId: 'a' }, duration: { remainingTime: 5 } },
    { id: 'broken', zentConfig: { dueDate: 'some day' } },
  ];
  const plans = {
    late: { p: { id: 'p', end: '2025-03-06T09:00:00' } },
    soon: { q: { id: 'q', end: '2025-03-06' } },
    broken: { r: { id: 'r', end: null } },
  };
  // By character codes "été" would come after "Zoo", so this pair shows that names are compared by
  // language.
  const zones = { z: { id: 'z', name: 'Zoo' }, a: { id: 'a', name: 'été' } };
  expect([
    idsOf(sortByDueDate(tasks)),
    idsOf(sortByRemainingTime(tasks)),
    idsOf(sortByPlan(tasks, plans)),
    idsOf(sortByZone(tasks, zones)),
  ]).toEqual([
    'none broken soon late',
    'none broken soon late',
    'none broken soon late',
    'none broken soon late',
  ]);
  // While no zones are loaded the very same list comes back, not a copy.
  expect(sortByZone(tasks, {})).toBe(tasks);
  expect(idsOf(tasks)).toBe('late none soon broken');
});
