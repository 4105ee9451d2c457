import type { Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import {
  getBreadCrumbsStack,
  getEnableSearch,
  getLastFilter,
  getRootAndInboxList,
  getRootNodeId,
  getTaskById,
} from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { SettingValue } from '@/core/store/viewModels';
import { loadMoreCompletedTasksAndUpdateFilteredTasks } from '@/data/moreCompletedTasks';
import { prepareOnBoardingDetailOfTask as getOnBoardingDetail } from '@/model/views/onBoardingDetail';
import * as rows from '@/model/views/rowProps';
import { type MaybeId, query } from '@/operations/commands';
import type { MaybeTask } from '@/operations/tasks/insertion';
import {
  createBreadCrumbs,
  find,
  getActiveTasksMap,
  getChildren,
  getCompletedTasksMap,
  getRootOfBreadCrumbs,
  isVoidTask,
} from '@/queries/tasks';

/** From the top of the tree down to the task. */
export const getTaskBreadcrumb = (taskId: MaybeId) => query((state) => createBreadCrumbs(taskId, state));

export const getTask = (taskId: MaybeId) => query((state) => getTaskById(state, taskId));

export const getTaskProperties = (tasks: readonly Task[]) =>
  query((state) => tasks.map((task) => rows.getTaskProps(task, state)));

/** A name that is given, also an empty one, counts in place of the stored one. */
export const checkIsVoidTask = (taskId: MaybeId, name?: string | null) =>
  query((state) => {
    const task = find(taskId, state);
    return isVoidTask(task && { ...task, name: name ?? task.name }, state);
  });

/** The siblings between which a new task stands directly above or below this one. */
export const getBeforeAndAfterTask = (task: Task, isAbove: boolean) =>
  query((state): { readonly beforeItem: Task | null; readonly afterItem: Task | null } => {
    if (!task.parent) return { beforeItem: null, afterItem: null };
    const siblings = getChildren(task.parent, state).filter(({ inTrash, isInbox }) => !inTrash && !isInbox);
    const index = siblings.findIndex(({ id }) => id === task.id);
    const own = find(task.id, state) ?? null;
    const neighbour = index < 0 ? null : (siblings[isAbove ? index - 1 : index + 1] ?? null);
    return isAbove ? { beforeItem: neighbour, afterItem: own } : { beforeItem: own, afterItem: neighbour };
  });

/** The listener of completed tasks reaches this many milliseconds back. */
const ONE_WEEK = 7 * 86_400_000;

export const loadMoreCompleted =
  (parentId: string): Operation<Promise<void>> =>
  (dispatch) =>
    dispatch(loadMoreCompletedTasksAndUpdateFilteredTasks(Date.now() - ONE_WEEK, parentId));

export const prepareOnBoardingDetailOfTask =
  (
    task: MaybeTask,
    name?: string,
    timemapIds?: SettingValue<readonly string[]>,
    start?: string | null,
    end?: string | null,
    remainingTime?: number | null,
  ): Operation =>
  (dispatch, getState) => {
    const detail = getOnBoardingDetail(getState(), task, { name, timemapIds, start, end, remainingTime });
    dispatch({ type: ActionType.SHOW_TASK_DETAIL, payload: { taskPropsForOnBoarding: detail } });
  };

/** Enough to see which tasks are there, and short enough to be sent. */
const loggedIds = 20;

/** Says what the store holds while the outline has nothing to show. */
export const logEmptyTree = (): Operation => (_dispatch, getState) => {
  const state = getState();
  const activeIds = Object.keys(getActiveTasksMap(state));
  const completedIds = Object.keys(getCompletedTasksMap(state));
  const top = getRootOfBreadCrumbs(state);
  Logger.logError('logEmptyTree', null, 'ROOT_NODE_ID_NULL', {
    root_node_id: getRootNodeId(state),
    root_node: find(getRootNodeId(state), state)?.id,
    bread_crumbs_stack: getBreadCrumbsStack(state).map(({ id }) => id),
    all_completed_tasks_length: completedIds.length,
    all_active_tasks_length: activeIds.length,
    all_completed_tasks: completedIds.slice(0, loggedIds),
    all_active_tasks: activeIds.slice(0, loggedIds),
    root_of_bread_crumbs: top?.id,
    root_of_bread_crumbs_exists: find(top?.id, state) !== undefined,
    last_filter: getLastFilter(state),
    enable_search: getEnableSearch(state),
    root_and_inbox_list: getRootAndInboxList(state).map(({ id }) => id),
  });
};
