import type { Task } from '@/core/documents';
import { anyEmpty, gettersOf, noEntries, noItems } from '@/core/getters/field';
import { getTaskInheritedConfigsSbColor, getTaskSbColor } from '@/core/getters/task';
import type { RootState, Tree, TreeItem } from '@/core/store/state';
import { findTask } from './findTask';

const field = gettersOf<RootState>();

// Tasks
export const getFilteredTasks = field('taskReducer.filteredTasks', noItems, anyEmpty);
export const getSearchedTasks = field('taskReducer.searchedTasks', noItems, anyEmpty);
export const getFavoriteTasks = field('taskReducer.favoriteTasks');
export const getInboxCount = field('taskReducer.inboxCount');
export const getRootAndInboxList = field('taskReducer.rootAndInboxList', noItems);
export const getTaskPropsForDetailSnippet = field(
  'taskReducer.taskPropsForDetailSnippet',
  noEntries,
  anyEmpty,
);
export const getActiveQueryHasTrashed = field('taskReducer.activeQueryHasTrashed');
export const getCompletedQueryHasTrashed = field('taskReducer.completedQueryHasTrashed');

export const isTrashEmpty = (state: RootState): boolean =>
  !getActiveQueryHasTrashed(state) && !getCompletedQueryHasTrashed(state);

export const getSelectedTask = (state: RootState, selectReason: string): Task | null =>
  state.taskReducer?.selectedTasks?.find((selected) => selected.taskSelectReason === selectReason)?.task ??
  null;

// The current view and its filters
export const getLastFilter = field('filterReducer.lastFilter');
export const getToggleFilter = field('filterReducer.toggleFilter');
export const getEnableSearch = field('filterReducer.enableSearch');
export const getSearchTerm = field('filterReducer.searchTerm');
export const getSuggestionCount = field('filterReducer.suggestionCount');
export const getSelectedAdvanceFilter = field('filterReducer.selectedAdvanceFilter', null);
export const getToggleTimeMapFilter = field('filterReducer.timeMapFilter');

// Trees
export const getTrees = field('taskTreeReducer.trees', noItems, anyEmpty);
export const getExpanded = field('taskTreeReducer.expanded', noEntries, anyEmpty);
export const getSearchExpanded = field('taskTreeReducer.searchExpanded');
export const getFavoriteTrees = field('favoriteReducer.favoriteTrees');

export const getRootIdOfTree = (state: RootState): string | null => getTrees(state)[0]?.rootId ?? null;

/** The strip colour of the task that the outline is rooted at. */
export function getHeaderColor(state: RootState): string | undefined {
  const root = findTask(state, getRootIdOfTree(state));
  return getTaskSbColor(root) || getTaskInheritedConfigsSbColor(root) || undefined;
}

const plainItems = new WeakMap<TreeItem, TreeItem>();

/**
 * The tree item without what the list remembers about its row, so that hovering redraws nothing. The same
 * object for as long as the stored item stays the same.
 */
export function getItem(trees: readonly Tree[] | null | undefined, id: string): TreeItem | undefined {
  const item = trees?.find((tree) => tree.items[id])?.items[id];
  if (!item?.data?.fireStoreData) return undefined;
  const plain = plainItems.get(item) ?? { ...item, data: { fireStoreData: item.data.fireStoreData } };
  plainItems.set(item, plain);
  return plain;
}

// Events
export const getFilteredEvents = field('eventReducer.filteredEvents', noItems, anyEmpty);
export const getSearchedEvents = field('eventReducer.searchedEvents', noItems, anyEmpty);
export const getBundleId = field('eventReducer.bundleId', null);
