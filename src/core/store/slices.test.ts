/*
 * Runs sequences of actions through the real root reducer and looks at the state that comes out,
 * without a store or a device. The small builders below make the actions, and `reduce` applies
 * them in order, from the initial state each time. The tests therefore share no state except
 * `ShareCodeValues`, which lives outside the reducer. Many rules tested here involve several
 * slices that answer the same action.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { MobileAppActionType } from '@/core/vocabulary';
import { ActionType } from './actionTypes';
import { rootReducer } from './rootReducer';
import { accountChanged } from './serviceSlices';
import type { RootState } from './state';

/**
 * Without a former state every slice supplies its initial one; no slice has a case for 'START'.
 */
const initialState = rootReducer(undefined, { type: 'START' });

type Action = { type: string; payload?: unknown; meta?: object; err?: object };

/**
 * Each call begins anew at `initialState`, so a longer history has to be passed in full.
 */
const reduce = (...actions: Action[]) => actions.reduce<RootState>(rootReducer, initialState);

/**
 * `storeAs` is the key under which the firestore slice files the result.
 */
const result = (storeAs: string, payload: object): Action => ({
  type: ActionType.LISTENER_RESPONSE,
  payload,
  meta: { storeAs },
});
/**
 * Takes the name of the constant and sends its value, so a misspelt name fails to compile.
 */
const send = (type: keyof typeof ActionType, payload?: unknown): Action => ({
  type: ActionType[type],
  payload,
});

/**
 * Two different trees, so that a test can tell whether the outline or the search result is shown.
 */
const outline = [{ rootId: 'root', items: {} }];
const found = [{ rootId: 'found', items: {} }];
const openRow = { a: 'a' };

// The reducer reads this value from outside the state, so what the board test sets would otherwise
// reach later tests.
beforeEach(() => {
  ShareCodeValues.defaultTimeMapId = null;
});

describe('listener results', () => {
  test('replace the former result under their own key, and a cleared listener leaves no value', () => {
    const documents = (...ids: string[]) => ({
      data: Object.fromEntries(ids.map((id) => [id, { id }])),
      ordered: ids.map((id) => ({ id })),
    });
    // 'tasks' arrives twice: the second result holds only b, and a must be gone rather than merged
    // in. 'tags' is cleared by a result whose data is undefined.
    const state = reduce(
      result('tasks', documents('a', 'b')),
      result('completedTasks', documents('c')),
      result('tags', documents('t')),
      result('tasks', documents('b')),
      result('tags', { data: undefined, ordered: undefined }),
    );
    // `toEqual` treats a key with the value undefined like an absent one. That is why the empty
    // `unconfirmed` matches although each result wrote an undefined mark under its key.
    expect(state.firestore).toEqual({
      data: { tasks: { b: { id: 'b' } }, completedTasks: { c: { id: 'c' } }, tags: undefined },
      ordered: { tasks: [{ id: 'b' }], completedTasks: [{ id: 'c' }], tags: undefined },
      unconfirmed: {},
    });
    expect(state.applicationReducer.loadedCollections).toMatchObject({ tasks: true, plans: false });
  });

  test('store zero and false, and keep what they do not carry', () => {
    const before = result('tasks', {
      inboxCount: 2,
      activeQueryHasTrashed: true,
      filteredTasks: [{ id: 'a' }],
    });
    // The second result leaves out `filteredTasks`, so the rows of the first must survive, while 0
    // and false must count as real values.
    const state = reduce(before, result('tasks', { inboxCount: 0, activeQueryHasTrashed: false }));
    expect(state.taskReducer).toMatchObject({
      inboxCount: 0,
      activeQueryHasTrashed: false,
      filteredTasks: [{ id: 'a' }],
    });
  });

  test('end every waiting control, and the start of their own listener', () => {
    // Two listeners are starting but only 'taskDetails' answers, so 'headerDetails' must go on
    // waiting.
    const state = reduce(
      send('UPDATE_SHOW_SPINNER_ID', { button: 'ADD' }),
      send('UPDATE_REQUESTING', 'headerDetails'),
      send('UPDATE_REQUESTING', 'taskDetails'),
      result('taskDetails', {}),
    );
    expect(state.applicationReducer.showSpinnerIds).toEqual({});
    expect(state.applicationReducer.requesting).toEqual({ headerDetails: true, taskDetails: false });
  });

  test('leave the open rows of the outline alone while a search is shown', () => {
    // The last result comes from the listener during the search. It carries trees, but
    // `isFirstLoad` is false, so the filter slice does not take it for the end of the search.
    const searching = [
      result('tasks', { trees: outline, expanded: openRow }),
      send('SEARCH', { term: 'x', enableSearch: true, trees: found, searchExpanded: {} }),
      result('tasks', { trees: found, searchExpanded: { b: 'b' }, isFirstLoad: false }),
    ];
    const during = reduce(...searching);
    expect(during.taskTreeReducer).toMatchObject({ trees: found, expanded: openRow });
    expect(during.filterReducer.enableSearch).toBe(true);

    // Ending the search sends the outline's trees again but no `expanded`; the open rows must come
    // from the state, where the search left them.
    const end = send('SEARCH', { term: '', enableSearch: false, trees: outline, searchExpanded: null });
    expect(reduce(...searching, end).taskTreeReducer).toMatchObject({ trees: outline, expanded: openRow });
    // The other way out of a search: trees together with `isFirstLoad`.
    const firstLoad = result('tasks', { trees: outline, isFirstLoad: true });
    expect(reduce(...searching, firstLoad).filterReducer.enableSearch).toBe(false);
  });
});

