/*
 * Links an anonymous account to an email address or a Google account and then records the owner.
 * After the link, the owner's data is written to the user's document, and once that is stored the
 * server is asked to initialize the user. A welcome mail is requested alongside. A failed link
 * ends in `SIGNUP_ERROR`, a failure in the write or the initialization in `UPDATE_USER_ERROR`.
 */
import type { User } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { ApiService } from '@/core/rest/apiService';
import { getIdToken, getUser } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { persistFireStoreData } from '@/data/persistence/persist';
import { createUpdateObject } from '@/model/changes/changes';
import { fatal } from '@/operations/account/failures';
import { getSignInProfile } from '@/operations/account/google';
import type { Accounts, SignInResult } from '@/platform/accounts/types';

/** Gives the account of somebody who tried the app without one an owner, under the same data. */
const linkAnonymousAccount =
  (
    link: (accounts: Accounts) => Promise<SignInResult>,
    getOwner: (result: SignInResult) => Partial<User>,
    failure: { readonly service: string; readonly name: string },
  ): Operation =>
  (dispatch, _getState, { getFirebase }) => {
    // The owner is worked out only after the link has succeeded, because the Google variant reads
    // it from the result. The email variant ignores the result and uses the address that was
    // entered.
    link(getFirebase().auth()).then(
      (result) => dispatch(registerOwner(result.user.uid, getOwner(result))),
      (error) => {
        Logger.logError(failure.service, null, failure.name, { error });
        dispatch({ type: ActionType.SIGNUP_ERROR, err: error });
      },
    );
  };

/**
 * The password is used for the link alone; only the address goes on to the user's document.
 */
export const linkAnonymousSignupToEmailPassword = (email: string, password: string) =>
  linkAnonymousAccount(
    (accounts) => accounts.linkWithEmailAndPassword(email, password),
    () => ({ email }),
    { service: 'linkAnonymousSignupToEmailPassword', name: 'link_anonymous_to_email_password_failed' },
  );

export const linkAnonymousSignupToGoogleAccount = () =>
  linkAnonymousAccount(
    (accounts) => accounts.linkWithGoogle(),
    (result) => {
      const { emailAddress, photo, fullName } = getSignInProfile(result);
      return { email: emailAddress, photo, firstName: fullName };
    },
    { service: 'linkAnonymousSignupToGoogleAccount', name: 'link_anonymous_to_google_account_failed' },
  );

const registerOwner =
  (uid: string, owner: Partial<User>): Operation =>
  (dispatch, getState, { getFirebase, getFirestore }) => {
    const getToken = () => getIdToken(getFirebase());
    // Called with the log names, it returns the rejection handler, so each step below is logged
    // under its own name. A bare string is wrapped to give the error display a `message` to read.
    const fail = (service: string, name: string) => (error: unknown) => {
      Logger.logError(service, null, name, { error });
      dispatch(fatal(ActionType.UPDATE_USER_ERROR, typeof error === 'string' ? { message: error } : error));
    };
    // If the store has no user yet, an object with just the id serves as the base of the update.
    const user = getUser(getState()) ?? { id: uid };
    const users = { [uid]: createUpdateObject<User>(user, owner, 'UPDATE') };
    persistFireStoreData(getState, getFirestore(), { users }).then(
      () => {
        // The server reads the address from the document.
        ApiService.initializeUserAfterLinkedToEmail(getToken).then(
          ({ data }) => dispatch({ type: ActionType.UPDATE_USER_SUCCESS, payload: data }),
          fail('initializeUserAfterLinkedToEmail', 'init_user_after_link_failed'),
        );
      },
      fail('update_user', 'update_user_failed'),
    );

    // Runs as soon as the write has been started, so the mail doesn't depend on its outcome. A
    // Google account that reveals no address gets no mail.
    if (!owner.email) return;
    // A greeting: nobody misses it, and the client has logged why it failed.
    ApiService.sendWelcomeEmailAfterSignupWithLink(getToken, owner.email).catch(() => {});
  };
