import { Logger } from '@/core/logging/logger';
import { getIdToken } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { Accounts, SignInResult } from '@/platform/accounts/types';
import { enterAccount } from './enter';
import { initializeUser, registerEmailAndSendEmail } from './registration';

export interface SignInProfile {
  readonly isNewUser: boolean;
  readonly fullName: string | undefined;
  readonly emailAddress: string | undefined;
  readonly photo: string | undefined;
  readonly uid: string;
}

export function getSignInProfile({ user, additionalUserInfo }: SignInResult): SignInProfile {
  const claims = additionalUserInfo?.profile;
  const { displayName, email, photoURL } = user;
  return {
    isNewUser: additionalUserInfo?.isNewUser ?? false,
    uid: user.uid,
    ...(claims
      ? {
          fullName: [claims.given_name, claims.family_name].filter(Boolean).join(' '),
          emailAddress: claims.email,
          photo: claims.picture,
        }
      : {
          fullName: displayName ?? undefined,
          emailAddress: email ?? undefined,
          photo: photoURL ?? undefined,
        }),
  };
}

/** Enters an account with what the sign-in itself tells about its owner. */
export const signInOrSignUpGoogleUser =
  (result: SignInResult): Operation =>
  (dispatch) => {
    const { isNewUser, uid, fullName, emailAddress, photo } = getSignInProfile(result);
    if (!isNewUser) return dispatch(enterAccount(uid));
    dispatch(
      enterAccount(uid, (user) => ({
        type: ActionType.SIGNUP_SUCCESS,
        payload: {
          ...user,
          fullName: fullName || user.fullName,
          email: emailAddress ?? user.email,
          photo: photo ?? user.photo,
        },
      })),
    );
  };

/** Signs in with the Google account that the user chooses. A new account is set up and registered. */
export const signInWithGoogle =
  (): Operation<Promise<SignInProfile>> =>
  async (dispatch, _getState, { getFirebase }) => {
    const result = await getFirebase().auth().signInWithGoogle();
    const profile = getSignInProfile(result);
    if (profile.isNewUser) {
      dispatch(initializeUser(getIdToken, null, 'mobile'));
      dispatch(registerEmailAndSendEmail(profile.emailAddress));
    } else {
      dispatch(signInOrSignUpGoogleUser(result));
    }
    return profile;
  };

const enterBy =
  (
    start: (accounts: Accounts) => Promise<SignInResult | undefined>,
    failure: { readonly type: ActionType; readonly service?: string; readonly name?: string },
  ): Operation =>
  (dispatch, _getState, { getFirebase }) => {
    start(getFirebase().auth()).then(
      (result) => result && dispatch(signInOrSignUpGoogleUser(result)),
      (error) => {
        const { type, service = '', name } = failure;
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

export const signInWithCustomToken = (token: string) =>
  enterBy((accounts) => accounts.signInWithCustomToken(token), {
    type: ActionType.LOGIN_ERROR,
    service: 'signInWithCustomToken',
    name: 'sign_in_with_custom_token_failed',
  });
