/*
 * Holds the events of the present view, those found by a search and the open bundle, each replaced
 * by the actions that carry new results.
 */
import { reducerOf, settersOf } from './cases';
import type { EventState } from './state';

const initialState: EventState = {
  filteredEvents: [],
  searchedEvents: [],
  needToReschedule: false,
  bundleId: null,
};

const { set, take, takePresent } = settersOf<EventState>();

export const eventReducer = reducerOf<EventState>(initialState, {
  LISTENER_RESPONSE: takePresent('filteredEvents'),
  // The bundle belongs to the former view, so it goes even when no events come along.
  SET_FILTER: (state, action) => ({ ...takePresent('filteredEvents')(state, action), bundleId: null }),
  BUNDLE_ID_AND_MEMBERS: take('filteredEvents', 'bundleId'),
  SEARCH: takePresent('searchedEvents'),
  SET_SEARCHED_EVENTS: set('searchedEvents'),
  RESCHEDULE_SUCCESS: (state) => ({ ...state, needToReschedule: false }),
});