test('every failed write reaches the error display', () => {
  // These kinds end in _ERROR too but are exempt from the rule. A new error kind that is not
  // listed here must reach the display, or the test names it.
  const noFailedWrites = new Set<string>([
    'LOGIN_ERROR',
    'SIGNUP_ERROR',
    'OAUTH_AUTH_TOKEN_ERROR',
    'SEND_FORGOT_PASSWORD_EMAIL_ERROR',
    'RESET_EMAIL_ERROR',
    'CLEAR_AUTHENTICATION_ERROR',
    'CREATE_PROJECT_ERROR',
    'ASANA_GET_CONNECTING_STATUS_ERROR',
    'SYNC_ALL_CALENDARS_BY_CALENDAR_TYPE_ERROR',
  ]);
  const failure = { error: { message: 'No.' }, type: 'FATAL_ERROR' };
  // Every kind is tried on a fresh state, since a report already shown could hide one that never
  // arrived. The comparison is by identity, so the very same payload must be handed on.
  const unseen = Object.values(ActionType)
    .filter((type) => type.endsWith('_ERROR') && !noFailedWrites.has(type))
    .filter((type) => reduce({ type, payload: failure }).taskReducer.error !== failure);
  expect(unseen).toEqual([]);
  // The success of a later action takes the shown error back.
  expect(reduce(send('SET_ERROR', failure), send('TRASH_ACTION_SUCCESS')).taskReducer.error).toBeNull();
});

const snippet = send('SHOW_TASK_DETAIL', { taskPropsForDetailSnippet: { id: 'a' } });
const filterRows = send('UPDATE_FILTERED_DATA', { filteredData: [{ id: 'a' }] });
/**
 * Without a number the pick means the task as a whole and has no session.
 */
const pick = (taskId: string, number?: number) =>
  send('UPDATE_CHERRY_PICK_LIST', {
    taskId,
    sessionId: number ? { start: '2024-05-01', number } : undefined,
  });
const select = (taskSelectReason: string, id: string) => ({ taskSelectReason, task: { id } });

