import { getPopUpArgs, getPopUpIsOpen } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { PopUpArguments, PopUpEntry, PopUpKey } from './arguments';
import { popUpDefaults } from './table';

export const replaceEntry =
  (key: PopUpKey, entry: PopUpEntry): Operation =>
  (dispatch, getState) =>
    dispatch({ type: ActionType.TOGGLE_POP_UP, payload: { ...getPopUpArgs(getState()), [key]: entry } });

/** May be left out where the popup needs none. */
type Given<Key extends PopUpKey> =
  Record<never, never> extends PopUpArguments[Key]
    ? [values?: PopUpArguments[Key]]
    : [values: PopUpArguments[Key]];

/** Opens a popup with these arguments. Nothing is left over from its last opening. */
export const openPopUp = <Key extends PopUpKey>(key: Key, ...[values]: Given<Key>): Operation =>
  replaceEntry(key, { ...popUpDefaults[key], ...values, isOpen: true });

/** Changes arguments of an open popup. A closed one stays as it is. */
export const changePopUp =
  <Key extends PopUpKey>(key: Key, values: Partial<PopUpArguments[Key]>): Operation =>
  (dispatch, getState) => {
    const state = getState();
    if (getPopUpIsOpen(state, key)) dispatch(replaceEntry(key, { ...getPopUpArgs(state)[key], ...values }));
  };

export const closePopUp = (key: PopUpKey): Operation =>
  replaceEntry(key, { ...popUpDefaults[key], isOpen: false });

export const closeAllPopups = (): Operation => (dispatch) => {
  dispatch({ type: ActionType.CLOSE_ALL_POPUPS });
};

export const isPopupAlreadyOpen =
  (key: PopUpKey): Operation<boolean> =>
  (_dispatch, getState) =>
    getPopUpIsOpen(getState(), key);
