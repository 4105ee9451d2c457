/*
 * Checks which tasks belong to a level by their own number, and which task is found between two
 * bounds. Both tests read one shared state, whose tasks sit on the edge of level 2 or just above
 * it.
 */
import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import { getTasksWithSpecialPriority, queryTaskInRelativeOrderCriteria } from './tasks';

const level = 2e13;
const task = (id: string, priority: number, own?: number): Task => ({
  id,
  priority,
  zentConfig: { priority: own },
});
/**
 * 'first' and 'inherits' share a number to produce a tie, and the 0 of 'none' keeps it out of the
 * search.
 */
const state = stateWith({
  tasks: [
    task('bound', level, level),
    task('first', level + 5, level + 5),
    task('inherits', level + 5),
    task('last', level + 9, level + 9),
    task('none', 0),
  ],
});

test("a level's tasks are those with a number of their own in it, without its bounds", () => {
  expect(getTasksWithSpecialPriority(state, 2).map(({ id }) => id)).toEqual(['first', 'last']);
});

test.each([
  { upper: level + 9, lower: level, highest: true, found: 'inherits' },
  { upper: level + 10, lower: level, highest: true, found: 'last' },
  { upper: level + 10, lower: level, highest: false, found: 'inherits' },
  { upper: level + 9, lower: level + 5, highest: true, found: undefined },
])('between $lower and $upper, highest $highest: $found', ({ upper, lower, highest, found }) => {
  // Both bounds are exclusive. In the last row nothing lies between 5 and 9 above the level's
  // start, so the result is null and the id undefined.
  expect(queryTaskInRelativeOrderCriteria(null, state, upper, lower, highest)?.id).toBe(found);
});
