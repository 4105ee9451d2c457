import { Logger } from '@/core/logging/logger';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListenerResponseAction } from '@/core/store/actions';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';

/** Stops the listener that runs for a store key, if there is one. */
export function unsubscribeListener(key: string): void {
  const stop = ShareCodeValues.unsubscribe[key];
  if (!stop) return;
  stop();
  ShareCodeValues.unsubscribe[key] = null;
}

export const unsubscribeTimeMaps = () => unsubscribeListener('unsubscribeTimeMaps');

/** Also empties the store key, and marks it as loaded. */
export const clearListenerFromRedux =
  (key: string): Operation =>
  (dispatch) => {
    unsubscribeListener(key);
    dispatch({
      type: ActionType.LISTENER_RESPONSE,
      payload: {},
      meta: { collection: key, storeAs: key },
      merge: { docs: true, collections: true },
    } satisfies ListenerResponseAction);
  };

export const unloadAllData = (): Operation => (dispatch) => {
  Logger.logInfo('unloadAllData', null, 'un_load_all_data_call');
  for (const key of Object.keys(ShareCodeValues.unsubscribe)) dispatch(clearListenerFromRedux(key));
};
