/*
 * Offers several ways to sign in at the accounts service, all run by one helper. Each names the
 * call that starts it and the action for a failure, and the helper passes a result on to the
 * operation that tells new accounts from existing ones.
 */
import { Logger } from '@/core/logging/logger';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { signInOrSignUpGoogleUser } from '@/operations/account/google';
import type { Accounts, SignInResult } from '@/platform/accounts/types';

const enterBy =
  (
    start: (accounts: Accounts) => Promise<SignInResult | undefined>,
    failure: { readonly type: ActionType; readonly service?: string; readonly name?: string },
  ): Operation =>
  (dispatch, _getState, { getFirebase }) => {
    // A call can succeed without a result, as the redirect does; then nothing is dispatched.
    start(getFirebase().auth()).then(
      (result) => result && dispatch(signInOrSignUpGoogleUser(result)),
      (error) => {
        const { type, service = '', name } = failure;
        // Only failures with a name are logged. `authWithGoogle` gives none, so its failure shows
        // up only as `SIGNUP_ERROR`.
        if (name) Logger.logError(service, null, name, { error });
        dispatch({ type, err: error });
      },
    );
  };

export const authWithGoogle = () =>
  enterBy((accounts) => accounts.signInWithGoogle(), { type: ActionType.SIGNUP_ERROR });

export const signInWithCredential = (idToken: string, accessToken: string) =>
  enterBy((accounts) => accounts.signInWithGoogleTokens(idToken, accessToken), {
    type: ActionType.LOGIN_ERROR,
    name: 'sign_in_with_credential_failed',
  });

/** Leaves the page. */
export const signInWithRedirect = () =>
  enterBy((accounts) => accounts.signInWithGoogleRedirect().then(() => undefined), {
    type: ActionType.LOGIN_ERROR,
    service: 'signInWithRedirect',
    name: 'sign_in_with_redirect_failed',
  });

/**
 * Takes the same path as the Google sign-ins. If the result has no provider profile, the name,
 * address and photo come from the user object.
 */
export const signInWithCustomToken = (token: string) =>
  enterBy((accounts) => accounts.signInWithCustomToken(token), {
    type: ActionType.LOGIN_ERROR,
    service: 'signInWithCustomToken',
    name: 'sign_in_with_custom_token_failed',
  });
