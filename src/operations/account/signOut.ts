import { Logger } from '@/core/logging/logger';
import { getUser } from '@/core/selectors';
import {
  clearSharedValuesAfterSignOut,
  emptyOnBoardingTemp,
  ShareCodeValues,
} from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import { MessageType } from '@/core/vocabulary';
import { unloadAllData } from '@/data/listeners/registry';
import { followAccount, forgetOtherAccount } from './enter';
import { getMessage } from './failures';
import { forgetFailedRegistration } from './registration';

const signInEnded =
  'You have been signed out: in another window, or because your account was changed elsewhere. Please sign in again.';

/** The accounts service is ending the sign-in on behalf of `signOut`, which tidies up by itself. */
let isSigningOut = false;

/**
 * Resolves once nothing of the account is left in the store or on the device. When the accounts service
 * refuses, the user reads why, the data comes back, and the promise rejects.
 */
export const signOut =
  (): Operation<Promise<void>> =>
  async (dispatch, getState, { getFirebase }) => {
    const { uid } = getState().firebase.auth;
    ShareCodeValues.onBoardingTemp = emptyOnBoardingTemp;
    dispatch(unloadAllData());
    isSigningOut = true;
    try {
      await getFirebase().auth().signOut();
    } catch (error) {
      dispatch(followAccount());
      dispatch(setError({ error: { message: getMessage(error) }, type: MessageType.FATAL_ERROR }));
      throw error;
    } finally {
      isSigningOut = false;
    }
    if (uid) forgetFailedRegistration(uid);
    await ShareCodeValues.persistor
      ?.purge()
      // The reset below then replaces what could not be removed.
      .catch((error: unknown) => Logger.logError('signOut', null, 'purge_failed', { error }));
    clearSharedValuesAfterSignOut();
    dispatch({ type: ActionType.SIGNOUT_SUCCESS });
  };

/** What has not reached the cloud is sent when its owner signs in on this device again, and only then. */
export const hasUnsentWork =
  (): Operation<Promise<boolean>> =>
  (_dispatch, _getState, { getFirestore }) =>
    getFirestore().hasUnsentWrites();

/** Tidies up whenever a sign-in has ended elsewhere. To be called once, when the stored fields are back. */
export const watchAccount =
  (): Operation =>
  (dispatch, getState, { getFirebase }) => {
    let former: string | undefined;
    getFirebase()
      .auth()
      .onAuthStateChanged((user) => {
        const isEnded = !user && !isSigningOut && Boolean(getUser(getState()) ?? former);
        if (!isSigningOut) dispatch(forgetOtherAccount(user?.uid, former));
        if (isEnded) dispatch(setError({ error: { message: signInEnded } }));
        former = user?.uid;
      });
  };
