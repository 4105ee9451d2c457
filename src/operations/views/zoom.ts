import { getTaskId } from '@/core/getters/task';
import { Logger } from '@/core/logging/logger';
import { isPopupAlreadyOpen } from '@/core/popups/operations';
import { getBreadCrumbsStack, getToggleFilter } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { ActionOf } from '@/core/store/actions';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { ToggleFilter } from '@/core/store/state';
import { isDeepEqual } from '@/core/utils';
import { ViewFilter } from '@/core/vocabulary';
import { loadTaskDetails } from '@/data/listeners/taskDetails';
import { updateTrees } from '@/operations/frame';
import { createBreadCrumbs, find, getRootOfBreadCrumbs, getSubTree } from '@/queries/tasks';
import { populateTrees } from '@/queries/trees';
import { passesToggleFilter } from '@/queries/views';

/** Shows the tree below a task. The task itself is listed whatever the quick filter says. */
export const zoomIn =
  (taskId: string, toggleFilter?: ToggleFilter): Operation =>
  (dispatch, getState) => {
    Logger.consoleLog('zoom in called');
    const state = getState();
    const shown = toggleFilter ?? getToggleFilter(state);
    const task = find(taskId, state);
    const subTree = getSubTree(taskId, state).filter((descendant) => passesToggleFilter(descendant, shown));
    const payload: ActionOf<'SET_FILTER'>['payload'] = {
      filteredTasks: task ? [...subTree, task] : subTree,
      breadCrumbsStack: createBreadCrumbs(taskId, state),
      lastFilter: ViewFilter.TREE,
      addTaskIsOpen: dispatch(isPopupAlreadyOpen('QUICK_ADD_TASK')),
    };
    dispatch({ type: ActionType.SET_FILTER, payload });
  };

/** Zooms the outline into a task. Does nothing for one that isn't loaded. */
export const updateBreadCrumbsStack =
  (taskId: string | null | undefined): Operation =>
  (dispatch, getState, { batch }) => {
    if (!taskId || !find(taskId, getState())) return;
    batch(() => {
      dispatch(zoomIn(taskId));
      dispatch(loadTaskDetails(taskId, collections.HEADER_DETAILS));
      const payload = populateTrees(getState());
      if (!isDeepEqual(payload.trees, getState().taskTreeReducer.trees)) dispatch(updateTrees(payload));
    });
  };

export const zoomOut = (): Operation => (dispatch, getState) => {
  const parent = getBreadCrumbsStack(getState()).at(-2);
  if (parent) dispatch(updateBreadCrumbsStack(parent.id));
};

export const getRootIdOfBreadCrumbs = (): Operation<string | undefined> => (_dispatch, getState) =>
  getTaskId(getRootOfBreadCrumbs(getState()));
