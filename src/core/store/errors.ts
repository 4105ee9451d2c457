import { ActionType } from './actionTypes';
import type { ErrorRecord } from './state';

/** Hands a failure, warning or piece of information to the error display; null takes the last one back. */
export const setError = (payload: ErrorRecord | null) => ({ type: ActionType.SET_ERROR, payload });
