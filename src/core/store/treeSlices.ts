/*
 * Keeps the outline's trees and the favorites' trees, each beside a map of its open rows.
 * Searching has a map of its own in the outline's state, and the persistor stores `expanded` and
 * `expandedFavorite` but not `searchExpanded`.
 */
import type { ActionOf } from './actions';
import { forAll, reducerOf, settersOf } from './cases';
import type { FavoriteState, TaskTreeState } from './state';

const initialTrees: TaskTreeState = { trees: null, expanded: {}, searchExpanded: {} };
const initialFavorites: FavoriteState = { favoriteTrees: [], expandedFavorite: {} };

const tree = settersOf<TaskTreeState>();
const favorite = settersOf<FavoriteState>();

export const taskTreeReducer = reducerOf<TaskTreeState>(initialTrees, {
  // While a search is shown its tree comes without `expanded`, so the outline's open rows survive it.
  ...forAll(
    ['LISTENER_RESPONSE', 'UPDATE_TREES'],
    (state: TaskTreeState, action: ActionOf<'UPDATE_TREES'>): TaskTreeState =>
      action.payload.trees ? tree.takePresent('trees', 'expanded')(state, action) : state,
  ),
  // The payload's map replaces the old one whole, so it has to contain the rows that stay open.
  TOGGLE_EXPAND_COLLAPSE: (state, { payload }) =>
    payload.enableSearch
      ? { ...state, searchExpanded: payload.searchExpanded }
      : { ...state, expanded: payload.expanded },
  // Open rows without trees set `trees` to null; trees without open rows keep the present
  // `searchExpanded`.
  SEARCH: (state, { payload: { trees, searchExpanded } }) =>
    trees || searchExpanded
      ? { ...state, trees: trees ?? null, searchExpanded: searchExpanded ?? state.searchExpanded }
      : state,
});

export const favoriteReducer = reducerOf<FavoriteState>(initialFavorites, {
  LISTENER_RESPONSE: favorite.takePresent('favoriteTrees', 'expandedFavorite'),
  TOGGLE_EXPAND_COLLAPSE_FAVORITE: favorite.take('expandedFavorite'),
});
