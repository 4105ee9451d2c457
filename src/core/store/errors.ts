import type { Store } from '@reduxjs/toolkit';
import { ActionType } from './actionTypes';
import type { ErrorRecord, RootState } from './state';

/** Hands a failure, warning or piece of information to the error display; null takes the last one back. */
export const setError = (payload: ErrorRecord | null) => ({ type: ActionType.SET_ERROR, payload });

/** Milliseconds in which the display has surely taken up a report. */
const TAKEN_UP = 200;

/** The display leaves some reports where they are, as it does offline. They must not hold up the next ones. */
export function keepErrorsMoving(store: Store<RootState>): void {
  let watched: ErrorRecord | null = null;
  store.subscribe(() => {
    const { error, waitingErrors } = store.getState().taskReducer;
    if (waitingErrors.length === 0 || error === watched) return;
    watched = error;
    setTimeout(() => {
      if (store.getState().taskReducer.error === error) store.dispatch(setError(null));
    }, TAKEN_UP);
  });
}
