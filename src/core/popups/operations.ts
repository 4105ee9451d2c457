import { getPopUpArgs, isShownOrAnchored } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { PopUpArgs, PopUpEntry } from '@/core/store/state';
import type { PopUpKey } from '@/core/vocabulary';

/**
 * Opens, changes or closes a popup: merges the given arguments into its entry. An argument that is present
 * without a value clears the entry's; one that is absent leaves it as it was.
 */
export const togglePopUp =
  (key: PopUpKey, value: PopUpEntry): Operation =>
  (dispatch, getState) => {
    const popUps = getPopUpArgs(getState());
    const payload: PopUpArgs = { ...popUps, [key]: { ...popUps[key], ...value } };
    dispatch({ type: ActionType.TOGGLE_POP_UP, payload });
  };

export const closeAllPopups = (): Operation => (dispatch) => {
  dispatch({ type: ActionType.CLOSE_ALL_POPUPS });
};

/** Stricter than the general rule: a task id left in the entry doesn't count. */
export const isPopupAlreadyOpen =
  (key: PopUpKey): Operation<boolean> =>
  (_dispatch, getState) =>
    isShownOrAnchored(getPopUpArgs(getState())[key]);
