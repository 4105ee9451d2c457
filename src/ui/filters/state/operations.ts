import { geAdvanceFilterPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import { getAdvanceFilterById, getIsMultiSelectionMode } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import {
  toggleSnackbar,
  updateSelectedColorByPopUp,
  updateSelectedData,
  updateSelectedDateRangeByPopup,
  updateSelectedFilterObjectByPopup,
  updateSelectedTimeMapsByPopup,
} from '@/core/uiState/actions';
import { setMultiSelectionMode } from '@/core/uiState/mobile';
import { MessageType, PopUpKey } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { createAdvanceFilter, updateAdvanceFilter } from '@/operations/filters';
import { updateSelectedBudgetsByPopup, updateSelectedTagsByPopup } from '@/operations/workingSelections';
import { type Draft, getChanges } from './draft';

/** Answers whether rows were being selected. */
const endSelection = (): Operation<boolean> => (dispatch, getState) => {
  if (!getIsMultiSelectionMode(getState())) return false;
  dispatch(setMultiSelectionMode(false));
  dispatch(updateSelectedData([]));
  return true;
};

export const closeEditor = (): Operation => (dispatch) => {
  dispatch(endSelection());
  dispatch(togglePopUp(PopUpKey.ADVANCE_FILTER, geAdvanceFilterPopupValue(false, null)));
};

/** While rows are being selected, going back ends only that. */
export const goBack = (): Operation => (dispatch) => {
  if (!dispatch(endSelection())) dispatch(closeEditor());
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

/** Writes the filter and closes the editor, or says why not and leaves it open. */
export const saveDraft =
  (draft: Draft, { isQuick, shouldApply, isBoardFilter = false }: BoardSaving = {}): Operation =>
  (dispatch, getState) => {
    const { filter } = draft;
    function putOnBoard() {
      ShareCodeValues.boardFilterName = filter.name ?? null;
      dispatch(updateSelectedFilterObjectByPopup({ ...filter }));
    }
    if (isQuick) {
      putOnBoard();
      dispatch(closeEditor());
      return;
    }
    if (!filter.name) {
      dispatch(toggleSnackbar({ message: 'Please give this filter a name before saving.' }));
      return;
    }
    if (filter.id && !getAdvanceFilterById(getState(), filter.id)) {
      const error = { message: ServiceMessages.errorItemIsGone };
      dispatch(setError({ error, type: MessageType.LOGICAL_ERROR }));
      return;
    }
    if (shouldApply) putOnBoard();
    if (filter.id) dispatch(updateAdvanceFilter(filter.id, getChanges(draft), isBoardFilter));
    else dispatch(createAdvanceFilter(filter, isBoardFilter));
    dispatch(closeEditor());
  };