// Each row plays its actions from the initial state, reads one value and compares it with
// `expected`. Rows that need an earlier state build it with their own first actions.
test.each<{ name: string; actions: Action[]; read: (state: RootState) => unknown; expected: unknown }>([
  {
    name: 'another view closes the open detail',
    actions: [snippet, send('SET_FILTER', { lastFilter: 'TODAY' })],
    read: (state) => state.taskReducer.taskPropsForDetailSnippet,
    expected: {},
  },
  {
    name: 'zooming under quick add keeps the open detail',
    actions: [snippet, send('SET_FILTER', { addTaskIsOpen: true })],
    // Differs from the row before in `addTaskIsOpen`, which marks a change of view that must not
    // close the detail.
    read: (state) => state.taskReducer.taskPropsForDetailSnippet,
    expected: { id: 'a' },
  },
  {
    name: 'the view of a saved filter keeps its rows',
    actions: [filterRows, send('SET_FILTER', { lastFilter: 'FILTER' })],
    read: (state) => state.applicationReducer.filteredData,
    expected: [{ id: 'a' }],
  },
  {
    name: 'every other view drops them',
    actions: [filterRows, send('SET_FILTER', {})],
    read: (state) => state.applicationReducer.filteredData,
    expected: [],
  },
  {
    name: 'no suggestions are null, not 0',
    actions: [
      send('UPDATE_SUGGESTION_COUNT', { suggestionCount: 5 }),
      send('UPDATE_SUGGESTION_COUNT', { suggestionCount: 0 }),
    ],
    // The count of 5 comes first, so that the null is seen to replace a value and is not just the
    // initial one.
    read: (state) => state.filterReducer.suggestionCount,
    expected: null,
  },
  {
    name: 'an absent suggestion count changes nothing',
    actions: [send('UPDATE_SUGGESTION_COUNT', { suggestionCount: 5 }), send('UPDATE_SUGGESTION_COUNT', {})],
    read: (state) => state.filterReducer.suggestionCount,
    expected: 5,
  },
  {
    name: 'a user without a default priority level keeps the present one',
    actions: [send('UPDATE_PRIORITY_MASTER_LIST', { defaultPriorityLevel: 0, priorityMasterList: [] })],
    // 3 is the initial level; the 0 in the payload counts as no default and must not replace it.
    read: (state) => state.applicationReducer.defaultPriorityLevel,
    expected: 3,
  },
  {
    name: 'the on-boarding button is never taken back',
    actions: [
      send('ON_BOARDING_IN_PROGRESS', { showOnBoardingButton: true, onBoardingInProgress: true }),
      send('ON_BOARDING_IN_PROGRESS', { showOnBoardingButton: false, onBoardingInProgress: false }),
    ],
    // Both flags are sent as false, but only the progress flag may follow.
    read: ({ applicationReducer: { showOnBoardingButton, onBoardingInProgress } }) => [
      showOnBoardingButton,
      onBoardingInProgress,
    ],
    expected: [true, false],
  },
  {
    name: 'closing all popups removes those without defaults',
    actions: [send('TOGGLE_POP_UP', { RESCHEDULE_POPUP: { isOpen: true } }), send('CLOSE_ALL_POPUPS')],
    // A popup with defaults stays as an entry that is closed, whereas one without them loses its
    // entry.
    read: (state) => [
      state.applicationReducer.popUpArgs.RESCHEDULE_POPUP,
      state.applicationReducer.popUpArgs.PLAN?.isOpen,
    ],
    expected: [undefined, false],
  },
  {
    name: 'picking a session twice puts it back, another session of the task stays',
    actions: [pick('a', 1), pick('a', 2), pick('a'), pick('a', 1)],
    // Session 1 is picked, then session 2, then the task itself. The second pick of session 1
    // removes just that entry, so two of the three remain in their order.
    read: (state) => state.applicationReducer.cherryPickIds,
    expected: [{ taskId: 'a', sessionId: { start: '2024-05-01', number: 2 } }, { taskId: 'a' }],
  },
  {
    name: 'each purpose has one selected task, the latest',
    actions: [
      send('SELECT_TASK', select('MOVE', 'a')),
      send('SELECT_TASK', select('JUMP', 'b')),
      send('SELECT_TASK', select('MOVE', 'c')),
    ],
    // The second MOVE replaces the first and goes to the end, behind JUMP.
    read: (state) => state.taskReducer.selectedTasks,
    expected: [select('JUMP', 'b'), select('MOVE', 'c')],
  },
  {
    name: 'a cleared sign-up error is null',
    actions: [
      { type: ActionType.SIGNUP_ERROR, err: { message: 'No.' } },
      { type: ActionType.SIGNUP_ERROR, err: { message: null } },
    ],
    // For this kind the error travels in `err`, beside the payload. A null message must clear the
    // text that the first action set.
    read: (state) => state.authReducer.authError,
    expected: null,
  },
])('$name', ({ actions, read, expected }) => {
  expect(read(reduce(...actions))).toEqual(expected);
});

