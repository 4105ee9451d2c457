/*
 * Remembers which view, search and filter are in force. Search and filter exclude each other:
 * starting one switches the other off, and a first full load of the tasks ends both. Cases built
 * with `takePresent` ignore absent fields.
 */
import { reducerOf, settersOf } from './cases';
import type { FilterState, ToggleFilter } from './state';

export const initialToggleFilter: ToggleFilter = {
  planOption: 'SHOW_ALL',
  completeOption: 'HIDE_OLD_COMPLETED',
  zoneOption: 'DONT_HIGHLIGHT_ZONE',
};

const initialState: FilterState = {
  searchTerm: '',
  enableSearch: false,
  enableFilter: false,
  lastFilter: 'TREE',
  toggleFilter: initialToggleFilter,
  suggestionCount: null,
  selectedAdvanceFilter: null,
  timeMapFilter: 'DONT_HIGHLIGHT_TIMEMAP',
};

const { takePresent } = settersOf<FilterState>();

export const filterReducer = reducerOf<FilterState>(initialState, {
  SET_FILTER: takePresent('lastFilter'),
  // The filter goes off even when the action ends a search, that is, with `enableSearch` false.
  SEARCH: (state, { payload }) => ({
    ...state,
    searchTerm: payload.term,
    enableSearch: payload.enableSearch,
    enableFilter: false,
  }),
  // Only whether there is a payload counts here; its content is not kept.
  SET_CURRENT_FILTER: (state, { payload }) => ({
    ...state,
    enableFilter: Boolean(payload),
    enableSearch: false,
  }),
  // The first full result of the tasks ends a search.
  LISTENER_RESPONSE: (state, { payload }) =>
    payload.trees && payload.isFirstLoad
      ? { ...state, searchTerm: null, enableSearch: false, enableFilter: false }
      : state,
  // A count of 0 is stored as null, while an absent count leaves the former one.
  UPDATE_SUGGESTION_COUNT: (state, { payload }) =>
    payload.suggestionCount === undefined
      ? state
      : { ...state, suggestionCount: payload.suggestionCount || null },
  UPDATE_FILTERED_DATA: takePresent('selectedAdvanceFilter'),
  SET_TOGGLE_FILTER: takePresent('toggleFilter'),
  SET_TOGGLE_TIMEMAP_FILTER: (state, { payload }) => (payload ? { ...state, timeMapFilter: payload } : state),
});
