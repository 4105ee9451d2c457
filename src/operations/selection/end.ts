import { getIsMultiSelectionMode } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { updateSelectedData } from '@/core/uiState/actions';
import { setMultiSelectionMode } from '@/core/uiState/mobile';

/** Answers whether rows were being selected. */
export const endSelection = (): Operation<boolean> => (dispatch, getState) => {
  if (!getIsMultiSelectionMode(getState())) return false;
  dispatch(setMultiSelectionMode(false));
  dispatch(updateSelectedData([]));
  return true;
};
