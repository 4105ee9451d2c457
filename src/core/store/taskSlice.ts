/*
 * Holds the task part of the store: the tasks of the current view and of a search, the open task,
 * the selection, and a queue of reports for the error display. `reducerOf` gets a table from
 * action type to handler. Failures and `SET_ERROR` go through `report`, and finished commands call
 * it with null, so `error` and `waitingErrors` move together. Of these fields, `createPersistor`
 * keeps `rootAndInboxList` and `taskPropsForDetailSnippet` on the device.
 */
import { forAll, reducerOf, settersOf } from './cases';
import type { ErrorRecord, TaskState } from './state';

/**
 * The snapshot checks a stored value against the form found here: were `rootAndInboxList` to start
 * as null, a stored array would be turned down. `selectedTasks` is absent until the first
 * selection.
 */
const initialState: TaskState = {
  searchedTasks: [],
  draggedItemId: '',
  error: null,
  waitingErrors: [],
  cycles: [],
  filteredTasks: [],
  rootAndInboxList: [],
  favoriteTasks: [],
  taskPropsForDetailSnippet: {},
  taskPropsForOnBoarding: {},
  addedItemIdsInLastView: [],
  taskWithSessionKeyInSuggestion: [],
  inboxCount: null,
  activeQueryHasTrashed: false,
  completedQueryHasTrashed: false,
  mapOfAddedTasksWithFakeId: {},
};

const { set, take, takePresent } = settersOf<TaskState>();

/** Null takes the present report away, and the next one comes in its place. */
function report(state: TaskState, { payload }: { readonly payload: ErrorRecord | null }): TaskState {
  if (!payload) {
    // With A shown and B, C waiting, null makes B the error and leaves C waiting. With nothing
    // waiting, the default turns the missing first element into null.
    const [error = null, ...waitingErrors] = state.waitingErrors;
    return { ...state, error, waitingErrors };
  }
  return state.error
    ? { ...state, waitingErrors: [...state.waitingErrors, payload] }
    : { ...state, error: payload };
}

/** The failures that the error display shows to the user. Every failed write belongs here. */
const shownFailures = [
  'RESCHEDULE_ERROR',
  'COMPLETE_ACTION_ERROR',
  'ON_HOLD_ACTION_ERROR',
  'TRASH_ACTION_ERROR',
  'SET_PLAN_ERROR',
  'CREATE_TIME_MAP_ERROR',
  'UPDATE_TIME_MAP_ERROR',
  'DELETE_TIME_MAP_ERROR',
  'CREATE_BUDGET_ERROR',
  'UPDATE_BUDGET_ERROR',
  'DELETE_BUDGET_ERROR',
  'CREATE_TAG_ERROR',
  'UPDATE_TAG_ERROR',
  'DELETE_TAG_ERROR',
  'CREATE_ADVANCED_FILTER_ERROR',
  'UPDATE_ADVANCED_FILTER_ERROR',
  'DELETE_ADVANCED_FILTER_ERROR',
  'DUPLICATE_ACTION_ERROR',
  'UPDATE_DURATION_ACTION_ERROR',
  'UPDATE_TASK_ERROR',
  'CREATE_TASK_ERROR',
  'CREATE_TASK_DETAIL_ERROR',
  'INSERT_TASK_ERROR',
  'DROP_IN_AGENDA_ERROR',
  'CREATE_EVENT_ERROR',
  'UPDATE_EVENT_ERROR',
  'DELETE_EVENT_ERROR',
  'CALENDAR_SYNC_EVENTS_ERROR',
  'GET_ALL_CALENDARS_OF_ACCOUNT_ERROR',
  'GOOGLE_CALENDAR_GET_CONNECTING_STATUS_ERROR',
  'CALENDAR_GET_ALL_ACCOUNTS_ERROR',
  'CONNECT_TO_EXCHANGE_OR_ICLOUD_ERROR',
  'UPDATE_SELECTED_CALENDARS_ERROR',
  'FETCH_CALENDAR_ERROR',
  'DE_SELECTED_CALENDAR_ERROR',
  'UPDATE_CALENDAR_CONFIG_ERROR',
  'UPDATE_CALENDAR_ACCOUNT_CONFIG_ERROR',
  'DISCONNECT_CALENDAR_ACCOUNT_ERROR',
  'UPDATE_EXCHANGE_PASSWORD_ERROR',
  'CALENDAR_START_NEW_SESSION_ERROR',
  'ASANA_START_NEW_SESSION_ERROR',
  'GRAPH_CALENDAR_GET_CONNECTING_STATUS_ERROR',
  'DELETE_CALENDAR_SESSION_ERROR',
  'DELETE_ASANA_SESSION_ERROR',
  'GET_CALENDAR_ACCOUNT_PICTURE_ERROR',
  'UPDATE_USER_ERROR',
  'DELETE_USER_ERROR',
  'ERROR_SET_ASANA_RESOURCES',
] as const;

