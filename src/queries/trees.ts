import type { Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import {
  getBreadCrumbsStack,
  getExpanded,
  getFilteredTasks,
  getInboxNodeId,
  getIsInboxInBreadCrumb,
  getRootNodeId,
  getSearchExpanded,
  getToggleFilter,
} from '@/core/selectors';
import type { FavoriteState, RootState, TaskTreeState } from '@/core/store/state';
import { ExpandCollapseAction } from '@/core/vocabulary';
import { getUpdatedExpanded } from './expanded';
import { sortByTreeOrder } from './sorting';
import { find, getRootOfBreadCrumbs, getTaskList } from './tasks';
import { buildTreeData, isOutsideInbox, toTreeDataItem } from './treeGrowth';
import { isTaskStatusBarActive } from './views';

/** The tasks and, each once, all their loaded ancestors. */
export function getWithAllAncestors(state: RootState, tasks: readonly Task[]): readonly Task[] {
  const found = new Map<string, Task | undefined>(tasks.map((task) => [task.id, task]));
  for (const id of tasks.flatMap(({ ancestors }) => ancestors ?? noItems)) {
    if (!found.has(id)) found.set(id, find(id, state));
  }
  return [...found.values()].filter((task) => task !== undefined);
}

/** What the outline is built from. Where the quick filter hides tasks, the path to each shown one stays. */
export function getFilteredTasksWithAllAncestors(state: RootState): readonly Task[] {
  const filtered = getFilteredTasks(state);
  const tasks = filtered.length > 0 ? filtered : getTaskList(state);
  return isTaskStatusBarActive(getToggleFilter(state)) ? getWithAllAncestors(state, tasks) : tasks;
}

/** The outline as it is without a search. It shows the inbox only when it is zoomed into it. */
export function populateTrees(state: RootState): Pick<TaskTreeState, 'trees' | 'expanded'> {
  Logger.consoleLog('populate tree');
  const root = getRootOfBreadCrumbs(state);
  if (!root) return { trees: null, expanded: noEntries };
  const expanded = getExpanded(state);
  const source = {
    rootId: root.id,
    tasks: getFilteredTasksWithAllAncestors(state),
    expanded,
    hiddenInboxId: getIsInboxInBreadCrumb(state) ? null : getInboxNodeId(state),
    hiddenTaskId: getBreadCrumbsStack(state).at(-1)?.parent ?? null,
  };
  return { trees: buildTreeData(source, state.taskTreeReducer.trees), expanded };
}

/** The found tasks with the paths that lead to them. */
export function populateSearchTrees(
  state: RootState,
  found: readonly Task[],
  expandAll = false,
): Pick<TaskTreeState, 'trees' | 'searchExpanded'> {
  Logger.consoleLog('populate search tree');
  const tasks = getWithAllAncestors(state, found);
  const root = getRootOfBreadCrumbs(state);
  const searchExpanded = expandAll
    ? getUpdatedExpanded(tasks, noEntries, ExpandCollapseAction.ADD)
    : getSearchExpanded(state);
  if (!root) return { trees: null, searchExpanded };
  const source = { rootId: root.id, tasks, expanded: searchExpanded };
  return { trees: buildTreeData(source, state.taskTreeReducer.trees), searchExpanded };
}

/**
 * The favourites, each below its nearest ancestor that is a favourite too. The others stand at the top. The
 * inbox itself is listed only together with favourites that lie in it.
 */
export function populateFavoriteTrees(state: RootState, favorites: readonly Task[]): Partial<FavoriteState> {
  Logger.consoleLog('populate favorite tree');
  const rootId = getRootNodeId(state);
  if (!rootId) return {};
  const inboxId = getInboxNodeId(state);
  const showsInbox = favorites.some(({ ancestors }) => inboxId && ancestors?.includes(inboxId));
  const listed = sortByTreeOrder(
    showsInbox ? favorites : favorites.filter((task) => isOutsideInbox(task, inboxId)),
  );
  const children = new Map<string, Task[]>(listed.map(({ id }) => [id, []]));
  for (const task of listed) {
    const parentId = task.ancestors?.filter((id) => children.has(id)).at(-1);
    if (parentId) children.get(parentId)?.push(task);
  }
  const { expandedFavorite, favoriteTrees } = state.favoriteReducer;
  const known = favoriteTrees[0]?.items ?? noEntries;
  const items = Object.fromEntries(
    listed.map((task) => [
      task.id,
      toTreeDataItem(task, children.get(task.id) ?? noItems, expandedFavorite, known[task.id]),
    ]),
  );
  return { favoriteTrees: [{ rootId, items }], expandedFavorite };
}
