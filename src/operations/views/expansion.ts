import type { Task } from '@/core/documents';
import { getEnableSearch, getExpanded, getSearchExpanded, getSearchedTasks } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { isDeepEqual } from '@/core/utils';
import type { ExpandCollapseAction } from '@/core/vocabulary';
import { updateTrees } from '@/operations/frame';
import { getUpdatedExpanded } from '@/queries/expanded';
import { getSubTree } from '@/queries/tasks';
import { populateSearchTrees, populateTrees } from '@/queries/trees';

type Nodes = readonly Pick<Task, 'id'>[];

/**
 * Opens or closes tasks of the outline, or with `withSubtree` the first one and all below it. A row's arrow needs
 * no new trees: the list shows that change by itself.
 */
export const toggleExpandCollapse =
  (nodes: Nodes, operation: ExpandCollapseAction, withSubtree = false, rebuild = false): Operation =>
  (dispatch, getState, { batch }) => {
    const [first] = nodes;
    if (!first || (withSubtree && !first.id)) return;
    const state = getState();
    const toggled = withSubtree ? [...getSubTree(first.id, state), first] : nodes;
    const payload = getEnableSearch(state)
      ? {
          enableSearch: true,
          searchExpanded: getUpdatedExpanded(toggled, getSearchExpanded(state), operation),
        }
      : { enableSearch: false, expanded: getUpdatedExpanded(toggled, getExpanded(state), operation) };
    batch(() => {
      dispatch({ type: ActionType.TOGGLE_EXPAND_COLLAPSE, payload });
      if (withSubtree || rebuild) dispatch(rebuildTrees());
    });
  };

const rebuildTrees = (): Operation => (dispatch, getState) => {
  const state = getState();
  const { trees } = getEnableSearch(state)
    ? populateSearchTrees(state, getSearchedTasks(state))
    : populateTrees(state);
  if (!isDeepEqual(trees, state.taskTreeReducer.trees)) dispatch(updateTrees({ trees }));
};

export const toggleExpandCollapseFavorite =
  (nodes: Nodes, operation: ExpandCollapseAction): Operation =>
  (dispatch, getState) => {
    const expandedFavorite = getUpdatedExpanded(
      nodes,
      getState().favoriteReducer.expandedFavorite,
      operation,
    );
    dispatch({ type: ActionType.TOGGLE_EXPAND_COLLAPSE_FAVORITE, payload: { expandedFavorite } });
  };
