import type { AdvancedFilter } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getAdvanceFilterById, getFilteredData, getToggleFilter } from '@/core/selectors';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import { keepList } from '@/core/utils';
import { MessageType } from '@/core/vocabulary';
import {
  applyToggleFilterOnAdvancedFilterItems,
  prepareDataForFilter,
  resetSharedValueForAdvancedFilter,
} from '@/data/filters/engine';
import { getPastOfFilter } from '@/data/filters/past';
import { checkValidityOfFilterObject, getParentOfFilter } from '@/data/filters/validity';
import { fetchTask, loadSince } from '@/data/listeners/load';
import { find } from '@/queries/tasks';

/** Runs a filter and stores its rows: for the list, or for the editor's preview, which passes its own draft. */
export const loadAdvanceFilter =
  (filterId: string | null | undefined, filterObject?: FilterObject | null, forPopup = false): Operation =>
  (dispatch, getState) => {
    const stored = getAdvanceFilterById(getState(), filterId);
    // The list is worked out again when that has arrived.
    dispatch(loadSince(getPastOfFilter(filterObject ?? stored)));
    const state = getState();
    const rows = prepareDataForFilter(state, filterId, filterObject, forPopup);
    if (forPopup) {
      const shown = applyToggleFilterOnAdvancedFilterItems(
        rows,
        getToggleFilter(state),
        filterObject ?? stored,
      );
      dispatch({ type: ActionType.UPDATE_FILTERED_DATA, payload: { filteredDataForPopup: shown } });
      return;
    }
    dispatch(reportDeletedCriteria(stored));
    const filteredData = applyToggleFilterOnAdvancedFilterItems(rows, getToggleFilter(state), stored);
    dispatch({
      type: ActionType.UPDATE_FILTERED_DATA,
      payload: { filteredData, selectedAdvanceFilter: stored },
    });
  };

/** At once, unless the filter's parent isn't loaded: it can have been completed long ago. */
const reportDeletedCriteria =
  (filter: AdvancedFilter | null): Operation<Promise<void>> =>
  async (dispatch, getState) => {
    const { uid } = getState().firebase.auth;
    const parentId = getParentOfFilter(filter);
    let parent = find(parentId, getState());
    if (parentId && !parent) {
      try {
        parent = await dispatch(fetchTask(parentId));
      } catch (error) {
        // Nobody knows whether it is still there.
        return Logger.logError('loadAdvanceFilter', filter?.id, 'parent_could_not_be_read', { error });
      }
      if (getState().firebase.auth.uid !== uid) return;
      if (parent?.completedAt) dispatch(loadSince({ completedTasks: parent.completedAt - 1 }));
    }
    const message = checkValidityOfFilterObject(getState(), filter, parent);
    if (message) dispatch(setError({ error: { message }, type: MessageType.LOGICAL_ERROR }));
  };

/** Runs the filter of the open list again. Its criteria have been spoken of when it opened. */
export const refreshAdvanceFilter =
  (filterId: string): Operation =>
  (dispatch, getState) => {
    resetSharedValueForAdvancedFilter();
    const state = getState();
    const former = getFilteredData(state);
    const rows = prepareDataForFilter(state, filterId);
    const stored = getAdvanceFilterById(state, filterId);
    const filteredData = keepList(
      former,
      applyToggleFilterOnAdvancedFilterItems(rows, getToggleFilter(state), stored),
    );
    if (filteredData !== former)
      dispatch({ type: ActionType.UPDATE_FILTERED_DATA, payload: { filteredData } });
  };

/** The next run starts afresh. Leaves the rows of the other place alone. */
export const clearAdvancedFiltered =
  (forPopup?: boolean): Operation =>
  (dispatch) => {
    resetSharedValueForAdvancedFilter();
    const field = forPopup ? 'filteredDataForPopup' : 'filteredData';
    dispatch({ type: ActionType.UPDATE_FILTERED_DATA, payload: { [field]: [] } });
  };