test('the board counts each card once for each of its time maps', () => {
  ShareCodeValues.defaultTimeMapId = 'default';
  // Card a names 'work' twice and counts once; its inherited 'home' does not count, since it has
  // time maps of its own. Card b has none and uses the inherited ones, which makes work 2 and home
  // 1. Card c, wrapped in `task`, has neither and falls to the default.
  const priorityMap = {
    1: [
      { id: 'a', zentConfig: { timeMapIds: ['work', 'work'] }, inheritedConfigs: { timeMapIds: ['home'] } },
      { id: 'b', zentConfig: { timeMapIds: [] }, inheritedConfigs: { timeMapIds: ['work', 'home'] } },
    ],
    2: [{ task: { id: 'c' } }],
  };
  const board = send('UPDATE_BOARD_DATA', { priorityMap });
  const counts = { work: 2, home: 1, default: 1 };
  expect(reduce(board).applicationReducer.boardTimeMaps).toEqual(counts);

  // This update brings no cards and asks to leave the counts alone, so they must not be emptied.
  const keep = send('UPDATE_BOARD_DATA', { cherryPickIds: [], preventOfCalculateTimeMaps: true });
  expect(reduce(board, keep).applicationReducer.boardTimeMaps).toEqual(counts);
});

test('signing out resets every slice, and the user document stays at hand outside the store', () => {
  const user = { id: 'u', inboxNode: 'inbox' };
  // Chosen so that together these actions change every slice that has cases.
  const used = reduce(
    send('LOAD_USER_DATA_SUCCESS', user),
    send('SET_FILTER', { lastFilter: 'TODAY', filteredTasks: [], filteredEvents: [], filteredPlans: [] }),
    result('tasks', { data: null, ordered: [], trees: outline, favoriteTrees: outline }),
    send('SET_CALENDAR_MESSAGE', 'Connected.'),
    { type: MobileAppActionType.SET_APP_OPENING_START_PAGE, payload: 'Today' },
    accountChanged('u'),
  );
  // Proves that the history above really touched the slices. Without this, the comparison after
  // signing out could pass for a slice that had never changed. The two left over have no cases at
  // all. A new slice makes this fail until an action for it is added above.
  const slices = Object.keys(initialState) as (keyof RootState)[];
  const untouched = slices.filter((slice) => used[slice] === initialState[slice]);
  expect(untouched).toEqual(['tagReducer', 'taskDetailsReducer']);

  expect(rootReducer(used, send('SIGNOUT_SUCCESS'))).toEqual(initialState);
  // The user document is held outside the store, so the reset of the state does not reach it.
  expect(ShareCodeValues.user).toBe(user);
});

test('an unknown kind leaves the very same state', () => {
  // 'toString' exists on every plain object, so a lookup in one would find a function; the map in
  // `reducerOf` finds nothing. `toBe` demands the same root object, not just an equal one.
  expect(rootReducer(initialState, { type: 'toString' })).toBe(initialState);
});
