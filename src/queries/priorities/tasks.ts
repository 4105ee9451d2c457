import { weakMapMemoize } from '@reduxjs/toolkit';
import type { Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import { indexOf } from '@/queries/index/sharedIndex';
import { getDirectPriority } from '@/queries/taskPredicates';
import { getTaskList } from '@/queries/tasks';
import { isInLevel } from './numbers';

/** The tasks whose own number lies in the level. */
export function getTasksWithSpecialPriority(state: RootState, level: number): readonly Task[] {
  Logger.consoleLog('getTasksWithSpecialPriority called');
  return getTaskList(state).filter((task) => isInLevel(getDirectPriority(task), level));
}

/** The task whose number is the largest or the smallest of those between the bounds. Of equal ones the later. */
export function queryTaskInRelativeOrderCriteria(
  _firestore: unknown,
  state: RootState,
  upper: number,
  lower: number,
  pickHighest: boolean,
): Task | null {
  const tasks = sortByNumber(getTaskList(state));
  const numberAt = (place: number) => tasks[place]?.priority ?? Number.POSITIVE_INFINITY;
  const countLeading = (passes: (priority: number) => boolean) => {
    let from = 0;
    let to = tasks.length;
    while (from < to) {
      const middle = (from + to) >> 1;
      if (passes(numberAt(middle))) from = middle + 1;
      else to = middle;
    }
    return from;
  };
  const start = countLeading((priority) => priority <= lower);
  const end = countLeading((priority) => priority < upper);
  if (start >= end) return null;
  return tasks[(pickHighest ? end : countLeading((priority) => priority <= numberAt(start))) - 1] ?? null;
}

/** Making room between two numbers asks for one neighbour after the other. */
const sortByNumber = weakMapMemoize((tasks: readonly Task[]) =>
  tasks.filter(({ priority }) => priority).sort((a, b) => (a.priority ?? 0) - (b.priority ?? 0)),
);

type MaybeLevel = number | null | undefined;

/** The first and the last number in use on a level. No value where no task has one. */
export const getMinValueOfPriorityInSpecialLevel = (state: RootState, level: MaybeLevel) =>
  level ? indexOf(state).priorityRangeOf(level)?.smallest : undefined;
export const getLargeValueOfPriorityInSpecialLevel = (state: RootState, level: MaybeLevel) =>
  level ? indexOf(state).priorityRangeOf(level)?.largest : undefined;
