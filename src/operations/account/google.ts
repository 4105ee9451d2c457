/*
 * Signs in with Google and brings the account into the store. The result of a sign-in is first
 * reduced to a flat profile, whose `isNewUser` decides the path. An existing account is simply
 * entered. A new one is registered when the sign-in was started here, or entered with the profile
 * laid over its document when the result came from elsewhere.
 */
import { getIdToken } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { SignInResult } from '@/platform/accounts/types';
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
  // The provider's claims are used as a whole or not at all: if they lack a picture, `photo` stays
  // undefined even when the user has a `photoURL`.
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
    // The name uses `||` because the joined name can be an empty string, which must not replace
    // the one in the document. The other two are undefined when missing, so `??` is enough.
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
    // A rejection is not caught here: it reaches the caller, and nothing has been dispatched by
    // then.
    const result = await getFirebase().auth().signInWithGoogle();
    const profile = getSignInProfile(result);
    if (profile.isNewUser) {
      dispatch(initializeUser(getIdToken, null, 'mobile'));
      dispatch(registerEmailAndSendEmail(profile.emailAddress));
    } else {
      dispatch(signInOrSignUpGoogleUser(result));
    }
    // The dispatched work is not awaited, so the profile can be returned before the user's
    // document is in the store.
    return profile;
  };
