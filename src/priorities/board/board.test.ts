/*
 * Checks which cards a set of rows produces, how cards move when a task's number changes, and how
 * a group is opened up. The fixture is a small tree of tasks in which some have numbers or a plan
 * of their own and others depend on a task above them. Boards are compared as one string of card
 * keys per column.
 */
import { at, numbered, stateOf } from '@tests/support/priorities';
import { expect, test } from 'vitest';
import type { BoardCard } from '@/core/store/state';
import { createUpdateObject } from '@/model/changes/changes';
import { hasDirectPriority } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { type Board, createEmptyKanban, getKeyOfItem } from './cards';
import { followTaskChanges, removeTaskCards } from './moves';
import { fillBoard } from './placement';
import { splitGroup } from './split';

const state = stateOf(
  {
    urgent: numbered(at(1, 1)),
    step: { parent: 'urgent' },
    detail: { parent: 'step' },
    other: { parent: 'step' },
    project: { priority: at(3, 2) },
    loose: { parent: 'project', priority: at(3, 3) },
    planned: { parent: 'project', priority: at(2, 1), zentConfig: { plans: ['own'] } },
    follower: { parent: 'planned', priority: at(3, 4) },
    daily: numbered(at(2, 2)),
    stray: numbered(at(7, 1)),
    paused: numbered(at(1, 2), { zentConfig: { onHold: true } }),
  },
  { plans: [{ id: 'own', taskId: 'planned' }] },
);
const taskOf = (id: string) => find(id, state) ?? { id };
const rowOf = (id: string): BoardCard => ({ ...taskOf(id), directPriority: hasDirectPriority(taskOf(id)) });
const session = (start: string, priority?: number, status?: string): BoardCard => ({
  task: taskOf('daily'),
  sessionProps: { sessionId: { start }, priority, status },
  directPriority: Boolean(priority),
});
/**
 * Integer-like keys are listed in ascending order, so the strings run from the lowest level to the
 * highest.
 */
const describeBoard = (board: Board) =>
  Object.values(board).map((cards) => cards.map(getKeyOfItem).join(' '));

// Both steps under urgent share its single card. The loose task and the follower are covered by
// project. When the follower comes with daily instead, the owner of its plan gets the card and
// sorts ahead, at(2, 1) before at(2, 2). The stray task has a level without a column, and the
// paused one is on hold. Sessions A and B are shown by the card of daily, C has a number of its
// own and D is skipped.
test.each([
  { rows: ['detail', 'other'].map(rowOf), expected: ['urgent', '', ''] },
  { rows: ['loose', 'follower'].map(rowOf), expected: ['', '', 'project'] },
  { rows: ['daily', 'follower'].map(rowOf), expected: ['', 'planned daily', ''] },
  { rows: ['stray', 'paused'].map(rowOf), expected: ['', '', ''] },
  {
    rows: [session('A'), session('B'), session('C', at(1, 5)), session('D', at(1, 6), 'SKIPPED')],
    expected: ['dailyC', 'daily', ''],
  },
])('rows get the cards $expected', ({ rows, expected }) => {
  expect(describeBoard(fillBoard(state, createEmptyKanban(state), () => rows).priorityMap)).toEqual(expected);
});

test('cards follow their task to another level, but for sessions with a number of their own', () => {
  const board = { 2: [taskOf('daily'), session('A'), session('B', at(2, 9))], 3: [taskOf('project')] };
  const change = (priority: number) => ({
    daily: createUpdateObject(taskOf('daily'), { zentConfig: { priority } }, 'UPDATE'),
  });
  // Arrivals go to the end of the column unsorted: daily now has at(3, 1) but stands behind
  // project with at(3, 2).
  expect(describeBoard(followTaskChanges(board, change(at(3, 1))))).toEqual([
    'dailyB',
    'project daily dailyA',
  ]);
  // A change within level 2 must give back the very same object, not an equal copy.
  expect(followTaskChanges(board, change(at(2, 7)))).toBe(board);
  // Removal takes the card of the task and leaves those of its sessions.
  expect(describeBoard(removeTaskCards(board, ['daily']))).toEqual(['dailyA dailyB', 'project']);
});

test('a group is split one level at a time', () => {
  // The two tasks come back grouped under step, the next level down, not as cards of their own.
  const groups = splitGroup(state, taskOf('urgent'), ['detail', 'other'].map(taskOf), []);
  expect(groups).toMatchObject([
    { id: 'step', hasSubItems: true, subTasks: [{ id: 'detail' }, { id: 'other' }] },
  ]);
  // A task in the last argument is left out of the result.
  expect(splitGroup(state, taskOf('step'), ['detail', 'other'].map(taskOf), [taskOf('other')])).toMatchObject(
    [{ id: 'detail' }],
  );
});
