import { recordsOfDocuments } from '@/core/arrival/takeIn';
import {
  getCalendarListTimFrame,
  getPreviousFourteenDays,
  getStartOfDay,
  ONE_DAY,
  setStartOfTheWeek,
} from '@/core/dates';
import type { CalendarEvent, Task, User } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getRootAndInboxList } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { type AskedSince, ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { finishRestoring } from '@/data/persistence/unfinished';
import { getEndEpoch } from '@/model/events/readings';
import { getAllEvents } from '@/queries/events';
import { find } from '@/queries/tasks';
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

const loadCollections = (): Operation => (dispatch) => {
  dispatch(
    loadTasks(() => () => {
      dispatch(loadTasksOfCalendar());
      void dispatch(finishRestoring());
    }),
  );
  for (const load of [loadPlans, loadTimeMaps, loadTags, loadBudgets, loadFilters]) dispatch(load());
  dispatch(loadDatedCollections());
};

/**
 * Those of which the past is only in the store as far back as the screens show it, or as something has asked for it.
 * Each new day they load again.
 */
export const loadDatedCollections = (): Operation => (dispatch) => {
  dispatch(loadEvents(getStartOfEvents(), loadTasksOfCalendar));
  dispatch(loadCompletedTasks(getStartOfCompletedTasks(), loadTasksOfCalendar));
};

const getStartOfCompletedTasks = (): number =>
  Math.min(getCalendarListTimFrame().startEpoch, ShareCodeValues.askedSince.completedTasks);

const getStartOfEvents = (): number =>
  Math.min(getStartOfDay(getPreviousFourteenDays()).valueOf(), ShareCodeValues.askedSince.events);

/** Brings earlier ones into the store as well, from the given times on. They stay until the next sign-in. */
export const loadSince =
  ({ completedTasks = Infinity, events = Infinity }: Partial<AskedSince>): Operation =>
  (dispatch) => {
    const { askedSince } = ShareCodeValues;
    const former = [getStartOfCompletedTasks(), getStartOfEvents()] as const;
    ShareCodeValues.askedSince = {
      completedTasks: Math.min(askedSince.completedTasks, completedTasks),
      // The end of an all-day event is its day, which doesn't lie after that day's start.
      events: Math.min(askedSince.events, events - ONE_DAY),
    };
    const [since, start] = [getStartOfCompletedTasks(), getStartOfEvents()];
    if (since < former[0]) dispatch(loadCompletedTasks(since, loadTasksOfCalendar));
    if (start < former[1]) dispatch(loadEvents(start, loadTasksOfCalendar));
  };

/** What was ticked off long before its day still stands in the calendar, so that its task has to be here. */
const loadTasksOfCalendar = (): Operation => (dispatch, getState) => {
  const state = getState();
  const { tasks, completedTasks, events } = state.firestore.ordered;
  if (!tasks || !completedTasks || !events) return;
  const { startEpoch } = getCalendarListTimFrame();
  const isWithoutTask = (event: CalendarEvent) =>
    event.completed && event.taskId && getEndEpoch(event) >= startEpoch && !find(event.taskId, state);
  const times = getAllEvents(state)
    .filter(isWithoutTask)
    .flatMap(({ completedAt }) => completedAt || []);
  if (times.length > 0) {
    dispatch(loadSince({ completedTasks: getStartOfDay(Math.min(...times)).valueOf() }));
  }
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

/** No value for one that doesn't exist. */
export const fetchTask =
  (id: string): Operation<Promise<Task | undefined>> =>
  async (_dispatch, _getState, { getFirestore }) => {
    const { data } = await getFirestore().readDocument(`${collections.TASKS}/${id}`);
    return data && recordsOfDocuments(collections.TASKS, [{ id, data }])[0];
  };

/** Those of the two that could be read. */
const fetchRootAndInbox =
  ({ rootNode, inboxNode }: User): Operation<Promise<readonly Task[]>> =>
  async (dispatch) => {
    const fetch = async (id: string | undefined, name: 'root' | 'inbox'): Promise<readonly Task[]> => {
      try {
        const task = id ? await dispatch(fetchTask(id)) : undefined;
        if (task) return [task];
        Logger.logInfo('loadAllData', id, `${name}_node_does_not_exist_in_firestore`);
      } catch (error) {
        Logger.logError('loadAllData', id, `${name}_node_could_not_be_read`, { error });
      }
      return [];
    };
    return (await Promise.all([fetch(rootNode, 'root'), fetch(inboxNode, 'inbox')])).flat();
  };
