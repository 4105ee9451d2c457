import { closePopUp } from '@/core/popups/operations';
import { getAdvanceFilterById, isAllDataLoaded } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import {
  toggleSnackbar,
  updateSelectedColorByPopUp,
  updateSelectedDateRangeByPopup,
  updateSelectedFilterObjectByPopup,
  updateSelectedTimeMapsByPopup,
} from '@/core/uiState/actions';
import { MessageType } from '@/core/vocabulary';
import { isWriteKept } from '@/data/persistence/journal';
import { ServiceMessages } from '@/model/changes/messages';
import { createAdvanceFilter, updateAdvanceFilter } from '@/operations/filters';
import { endSelection } from '@/operations/selection/end';
import { updateSelectedBudgetsByPopup, updateSelectedTagsByPopup } from '@/operations/workingSelections';
import { type Draft, dropDeletedIds, getChanges } from './draft';

export const closeEditor = (): Operation => (dispatch) => {
  dispatch(endSelection());
  dispatch(closePopUp('ADVANCE_FILTER'));
};

export const clearPickerSelections = (): Operation => (dispatch) => {
  dispatch(updateSelectedTimeMapsByPopup(null, false, true));
  dispatch(updateSelectedBudgetsByPopup(null, false, true));
  dispatch(updateSelectedTagsByPopup(null, false, true));
  dispatch(updateSelectedDateRangeByPopup(null, true));
  dispatch(updateSelectedColorByPopUp(null, true));
};

/** The ways to save where the editor serves the priority board. */
interface BoardSaving {
  /** The board gets the filter, and nothing is written. */
  readonly isQuick?: boolean;
  /** The board gets the filter as well. */
  readonly shouldApply?: boolean;
  readonly isBoardFilter?: boolean;
}

/** Writes the filter, or says why not. Answers whether the device has it, and the editor can close. */
export const saveDraft =
  (
    draft: Draft,
    { isQuick, shouldApply, isBoardFilter = false }: BoardSaving = {},
  ): Operation<Promise<boolean>> =>
  async (dispatch, getState) => {
    const complete = isAllDataLoaded(getState()) ? dropDeletedIds(draft, getState()) : draft;
    const { filter } = complete;
    function putOnBoard() {
      ShareCodeValues.boardFilterName = filter.name ?? null;
      dispatch(updateSelectedFilterObjectByPopup({ ...filter }));
    }
    if (isQuick) {
      putOnBoard();
      return true;
    }
    if (!filter.name?.trim()) {
      dispatch(toggleSnackbar({ message: 'Please give this filter a name before saving.' }));
      return false;
    }
    if (filter.id && !getAdvanceFilterById(getState(), filter.id)) {
      const error = { message: ServiceMessages.errorItemIsGone };
      dispatch(setError({ error, type: MessageType.LOGICAL_ERROR }));
      return false;
    }
    if (shouldApply) putOnBoard();
    if (filter.id) dispatch(updateAdvanceFilter(filter.id, getChanges(complete), isBoardFilter));
    const id = filter.id ?? dispatch(createAdvanceFilter(filter, isBoardFilter));
    return dispatch(isWriteKept(`${collections.ADVANCED_FILTERS}/${id}`));
  };
