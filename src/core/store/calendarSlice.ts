/*
 * Keeps the linked calendar accounts, their calendars, the outcome of the latest connection
 * attempt and the message that goes with it. Results arrive as actions, `reducerOf` finds the case
 * for their kind, and the case copies the state with its own fields replaced. The Google and Graph
 * kinds share their cases because one status and one message serve them both.
 */
import { AlertMessages } from '@/core/rest/messages';
import type { ActionOf } from './actions';
import { forAll, reducerOf, settersOf } from './cases';
import type { CalendarState } from './state';

const initialState: CalendarState = { connectingStatus: null, message: null, accounts: [], calendars: [] };

const { set } = settersOf<CalendarState>();

/**
 * Status and message change together, so a reply without a message also takes away the former one.
 */
const takeStatus = (
  state: CalendarState,
  { payload }: ActionOf<'GOOGLE_CALENDAR_GET_CONNECTING_STATUS_SUCCESS'>,
): CalendarState => ({ ...state, connectingStatus: payload.data?.status, message: payload.message });

/**
 * Accounts and message stay as they were; only the status tells of the failure.
 */
const fail = (state: CalendarState): CalendarState => ({ ...state, connectingStatus: 'FAILED' });

const takeMessage = (state: CalendarState, { payload }: ActionOf<'SET_CALENDAR_MESSAGE'>): CalendarState => ({
  ...state,
  message: payload ? String(payload) : null,
});

export const calendarReducer = reducerOf<CalendarState>(initialState, {
  GOOGLE_CALENDAR_GET_CONNECTING_STATUS_SUCCESS: takeStatus,
  GRAPH_CALENDAR_GET_CONNECTING_STATUS_SUCCESS: takeStatus,
  GOOGLE_CALENDAR_GET_CONNECTING_STATUS_ERROR: fail,
  GRAPH_CALENDAR_GET_CONNECTING_STATUS_ERROR: fail,
  CONNECT_TO_EXCHANGE_OR_ICLOUD_SUCCESS: (state, { payload }) => ({
    ...state,
    accounts: payload,
    message: AlertMessages.CONNECT_TO_CALENDAR_SUCCESS,
    connectingStatus: 'SUCCESS',
  }),
  // Builds on `fail`, but also drops the message, so that the text of an earlier success does not
  // stand beside the FAILED status.
  CONNECT_TO_EXCHANGE_OR_ICLOUD_ERROR: (state) => ({ ...fail(state), message: null }),
  CALENDAR_GET_ALL_ACCOUNTS_SUCCESS: set('accounts'),
  UPDATE_CALENDAR_ACCOUNT_CONFIG_SUCCESS: set('accounts'),
  DISCONNECT_CALENDAR_ACCOUNT_SUCCESS: (state, { payload }) => ({
    ...state,
    accounts: payload,
    message: 'Connection cleared successfully.',
  }),
  ...forAll(
    [
      'GET_ALL_CALENDARS_OF_ACCOUNT_SUCCESS',
      'UPDATE_SELECTED_CALENDARS_SUCCESS',
      'FETCH_CALENDAR_SUCCESS',
      'DE_SELECTED_CALENDAR_SUCCESS',
      'UPDATE_CALENDAR_CONFIG_SUCCESS',
    ],
    set('calendars'),
  ),
  CALENDAR_START_NEW_SESSION_SUCCESS: (state) => ({ ...state, message: null }),
  SET_CALENDAR_MESSAGE: takeMessage,
  SET_ASANA_MESSAGE: takeMessage,
});
