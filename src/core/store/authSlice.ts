/*
 * Keeps the user, the sign-in errors and messages, and the breadcrumb stack. The kinds that
 * deliver a user go through takeUser, which clears the error; the failures put their text in
 * authError and leave the user alone. LOAD_USER_DATA_SUCCESS also writes the shared user, which
 * LOGIN_SUCCESS and SIGNUP_SUCCESS do not.
 */
import type { User } from '@/core/documents';
import { AlertMessages } from '@/core/rest/messages';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { forAll, reducerOf, settersOf } from './cases';
import type { AuthState } from './state';

const initialState: AuthState = { authError: null, authMessage: null, user: null, breadCrumbsStack: [] };

const { takePresent } = settersOf<AuthState>();

/**
 * Leaves authMessage as it is; CLEAR_AUTHENTICATION_ERROR is what empties both texts.
 */
const takeUser = (state: AuthState, user: User): AuthState => ({ ...state, user, authError: null });

export const authReducer = reducerOf<AuthState>(initialState, {
  LOGIN_SUCCESS: (state, { payload }) => takeUser(state, payload),
  SIGNUP_SUCCESS: (state, { payload }) => takeUser(state, payload),
  LOAD_USER_DATA_SUCCESS: (state, { payload }) => {
    // Dates, logging and the services read the user where no state is at hand.
    ShareCodeValues.user = payload;
    return takeUser(state, payload);
  },
  ...forAll(['LISTENER_RESPONSE', 'SET_FILTER'], takePresent('breadCrumbsStack')),
  UPDATE_BREADCRUMBS_STACK: (state, { payload }) => ({
    ...state,
    breadCrumbsStack: payload.updatedBreadcrumbsStack,
  }),
  // The default stands in for an undefined reason, not for an empty one.
  LOGIN_ERROR: (state, { reason = 'Login failed' }) => ({ ...state, authError: reason }),
  SIGNUP_ERROR: (state, { err }) => ({ ...state, authError: err?.message }),
  CLEAR_AUTHENTICATION_ERROR: (state) => ({ ...state, authError: null, authMessage: null }),
  UPDATE_USER_SUCCESS: (state) => ({ ...state, authError: null }),
  UPDATE_USER_ERROR: (state) => ({ ...state, authError: 'update user failed' }),
  SEND_FORGOT_PASSWORD_EMAIL_SUCCESS: (state) => ({
    ...state,
    authError: null,
    authMessage: AlertMessages.REST_PASSWORD_SUCCESS,
  }),
  SEND_FORGOT_PASSWORD_EMAIL_ERROR: (state, { err }) => ({
    ...state,
    authError: err?.message,
    authMessage: null,
  }),
  OAUTH_AUTH_TOKEN_ERROR: (state, { payload }) => {
    // The message need not be a string. Anything else becomes null, which also removes an earlier
    // error.
    const message = payload.error?.message;
    return { ...state, authError: typeof message === 'string' ? message : null };
  },
});
