import type { UnknownAction } from '@reduxjs/toolkit';
import { reducerOf } from './cases';
import type { FirebaseState, FirestoreState } from './state';

/** Every result is complete, so it replaces the former one under its key. */
export const firestoreReducer = reducerOf<FirestoreState>(
  { data: {}, ordered: {} },
  {
    LISTENER_RESPONSE: (state, { payload, meta }) =>
      meta?.storeAs
        ? {
            data: { ...state.data, [meta.storeAs]: payload.data },
            ordered: { ...state.ordered, [meta.storeAs]: payload.ordered },
            unconfirmed: { ...state.unconfirmed, [meta.storeAs]: meta.isUnconfirmed },
          }
        : state,
  },
);

const ACCOUNT_CHANGED = 'ACCOUNT_CHANGED';

/** Sent by the store itself whenever the accounts service reports who is signed in. */
export const accountChanged = (uid: string | undefined) => ({ type: ACCOUNT_CHANGED, uid }) as const;

const nobody: FirebaseState = { auth: {} };

export function firebaseReducer(state: FirebaseState = nobody, action: UnknownAction): FirebaseState {
  if (!isAccountChanged(action) || action.uid === state.auth.uid) return state;
  return action.uid ? { auth: { uid: action.uid } } : nobody;
}

const isAccountChanged = (action: UnknownAction): action is ReturnType<typeof accountChanged> =>
  action.type === ACCOUNT_CHANGED;
