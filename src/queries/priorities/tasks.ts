import type { Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import { indexOf } from '@/queries/index/sharedIndex';
import { getDirectPriority } from '@/queries/taskPredicates';
import { getTaskList } from '@/queries/tasks';
import { getEndNumberOfPriorityLevel, getStartNumberOfPriorityLevel } from './numbers';

/** The tasks whose own number lies in the level. */
export function getTasksWithSpecialPriority(state: RootState, level: number): readonly Task[] {
  Logger.consoleLog('getTasksWithSpecialPriority called');
  const start = getStartNumberOfPriorityLevel(level);
  const end = getEndNumberOfPriorityLevel(level);
  return getTaskList(state).filter((task) => {
    const priority = getDirectPriority(task);
    return priority !== null && priority > start && priority < end;
  });
}

/** The task whose number is the largest or the smallest of those between the bounds. Of equal ones the later. */
export function queryTaskInRelativeOrderCriteria(
  _firestore: unknown,
  state: RootState,
  upper: number,
  lower: number,
  pickHighest: boolean,
): Task | null {
  let found: Task | null = null;
  let best = 0;
  for (const task of getTaskList(state)) {
    const { priority } = task;
    if (!priority || priority <= lower || priority >= upper) continue;
    if (found && (pickHighest ? priority < best : priority > best)) continue;
    found = task;
    best = priority;
  }
  return found;
}

type MaybeLevel = number | null | undefined;

/** The first and the last number in use on a level. No value where no task has one. */
export const getMinValueOfPriorityInSpecialLevel = (state: RootState, level: MaybeLevel) =>
  level ? indexOf(state).priorityRangeOf(level)?.smallest : undefined;
export const getLargeValueOfPriorityInSpecialLevel = (state: RootState, level: MaybeLevel) =>
  level ? indexOf(state).priorityRangeOf(level)?.largest : undefined;
