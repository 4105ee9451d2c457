/*
 * Checks how a task's own settings weigh against those it inherits, and how the two comparators
 * treat missing values. The cases differ by setting: an own "no" wins for dontSchedule but not for
 * completed, and an empty own list counts as not set.
 */
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import {
  getTimeMaps,
  isActiveTask,
  isCompleteTask,
  sortWithLevelSorting,
  sortWithOrder,
} from './taskPredicates';

// A row without "complete" expects false. For dontSchedule, false is an answer of its own, while
// null falls through to the inherited value.
test.each<{ task: Omit<Task, 'id'>; active: boolean; complete?: boolean }>([
  { task: {}, active: true },
  { task: { zentConfig: { completed: true } }, active: false, complete: true },
  {
    task: { zentConfig: { completed: false }, inheritedConfigs: { completed: true } },
    active: false,
    complete: true,
  },
  { task: { inheritedConfigs: { inTrash: true } }, active: false },
  { task: { inheritedConfigs: { onHold: true } }, active: false },
  { task: { inheritedConfigs: { dontSchedule: true } }, active: false },
  { task: { zentConfig: { dontSchedule: false }, inheritedConfigs: { dontSchedule: true } }, active: true },
  { task: { zentConfig: { dontSchedule: null }, inheritedConfigs: { dontSchedule: true } }, active: false },
])('a task with $task is active: $active', ({ task, active, complete = false }) => {
  expect([isActiveTask({ id: 'a', ...task }), isCompleteTask({ id: 'a', ...task })]).toEqual([
    active,
    complete,
  ]);
});

test('an empty list of own time maps leaves the inherited ones in force', () => {
  const inheritedConfigs = { timeMapIds: ['work'] };
  expect(getTimeMaps({ id: 'a', zentConfig: { timeMapIds: [] }, inheritedConfigs })).toEqual(['work']);
  expect(getTimeMaps({ id: 'a', zentConfig: { timeMapIds: ['home'] }, inheritedConfigs })).toEqual(['home']);
});

test('tasks without an order do not break up the order of the others', () => {
  // The gaps stand between the numbers on purpose: a comparator that called a missing order equal
  // to its neighbours could leave 3 before 1.
  const orders = [3, undefined, 1, undefined, 0, 2].map((order) => ({ order }));
  expect(orders.sort(sortWithOrder).map(({ order }) => order)).toEqual([0, 1, 2, 3, undefined, undefined]);
  // The depths are 2, 1, unknown and 1. Depth decides first, then the order within a depth, and
  // the task without ancestors goes last.
  const placed = [
    { order: 1, ancestors: ['root', 'a'] },
    { order: 2, ancestors: ['root'] },
    { order: 1 },
    { order: 1, ancestors: ['root'] },
  ];
  expect(placed.toSorted(sortWithLevelSorting)).toEqual([placed[3], placed[1], placed[0], placed[2]]);
});
