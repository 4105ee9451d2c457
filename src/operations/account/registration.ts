import { Logger } from '@/core/logging/logger';
import { ApiService } from '@/core/rest/apiService';
import { getUserId } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { FirebaseApp } from '@/platform/types';
import { fatal, getMessage } from './failures';

/** Has the server set up a new account. The last arguments tell where its user came from. */
export const initializeUser =
  (
    getToken: (app: FirebaseApp) => Promise<string> | undefined,
    ...origins: (string | null | undefined)[]
  ): Operation =>
  (dispatch, _getState, { getFirebase }) => {
    ApiService.initializeUser(() => getToken(getFirebase()), ...origins).then(
      ({ data }) => dispatch({ type: ActionType.UPDATE_USER_SUCCESS, payload: data }),
      (error) => {
        Logger.logError('initializeUser', null, 'update_utm_failed', error);
        dispatch(fatal(ActionType.UPDATE_USER_ERROR, error));
      },
    );
  };

export type Registration =
  | { readonly isSent: true }
  /** The message is for the user. */
  | { readonly isSent: false; readonly message: string };

/** By user id. */
const registrations = new Map<string, Promise<Registration>>();
let lastRegistration: Promise<Registration> | undefined;

/**
 * Has the server send the e-mail that leads to the web app, where accounts are set up. Several screens ask
 * for it on behalf of a signed-in user; they all get the outcome of the one request.
 */
export const registerEmailAndSendEmail =
  (email: string | null | undefined, registerEmail?: boolean): Operation<Promise<Registration>> =>
  (_dispatch, _getState, { getFirebase }) => {
    const uid = getUserId(getFirebase());
    const registration = (uid && registrations.get(uid)) || register(email, registerEmail);
    if (uid) registrations.set(uid, registration);
    lastRegistration = registration;
    return registration;
  };

const register = (email: string | null | undefined, registerEmail?: boolean): Promise<Registration> =>
  ApiService.registerEmailAndSendInfoEmail(email, registerEmail).then(
    () => ({ isSent: true }),
    (error) => ({ isSent: false, message: getMessage(error) }),
  );

/** What became of the e-mail that was asked for last. */
export const getLastRegistration = (): Promise<Registration> | undefined => lastRegistration;

/** Lets the user's next sign-in try again. */
export function forgetFailedRegistration(uid: string): void {
  void registrations.get(uid)?.then(({ isSent }) => {
    if (!isSent) registrations.delete(uid);
  });
}
