/*
 * Runs a set of row getters once without a row and once with a nearly empty task, to pin down
 * where defaults apply.
 */
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import {
  getDueDate,
  getName,
  getTaskAncestors,
  getTaskDontSchedule,
  getTaskIsSection,
  getTaskParent,
  getTaskSbColor,
  getTaskSchedulingOutcome,
  getTaskSchedulingOutcomeStatus,
} from '@/core/getters/otherClients/treeItem';

const read = (task?: Task) => {
  // No task means no row either, so `read()` hands undefined to each getter.
  const row = task && { id: task.id, data: { fireStoreData: task } };
  return {
    name: getName(row),
    ancestors: getTaskAncestors(row),
    parent: getTaskParent(row),
    strip: getTaskSbColor(row),
    isSection: getTaskIsSection(row),
    dueDate: getDueDate(row),
    dontSchedule: getTaskDontSchedule(row),
    outcome: getTaskSchedulingOutcome(row),
    status: getTaskSchedulingOutcomeStatus(row),
  };
};

test('a row without a task reads as blank, a task without a field as it is stored', () => {
  const blank = { name: '', ancestors: [], isSection: false, status: '' };
  expect(read()).toEqual({
    ...blank,
    parent: null,
    strip: null,
    dueDate: null,
    dontSchedule: false,
    outcome: {},
  });
  // `toStrictEqual` is needed because `toEqual` treats an undefined property like an absent one.
  // The settings hold `plans` and so are not empty, which makes `dueDate` undefined instead of
  // null.
  expect(read({ id: 'a', zentConfig: { plans: [] } })).toStrictEqual({
    ...blank,
    parent: undefined,
    strip: undefined,
    dueDate: undefined,
    dontSchedule: undefined,
    outcome: undefined,
  });
});
