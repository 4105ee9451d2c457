import { Logger } from '@/core/logging/logger';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { SignInResult } from '@/platform/accounts/types';
import { enterAccount } from './enter';

export interface Credentials {
  readonly email: string;
  readonly password: string;
}

/** Settles with the sign-in itself. The user's document reaches the store later. */
export const signIn =
  ({ email, password }: Credentials): Operation<Promise<SignInResult>> =>
  (dispatch, _getState, { getFirebase }) => {
    const request = getFirebase().auth().signInWithEmailAndPassword(email, password);
    // Attached first, so that a caller who learns of a failure finds it in the store.
    request.then(
      ({ user }) => dispatch(enterAccount(user.uid)),
      (error) => {
        dispatch({ type: ActionType.LOGIN_ERROR, err: error });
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
