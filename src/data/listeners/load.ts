import { recordsOfDocuments } from '@/core/arrival/takeIn';
import { ONE_DAY, setStartOfTheWeek } from '@/core/dates';
import type { Task, User } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getRootAndInboxList } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import {
  loadBudgets,
  loadCompletedTasks,
  loadEvents,
  loadFilters,
  loadPlans,
  loadTags,
  loadTasks,
  loadTimeMaps,
} from './collections';
import { loadUser } from './user';

/** Tasks completed earlier are not in the store. */
const COMPLETED_WINDOW = 7 * ONE_DAY;

const loadCollections = (): Operation => (dispatch) => {
  for (const load of [loadTasks, loadPlans, loadTimeMaps, loadTags, loadBudgets, loadFilters]) {
    dispatch(load());
  }
  dispatch(loadDatedCollections());
};

/** Those of which only the documents around the present day are in the store. Each new day they load again. */
export const loadDatedCollections = (): Operation => (dispatch) => {
  dispatch(loadEvents());
  dispatch(loadCompletedTasks(Date.now() - COMPLETED_WINDOW));
};

/**
 * Brings the signed-in user's data into the store and keeps it up to date until `unloadAllData`. The root and
 * the inbox come first, because every view stands on them.
 */
export const loadAllData = (): Operation => (dispatch, getState) => {
  Logger.logInfo('loadAllData', null, 'load_all_data_call');
  const { uid } = getState().firebase.auth;
  if (!uid) return;
  let isFetching = false;
  let hasStarted = false;

  const start = () => {
    if (!hasStarted) dispatch(loadCollections());
    hasStarted = true;
  };
  const fetchThenStart = async (user: User) => {
    isFetching = true;
    const rootAndInboxList = await dispatch(fetchRootAndInbox(user));
    isFetching = false;
    // Another load, or the end of this one, has taken the listener's place meanwhile.
    if (ShareCodeValues.unsubscribe[collections.USERS] !== stop) return;
    if (rootAndInboxList.length > 0) {
      dispatch({ type: ActionType.UPDATE_ROOT_INBOX_LIST, payload: { rootAndInboxList } });
    }
    start();
  };
  dispatch(
    loadUser(uid, (user) => {
      setStartOfTheWeek(user.calendarSettings);
      dispatch({ type: ActionType.LOAD_USER_DATA_SUCCESS, payload: user });
      if (isFetching) return;
      if (getRootAndInboxList(getState()).length > 0) start();
      else
        fetchThenStart(user).catch((error) => Logger.logError('loadAllData', uid, 'load_failed', { error }));
    }),
  );
  const stop = ShareCodeValues.unsubscribe[collections.USERS];
};

/** Those of the two that could be read. */
const fetchRootAndInbox =
  ({ rootNode, inboxNode }: User): Operation<Promise<readonly Task[]>> =>
  async (_dispatch, _getState, { getFirestore }) => {
    const fetch = async (id: string | undefined, name: 'root' | 'inbox'): Promise<readonly Task[]> => {
      try {
        const { data } = id ? await getFirestore().readDocument(`${collections.TASKS}/${id}`) : {};
        if (id && data) return recordsOfDocuments(collections.TASKS, [{ id, data }]);
        Logger.logInfo('loadAllData', id, `${name}_node_does_not_exist_in_firestore`);
      } catch (error) {
        Logger.logError('loadAllData', id, `${name}_node_could_not_be_read`, { error });
      }
      return [];
    };
    return (await Promise.all([fetch(rootNode, 'root'), fetch(inboxNode, 'inbox')])).flat();
  };
