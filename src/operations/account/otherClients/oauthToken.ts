import { ApiService } from '@/core/rest/apiService';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { isObject, isObjectEmpty } from '@/core/utils';
import { fatal } from '@/operations/account/failures';

const MAX_TRIES = 60;

const PAUSE = 5000;

/** One poll at a time in the whole app. */
const poll = { isRunning: false, triesLeft: MAX_TRIES, timeoutText: '' };

const hasData = (data: unknown) => (isObject(data) ? !isObjectEmpty(data) : Boolean(data));

/**
 * Asks for the token of a sign-in that goes on in another window until it is there. No value while another
 * poll runs.
 */
export const oauthAuthToken =
  (state: string): Operation<Promise<unknown> | undefined> =>
  (dispatch) => {
    if (poll.isRunning) return undefined;
    Object.assign(poll, {
      isRunning: true,
      triesLeft: MAX_TRIES,
      timeoutText: 'Authentication timed-out!',
    });
    const token = waitForToken(state).finally(() => {
      poll.isRunning = false;
    });
    token.then(
      (data) => dispatch({ type: ActionType.OAUTH_AUTH_TOKEN_SUCCESS, payload: data }),
      (error) => dispatch(fatal(ActionType.OAUTH_AUTH_TOKEN_ERROR, error)),
    );
    return token;
  };

/** The running poll ends at its next turn. */
export function stopGetOAuthTokenRetries(): void {
  Object.assign(poll, { triesLeft: 0, timeoutText: '' });
}

/** Asks again without waiting for the answers before. */
function waitForToken(state: string): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const turn = () => {
      if (poll.triesLeft <= 0) return end(() => reject(new Error(poll.timeoutText)));
      poll.triesLeft -= 1;
      ApiService.oauthAuthToken(state).then(
        ({ data }) => hasData(data) && end(() => resolve(data)),
        (error) => end(() => reject(error)),
      );
    };
    const timer = setInterval(turn, PAUSE);
    const end = (settle: () => void) => {
      clearInterval(timer);
      settle();
    };
  });
}
