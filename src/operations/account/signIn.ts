import { Logger } from '@/core/logging/logger';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { isObject } from '@/core/utils';
import type { SignInResult } from '@/platform/accounts/types';
import { enterAccount } from './enter';
import { getMessage } from './failures';

export interface Credentials {
  readonly email: string;
  readonly password: string;
}

const mismatches: readonly unknown[] = [
  'auth/wrong-password',
  'auth/user-not-found',
  'auth/invalid-credential',
];

/** Which of address and password is wrong is nobody's business. Any other failure says what it is. */
const getReason = (error: unknown): string | undefined =>
  isObject(error) && 'code' in error && mismatches.includes(error.code) ? undefined : getMessage(error);

/** The password was right, and the user's document does not come. */
export const accountNotLoaded = (
  reason = 'Your account could not be loaded. Check your connection and try again.',
) => ({ type: ActionType.LOGIN_ERROR, reason });

/** Settles with the sign-in itself. The user's document, or the failure to get it, reaches the store later. */
export const signIn =
  ({ email, password }: Credentials): Operation<Promise<SignInResult>> =>
  (dispatch, _getState, { getFirebase }) => {
    const request = getFirebase().auth().signInWithEmailAndPassword(email, password);
    // Attached first, so that a caller who learns of a failure finds it in the store.
    request.then(
      ({ user }) =>
        dispatch(enterAccount(user.uid, undefined, (reason) => dispatch(accountNotLoaded(reason)))),
      (error) => {
        dispatch({ type: ActionType.LOGIN_ERROR, err: error, reason: getReason(error) });
        Logger.logError('signIn', null, 'sign_in_failed', { error });
      },
    );
    return request;
  };

/** The ways in which an address can sign in; "password" for one that has a password. */
export const getAuthProviders =
  (email: string): Operation<Promise<string[]>> =>
  (_dispatch, _getState, { getFirebase }) =>
    getFirebase().auth().fetchSignInMethodsForEmail(email);
