import type { ActionOf } from '@/core/store/actions';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import type { ViewFilter } from '@/core/vocabulary';
import { searchEvents } from '@/queries/events';
import { SearchScope, searchTasks } from '@/queries/search';
import { populateSearchTrees, populateTrees } from '@/queries/trees';

type SearchResult = ActionOf<'SEARCH'>['payload'];

function findMatches(
  term: string,
  state: RootState,
  scope: SearchScope,
  view: ViewFilter | undefined,
): Pick<SearchResult, 'searchedTasks' | 'searchedEvents'> {
  switch (scope) {
    case SearchScope.ALL_EVENTS:
      return { searchedEvents: searchEvents(term, state, scope) };
    case SearchScope.ALL_FILTERS:
    case SearchScope.DEPENDENCY:
      return {};
    default:
      return { searchedTasks: searchTasks(term, state, scope, view) };
  }
}

/** The board's cards stand in no tree. */
function getTrees(
  term: string,
  state: RootState,
  scope: SearchScope,
  { searchedTasks }: Pick<SearchResult, 'searchedTasks'>,
): Pick<SearchResult, 'trees' | 'searchExpanded'> {
  if (!term) return { trees: populateTrees(state).trees, searchExpanded: null };
  return searchedTasks && scope !== SearchScope.KANBAN ? populateSearchTrees(state, searchedTasks, true) : {};
}

/**
 * Looks for tasks or events by name. An empty term ends the search and brings the outline back. A popup that
 * searches for itself passes `noDispatch` and takes what was found from the answer, which then has no trees:
 * for a short term they cost more than the search.
 */
export const search =
  (
    term: string | null | undefined,
    scope: SearchScope,
    noDispatch?: boolean,
    view?: ViewFilter,
  ): Operation<SearchResult> =>
  (dispatch, getState) => {
    const state = getState();
    const matches = findMatches(term || '', state, scope, view);
    const payload: SearchResult = { ...matches, term: term ?? null, enableSearch: Boolean(term) };
    if (noDispatch) return payload;
    const withTrees: SearchResult = { ...payload, ...getTrees(term || '', state, scope, matches) };
    dispatch({ type: ActionType.SEARCH, payload: withTrees });
    return withTrees;
  };
