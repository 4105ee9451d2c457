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
import { checkValidityOfFilterObject } from '@/data/filters/validity';

/** Runs a filter and stores its rows: for the list, or for the editor's preview, which passes its own draft. */
export const loadAdvanceFilter =
  (filterId: string | null | undefined, filterObject?: FilterObject | null, forPopup = false): Operation =>
  (dispatch, getState) => {
    const state = getState();
    const rows = prepareDataForFilter(state, filterId, filterObject, forPopup);
    if (forPopup) {
      dispatch({ type: ActionType.UPDATE_FILTERED_DATA, payload: { filteredDataForPopup: rows } });
      return;
    }
    const stored = getAdvanceFilterById(state, filterId);
    const message = checkValidityOfFilterObject(state, stored);
    if (message) dispatch(setError({ error: { message }, type: MessageType.LOGICAL_ERROR }));
    const filteredData = applyToggleFilterOnAdvancedFilterItems(rows, getToggleFilter(state), stored);
    dispatch({
      type: ActionType.UPDATE_FILTERED_DATA,
      payload: { filteredData, selectedAdvanceFilter: stored },
    });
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
