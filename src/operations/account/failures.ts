import { AlertMessages } from '@/core/rest/messages';
import type { ActionType } from '@/core/store/actionTypes';
import { isObject } from '@/core/utils';
import { MessageType } from '@/core/vocabulary';

/** An action that carries a failure to the error display. */
export const fatal = (type: ActionType, error: unknown) => ({
  type,
  payload: { error, type: MessageType.FATAL_ERROR },
});

/** What the user reads of a failure. */
export function getMessage(failure: unknown): string {
  const message = isObject(failure) && 'message' in failure ? failure.message : undefined;
  return typeof message === 'string' && message ? message : AlertMessages.sdkRescheduleAnyOtherError;
}
