import { setStartOfTheWeek } from '@/core/dates';
import { Logger } from '@/core/logging/logger';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { loadUser } from './user';

/** The listeners on the user's collections, started in this order on the user's first document. */
const collectionLoaders: readonly (() => Operation)[] = [];

/** Brings the signed-in user's data into the store and keeps it up to date until `unloadAllData`. */
export const loadAllData = (): Operation => (dispatch, getState) => {
  Logger.logInfo('loadAllData', null, 'load_all_data_call');
  const { uid } = getState().firebase.auth;
  if (!uid) return;
  let isFirst = true;
  dispatch(
    loadUser(uid, (user) => {
      setStartOfTheWeek(user.calendarSettings);
      dispatch({ type: ActionType.LOAD_USER_DATA_SUCCESS, payload: user });
      if (!isFirst) return;
      isFirst = false;
      for (const load of collectionLoaders) dispatch(load());
    }),
  );
};