/**
 * Success takes away the report present at that moment, whichever action brought it, and moves the
 * next one up.
 */
const finishedCommands = [
  'COMPLETE_ACTION_SUCCESS',
  'ON_HOLD_ACTION_SUCCESS',
  'TRASH_ACTION_SUCCESS',
  'SET_PLAN_SUCCESS',
  'DUPLICATE_ACTION_SUCCESS',
  'UPDATE_DURATION_ACTION_SUCCESS',
] as const;

const takeListenerResult = takePresent(
  'filteredTasks',
  'favoriteTasks',
  'searchedTasks',
  'taskPropsForOnBoarding',
  'inboxCount',
  'activeQueryHasTrashed',
  'completedQueryHasTrashed',
);

/**
 * A missing selection counts as empty, so the result is an array in either case.
 */
const withoutReason = ({ selectedTasks = [] }: TaskState, reason: string) =>
  selectedTasks.filter(({ taskSelectReason }) => taskSelectReason !== reason);

export const taskReducer = reducerOf<TaskState>(initialState, {
  ...forAll(shownFailures, report),
  SET_ERROR: report,
  ...forAll(finishedCommands, (state: TaskState) => report(state, { payload: null })),
  // The spread gives a new state object for every listener response, even if no field differs.
  LISTENER_RESPONSE: (state, action) => ({ ...takeListenerResult(state, action) }),
  // An absent `filteredTasks` keeps the old list, while an empty one replaces it. Resetting to the
  // object in `initialState`, not a fresh one, lets the persistor's `===` check see no change when
  // no task was open.
  SET_FILTER: (state, { payload }) => ({
    ...state,
    filteredTasks: payload.filteredTasks ?? state.filteredTasks,
    addedItemIdsInLastView: initialState.addedItemIdsInLastView,
    taskPropsForDetailSnippet: payload.addTaskIsOpen
      ? state.taskPropsForDetailSnippet
      : initialState.taskPropsForDetailSnippet,
  }),
  // An empty result is still a result: `[]` is truthy and replaces the earlier finds.
  SEARCH: (state, { payload }) =>
    payload.searchedTasks
      ? {
          ...state,
          searchedTasks: payload.searchedTasks,
          addedItemIdsInLastView: initialState.addedItemIdsInLastView,
        }
      : state,
  UPDATE_TASK_SUCCESS: takePresent('searchedTasks'),
  SET_TOGGLE_FILTER: (state) => ({
    ...state,
    addedItemIdsInLastView: initialState.addedItemIdsInLastView,
    taskWithSessionKeyInSuggestion: initialState.taskWithSessionKeyInSuggestion,
  }),
  RESCHEDULE_SUCCESS: (state) => ({
    ...state,
    taskWithSessionKeyInSuggestion: initialState.taskWithSessionKeyInSuggestion,
  }),
  UPDATE_SUGGESTION_TASK_SESSION_KEY: take('taskWithSessionKeyInSuggestion'),
  SET_CYCLES: take('cycles'),
  UPDATE_ROOT_INBOX_LIST: takePresent('rootAndInboxList'),
  // Onboarding props take precedence and leave the open task alone. A payload with neither field
  // closes the open task.
  SHOW_TASK_DETAIL: (state, { payload }) =>
    payload.taskPropsForOnBoarding
      ? { ...state, taskPropsForOnBoarding: payload.taskPropsForOnBoarding }
      : {
          ...state,
          taskPropsForDetailSnippet:
            payload.taskPropsForDetailSnippet ?? initialState.taskPropsForDetailSnippet,
        },
  // Ids are appended without a check for duplicates: `['a']` and a payload of `['b', 'a']` give
  // `['a', 'b', 'a']`.
  ADD_TASK_ID_IN_DRAFT: (state, { payload }) =>
    payload ? { ...state, addedItemIdsInLastView: [...state.addedItemIdsInLastView, ...payload] } : state,
  // Keeps one entry per reason, the newest last: with reasons x, y selected, a new task for x
  // gives y, x.
  SELECT_TASK: (state, { payload }) => ({
    ...state,
    selectedTasks: [...withoutReason(state, payload.taskSelectReason), payload],
  }),
  CLEAR_SELECTED_TASK: (state, { payload }) => ({
    ...state,
    selectedTasks: withoutReason(state, payload.taskSelectReason),
  }),
  CLEAR_SELECTED_TASK_INCLUDING: set('selectedTasks'),
  UPDATE_MAP_OF_INSERTED_TASK_WITH_FAKE_ID: take('mapOfAddedTasksWithFakeId'),
});
