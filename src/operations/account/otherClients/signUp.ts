/*
 * Creates accounts at the accounts service, with email and password or anonymously, and then has
 * the new account's document loaded into the store. A failed sign-up becomes `SIGNUP_ERROR`, while
 * a failed anonymous one goes to the general error display.
 */
import { Logger } from '@/core/logging/logger';
import { getUser } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import { setError } from '@/core/store/errors';
import type { Operation } from '@/core/store/operation';
import { MessageType } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { enterAccount } from '@/operations/account/enter';
import { getMessage } from '@/operations/account/failures';
import type { Credentials } from '@/operations/account/signIn';

export const signUp =
  ({ email, password, fullName }: Credentials & { readonly fullName: string }): Operation =>
  (dispatch, _getState, { getFirebase }) => {
    // The full name is not sent with the credentials. It is laid over the user's document when
    // that arrives and travels in the payload of `SIGNUP_SUCCESS`.
    getFirebase()
      .auth()
      .createUserWithEmailAndPassword(email, password)
      .then(
        ({ user: { uid } }) =>
          dispatch(
            enterAccount(uid, (user) => ({
              type: ActionType.SIGNUP_SUCCESS,
              payload: { ...user, fullName },
            })),
          ),
        (error) => dispatch({ type: ActionType.SIGNUP_ERROR, err: error }),
      );
  };

/**
 * Uses the error action itself as the reset, with a null message in place of a text.
 */
export const cleanSignUpError = (): Operation => (dispatch) => {
  dispatch({ type: ActionType.SIGNUP_ERROR, err: { message: null } });
};

export const anonymousSignUp =
  (): Operation =>
  (dispatch, getState, { getFirebase }) => {
    const report = (message: string) =>
      dispatch(setError({ error: { message }, type: MessageType.FATAL_ERROR }));
    // A user already in the store is reported and logged, but the sign-in goes on. `enterAccount`
    // then clears the data of that user if the new id differs.
    if (getUser(getState())) {
      Logger.logError('anonymousSignUp', null, 'data_integrity_anonymous_signup');
      report(ServiceMessages.errorDataIntegrity);
    }
    getFirebase()
      .auth()
      .signInAnonymously()
      .then(
        ({ user }) => dispatch(enterAccount(user.uid)),
        (error) => {
          report(getMessage(error));
          Logger.logError('anonymousSignUp', null, 'anonymous_sign_in_failed', { error });
        },
      );
  };
