/*
 * Runs changes of the account at the accounts service and turns their outcome into store actions.
 * Address, password and deletion share one helper, which takes the call, the operation that
 * follows success, and the action type and log names for a failure. The two resets handle their
 * own promises. No promise is returned, so callers learn the outcome from the store alone.
 */
import { Logger } from '@/core/logging/logger';
import { ApiService } from '@/core/rest/apiService';
import { getIdToken } from '@/core/selectors';
import { webUrl } from '@/core/shared/configuration';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { fatal } from '@/operations/account/failures';
import { updateUser } from '@/operations/account/userDocument';
import type { Accounts } from '@/platform/accounts/types';

/** A change of the account at the accounts service. The display reads the whole failure, not just its text. */
const changeAccount =
  (
    change: (accounts: Accounts) => Promise<void>,
    succeed: Operation,
    failure: { readonly type: ActionType; readonly service: string; readonly name: string },
  ): Operation =>
  (dispatch, _getState, { getFirebase }) => {
    // The failure handler is the second argument of `then`, so it covers the service call only. An
    // error thrown while dispatching `succeed` is not reported as a failed change.
    change(getFirebase().auth()).then(
      () => dispatch(succeed),
      (error) => {
        Logger.logError(failure.service, null, failure.name, { error });
        dispatch(fatal(failure.type, { message: error }));
      },
    );
  };

/**
 * Wraps a bare action as an operation, so that a change with nothing further to store fits the
 * `succeed` parameter.
 */
const tell =
  (type: ActionType): Operation =>
  (dispatch) => {
    dispatch({ type, payload: {} });
  };

/** The accounts service has the address to sign in with, the user's document the one to write to. */
export const updateEmail = (email: string) =>
  changeAccount((accounts) => accounts.updateEmail(email), updateUser({ email }), {
    type: ActionType.UPDATE_USER_ERROR,
    service: 'updateEmail',
    name: 'update_email_failed',
  });

/**
 * The password goes to the accounts service only; the success action carries an empty payload, so
 * it never enters the store from here.
 */
export const updatePassword = (password: string) =>
  changeAccount((accounts) => accounts.updatePassword(password), tell(ActionType.UPDATE_USER_SUCCESS), {
    type: ActionType.UPDATE_USER_ERROR,
    service: 'updatePassword',
    name: 'update_password_failed',
  });

/**
 * The success action is dispatched only after the service has confirmed the deletion. On a
 * rejection the store gets `DELETE_USER_ERROR` instead.
 */
export const deleteAccount = () =>
  changeAccount((accounts) => accounts.deleteAccount(), tell(ActionType.DELETE_USER_SUCCESS), {
    type: ActionType.DELETE_USER_ERROR,
    service: 'deleteAccount',
    name: 'delete_account_failed',
  });

export const sendPasswordResetEmail =
  (email: string): Operation =>
  (dispatch, _getState, { getFirebase }) => {
    // A failure is put into the action under `err` and, unlike in the operations above, not
    // logged.
    getFirebase()
      .auth()
      .sendPasswordResetEmail(email, webUrl)
      .then(
        () => dispatch({ type: ActionType.SEND_FORGOT_PASSWORD_EMAIL_SUCCESS }),
        (error) => dispatch({ type: ActionType.SEND_FORGOT_PASSWORD_EMAIL_ERROR, err: error }),
      );
  };

export const resetInternalEmail =
  (): Operation =>
  (dispatch, _getState, { getFirebase }) => {
    // The token is passed as a function, so obtaining it is left to the API service.
    ApiService.resetInternalEmail(() => getIdToken(getFirebase())).then(
      ({ data }) => dispatch({ type: ActionType.RESET_EMAIL_SUCCESS, payload: data }),
      (error) => {
        Logger.logError('resetInternalEmail', null, 'reset_internal_email_failed', error);
        dispatch(fatal(ActionType.RESET_EMAIL_ERROR, error));
      },
    );
  };
