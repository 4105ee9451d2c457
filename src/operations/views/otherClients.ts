import { getEnableSearch, getRootNodeId } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { TimeMapHighlightOption } from '@/core/vocabulary';
import { clearListenerFromRedux } from '@/data/listeners/registry';
import { SearchScope } from '@/queries/search';
import { search } from './search';
import { getRootIdOfBreadCrumbs, zoomIn } from './zoom';

export const clearFilter = (): Operation => (dispatch) => {
  dispatch(clearListenerFromRedux(collections.FILTERED_TASKS));
  dispatch({ type: ActionType.SET_CURRENT_FILTER, payload: null });
};

export const setToggleTimeMapFilter = (payload: TimeMapHighlightOption) => ({
  type: ActionType.SET_TOGGLE_TIMEMAP_FILTER,
  payload,
});

export const clearSearchedTasks = (): Operation => (dispatch, getState) => {
  if (getEnableSearch(getState())) dispatch(search('', SearchScope.ALL_TASKS));
};

export const initTree = (): Operation => (dispatch, getState) => {
  const taskId = dispatch(getRootIdOfBreadCrumbs()) ?? getRootNodeId(getState());
  if (taskId) dispatch(zoomIn(taskId));
};
