import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { indexOf } from './index/sharedIndex';
import { getChildren, getSubTree } from './tasks';

type MaybeTask = Task | null | undefined;

export const hasChildren = (state: RootState, task: MaybeTask): boolean =>
  getChildren(task?.id, state).length > 0;

export const hasActiveSubTasks = (task: MaybeTask, state: RootState): boolean =>
  Boolean(task && indexOf(state).hasActiveDescendant(task.id));

/** Whether the work is the task's own, and not that of its subtasks. */
export const isLeaveWithCheckActiveSubTasks = (task: MaybeTask, state: RootState): boolean =>
  Boolean(task && (task.zentConfig?.noInheritance || !hasActiveSubTasks(task, state)));

/** In the order of the outline. */
export const getFirstLevelSubItemsWithOrderSort = (state: RootState, task: MaybeTask): readonly Task[] =>
  getChildren(task?.id, state);

/** Every loaded descendant, parents before their children. */
export const getSubTreeWithLevelSort = (task: MaybeTask, state: RootState): readonly Task[] =>
  getSubTree(task?.id, state);
