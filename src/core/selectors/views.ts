/*
 * Reads what the lists and outlines on screen are drawn from: tasks, the current filter, trees and
 * events. The field readers each take one path of the root state, and three selectors build on
 * them, for the trash, the root of the outline and its colour. The colour follows a chain, from
 * the first tree to its root id, then to the task that findTask gives for it.
 */
import { anyEmpty, gettersOf, noEntries, noItems } from '@/core/getters/field';
import { getTaskInheritedConfigsSbColor, getTaskSbColor } from '@/core/getters/task';
import type { RootState } from '@/core/store/state';
import { findTask } from './findTask';

const field = gettersOf<RootState>();

// Tasks
export const getFilteredTasks = field('taskReducer.filteredTasks', noItems, anyEmpty);
export const getSearchedTasks = field('taskReducer.searchedTasks', noItems, anyEmpty);
export const getRootAndInboxList = field('taskReducer.rootAndInboxList', noItems);
export const getOpenTaskDetail = field('taskReducer.taskPropsForDetailSnippet', noEntries, anyEmpty);
export const getActiveQueryHasTrashed = field('taskReducer.activeQueryHasTrashed');
export const getCompletedQueryHasTrashed = field('taskReducer.completedQueryHasTrashed');

/**
 * An unset flag counts as nothing trashed, so with both unset the answer is true. One set flag is
 * enough for false.
 */
export const isTrashEmpty = (state: RootState): boolean =>
  !getActiveQueryHasTrashed(state) && !getCompletedQueryHasTrashed(state);

// The current view and its filters
export const getLastFilter = field('filterReducer.lastFilter');
export const getToggleFilter = field('filterReducer.toggleFilter');
export const getEnableSearch = field('filterReducer.enableSearch');
export const getSuggestionCount = field('filterReducer.suggestionCount');
export const getSelectedAdvanceFilter = field('filterReducer.selectedAdvanceFilter', null);
/** Zones are left out of lists only in the web client, whose store has a slice for it. */
export const getIgnoredZoneInFilter = (_state: RootState): readonly string[] | undefined => undefined;

// Trees
export const getTrees = field('taskTreeReducer.trees', noItems, anyEmpty);
export const getExpanded = field('taskTreeReducer.expanded', noEntries, anyEmpty);
export const getSearchExpanded = field('taskTreeReducer.searchExpanded');
export const getFavoriteTrees = field('favoriteReducer.favoriteTrees');

/**
 * Only the first tree counts. An empty list of trees gives null, which findTask accepts.
 */
export const getRootIdOfTree = (state: RootState): string | null => getTrees(state)[0]?.rootId ?? null;

/** The strip colour of the task that the outline is rooted at. */
export function getHeaderColor(state: RootState): string | undefined {
  // Looked up through findTask rather than in the tree, so the root may be an active or a
  // completed task. Without a root id or a matching task it is undefined.
  const root = findTask(state, getRootIdOfTree(state));
  // The task's own colour goes before the inherited one. An empty text counts as no colour and
  // falls through to the next.
  return getTaskSbColor(root) || getTaskInheritedConfigsSbColor(root) || undefined;
}

// Events
export const getFilteredEvents = field('eventReducer.filteredEvents', noItems, anyEmpty);
export const getSearchedEvents = field('eventReducer.searchedEvents', noItems, anyEmpty);
export const getBundleId = field('eventReducer.bundleId', null);
