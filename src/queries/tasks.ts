/*
 * Finds tasks in the store and follows the tree that their parent ids form. Single tasks are
 * looked up through find, while the full list, children and descendants come from the index
 * belonging to the given state. The way up goes from parent to parent with find, and the top of
 * the tree view is the first candidate that exists.
 */
import type { Task } from '@/core/documents';
import { anyEmpty, gettersOf, noItems } from '@/core/getters/field';
import { getTaskId } from '@/core/getters/task';
import { Logger } from '@/core/logging/logger';
import {
  getAllActiveTaskObject,
  getAllCompletedTaskObject,
  getBreadCrumbsStack,
  getRootNodeId,
  getTutorialNode,
} from '@/core/selectors';
import { findTask } from '@/core/selectors/findTask';
import type { ById, RootState } from '@/core/store/state';
import { indexOf } from './index/sharedIndex';
import { hasDirectPlan, inTrashTask } from './taskPredicates';

type TaskId = string | null | undefined;

export { getFilteredTasks } from '@/core/selectors';
export const getFavoriteTasks = gettersOf<RootState>()('taskReducer.favoriteTasks', noItems, anyEmpty);

export function find(taskId: TaskId, state: RootState): Task | undefined {
  Logger.consoleLog('find task called');
  return findTask(state, taskId);
}

/** Every loaded task, also where both listeners hold it for a moment, once. */
export const getTaskList = (state: RootState): readonly Task[] => indexOf(state).taskList;

export const getActiveTasksMap: (state: RootState) => ById<Task> = getAllActiveTaskObject;
export const getCompletedTasksMap: (state: RootState) => ById<Task> = getAllCompletedTaskObject;

export const getChildren = (taskId: TaskId, state: RootState): readonly Task[] =>
  taskId ? indexOf(state).childrenOf(taskId) : noItems;

/** Every loaded descendant, parents before their children. */
export const getSubTree = (taskId: TaskId, state: RootState): readonly Task[] =>
  taskId ? indexOf(state).descendantsOf(taskId) : noItems;

/** From the top of the tree down to the task. */
export function createBreadCrumbs(taskId: TaskId, state: RootState): readonly Task[] {
  const task = find(taskId, state);
  if (!task) return noItems;
  const chain = [task];
  // The ids passed so far. Parents come from stored data and may form a circle, in which the walk
  // would never end.
  const ids = new Set([task.id]);
  // Stops at the first parent that cannot be found, so the path of a task whose parent is not
  // loaded starts with the task itself.
  for (let parent = find(task.parent, state); parent; parent = find(parent.parent, state)) {
    if (ids.has(parent.id)) {
      Logger.logError('processAncestors', parent.id, 'data_integrity_error:_ancestors_is_not_correct', {
        task: parent.id,
        newResult: [...ids],
      });
      // The path gathered up to here is still returned: the circle is logged, not thrown.
      break;
    }
    ids.add(parent.id);
    chain.push(parent);
  }
  // Gathered from the task upwards, so "child", "a" becomes "a", "child". Reversing in place is
  // fine, as the array was made here.
  return chain.reverse();
}

/** Left over from adding a task without typing anything. */
export const isVoidTask = (task: Task | null | undefined, state: RootState): boolean =>
  Boolean(task && !task.name && !hasDirectPlan(task) && getChildren(task.id, state).length === 0);

/** The task at the top of the tree view. */
export function getRootOfBreadCrumbs(state: RootState, data: ById<Task> | null = {}): Task | undefined {
  // The tutorial goes before everything else, even a task zoomed into, until it is in the trash or
  // cannot be found.
  const tutorial = find(getTutorialNode(state), state);
  if (getTaskId(tutorial) && !inTrashTask(tutorial)) return tutorial;
  const rootId = getRootNodeId(state);
  // The last breadcrumb is the task zoomed into. Without one the root is taken from the state,
  // then from the given data, and the result is undefined if neither has it.
  return getBreadCrumbsStack(state).at(-1) ?? find(rootId, state) ?? (rootId ? data?.[rootId] : undefined);
}
