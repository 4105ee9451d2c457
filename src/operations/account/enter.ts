import type { User } from '@/core/documents';
import { getUser } from '@/core/selectors';
import { clearSharedValuesAfterSignOut, ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { accountChanged } from '@/core/store/serviceSlices';
import { loadAllData } from '@/data/listeners/load';
import { unloadAllData } from '@/data/listeners/registry';
import { loadUser } from '@/data/listeners/user';

type Entry = { readonly type: string; readonly payload: User };

const login = (payload: User): Entry => ({ type: ActionType.LOGIN_SUCCESS, payload });

/** Brings the document of the person who has just signed in into the store. */
export const enterAccount =
  (uid: string, getAction: (user: User) => Entry = login, onMissing?: (reason?: string) => void): Operation =>
  (dispatch, getState) => {
    dispatch(forgetOtherAccount(uid));
    // The screen can have been faster than the sign-in. The new listener ends the load that it has begun.
    const isKnown = getUser(getState())?.id === uid;
    const onUser = (user: User) => {
      dispatch(getAction(user));
      if (isKnown) dispatch(followAccount());
    };
    dispatch(loadUser(uid, onUser, onMissing));
  };

/**
 * A sign-in can end without a sign-out here: it expires, or another tab signs out. The data that then still
 * lies in the store must neither be stored again nor mix with that of whoever signs in next. `former` was
 * signed in until now; the document may not have arrived yet.
 */
export const forgetOtherAccount =
  (uid: string | undefined, former?: string): Operation =>
  (dispatch, getState) => {
    const present = getUser(getState())?.id ?? former;
    if (!present || present === uid) return;
    dispatch(unloadAllData());
    clearSharedValuesAfterSignOut();
    dispatch({ type: ActionType.SIGNOUT_SUCCESS });
    dispatch(accountChanged(uid));
  };

/**
 * Starts the first load once the store holds the document of the person who is signed in. To be called
 * whenever one of the two changes.
 */
export const followAccount = (): Operation => (dispatch, getState) => {
  const { uid } = getState().firebase.auth;
  const user = getUser(getState());
  if (!uid) return;
  if (user?.id === uid) dispatch(loadAllData());
  // The sign-in was restored and the document was not. Otherwise the sign-in itself is fetching it.
  else if (user || !ShareCodeValues.unsubscribe.users) dispatch(enterAccount(uid));
};
