/*
 * Turns what a query of tasks has brought into one payload for the store: the lists, trees and
 * counts that the screens show. Active and completed tasks enter through separate functions that
 * share one path: the lists are updated first, then the reducer is run on them ahead of time, and
 * the trees are built from that future state. Lists that didn't change have to stay the same
 * objects, because identity helps to decide whether a tree is rebuilt. Tasks that neither query
 * has any more are taken out by an operation of its own.
 */
import type { Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import {
  getBreadCrumbsStack,
  getEnableSearch,
  getFilteredDataForPopup,
  getFilteredTasks,
  getInboxNodeId,
  getRootNodeId,
  getSearchedTasks,
  getToggleFilter,
} from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListenerPayload } from '@/core/store/actions';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { rootReducer } from '@/core/store/rootReducer';
import type { ListRow, RootState } from '@/core/store/state';
import { keepList } from '@/core/utils/equality';
import { changesBetweenLists } from '@/queries/listChanges';
import { inTrashTask } from '@/queries/taskPredicates';
import { getActiveTasksMap, getFavoriteTasks, getTaskList, isVoidTask } from '@/queries/tasks';
import { populateFavoriteTrees, populateSearchTrees, populateTrees } from '@/queries/trees';
import { isTaskStatusBarActive } from '@/queries/views';
import type { Arrival } from './listen';
import {
  refreshBreadCrumbs,
  updateFavoriteTasks,
  updateFilteredTasks,
  updateFilterRows,
  updateSearchedTasks,
} from './taskLists';

/**
 * Removed tasks are not handed to the favourites: one that leaves this query may only have been
 * completed, and a completed favourite stays. dropDeletedTasks takes out those that are really
 * gone.
 */
export function deriveFromActiveTasks(arrival: Arrival<Task>): ListenerPayload {
  const { state, added, modified, removed } = arrival;
  reportMissingRoots(state, removed);
  return {
    ...manageStoreListAccordingWithChanges(arrival, {
      favoriteTasks: updateFavoriteTasks(getFavoriteTasks(state), [...added, ...modified]),
    }),
    inboxCount: countInbox(arrival),
    activeQueryHasTrashed: hasTrashed(arrival),
  };
}

/** By the list of active tasks that was counted. */
const inboxCounts = new WeakMap<readonly Task[], { readonly inboxId: string; readonly count: number }>();

/** Carries the former count on, which spares a look at the ancestors of every task. */
function countInbox({ state, former, ordered }: Arrival<Task>): number {
  const inboxId = getInboxNodeId(state);
  // Nothing is remembered here, so the first arrival with a known inbox counts in full.
  if (!inboxId) return 0;
  const isInInbox = (task: Task) => Boolean(task.ancestors?.includes(inboxId)) && !inTrashTask(task);
  const before = former.firestore.ordered.tasks ?? noItems;
  const known = inboxCounts.get(before);
  // A former count holds only for the same list object and the same inbox; otherwise the whole
  // list is counted anew.
  let count = known?.inboxId === inboxId ? known.count : undefined;
  if (count === undefined) count = ordered.filter(isInInbox).length;
  else {
    // A task moved into the inbox adds 1, one that goes from there to the trash takes 1 away, and
    // one that is only renamed gives 1 - 1 = 0.
    for (const change of changesBetweenLists(before, ordered, isInInbox).values()) {
      count += (change.after ? 1 : 0) - (change.before ? 1 : 0);
    }
  }
  inboxCounts.set(ordered, { inboxId, count });
  return count;
}

export function deriveFromCompletedTasks(arrival: Arrival<Task>): ListenerPayload {
  const { lastCompletedTask } = ShareCodeValues;
  // Kept any longer, it would pass for loaded once it has left the store again.
  if (arrival.added.some(({ id }) => id === lastCompletedTask?.id)) ShareCodeValues.lastCompletedTask = null;
  return {
    ...manageStoreListAccordingWithChanges(arrival),
    completedQueryHasTrashed: hasTrashed(arrival),
  };
}

/**
 * Looks through the whole list, not just the arrived tasks, as the last trashed one may have left.
 * Each query has its own flag, so neither overwrites the other's answer.
 */
const hasTrashed = ({ ordered, state }: Arrival<Task>): boolean =>
  ordered.some((task) => task.inTrash && !isVoidTask(task, state));

function reportMissingRoots(state: RootState, removed: readonly Task[]): void {
  const tasks = getActiveTasksMap(state);
  const isMissing = (id: string | null | undefined) => Boolean(id && !tasks[id]);
  // An id that isn't set doesn't count as missing, so nothing is logged while the user's root and
  // inbox are still unknown.
  if (!isMissing(getRootNodeId(state)) && !isMissing(getInboxNodeId(state))) return;
  Logger.logInfo('deriveFromActiveTasks', null, 'root_or_inbox_does_not_loaded', {
    removed: removed.map(({ id }) => id),
  });
}

/** What the screens show of the tasks, each part the same object where the arrived tasks don't touch it. */
function manageStoreListAccordingWithChanges(
  { state, added, modified, removed, isFirstLoad }: Arrival<Task>,
  ofActiveTasks: Pick<ListenerPayload, 'favoriteTasks'> = {},
): ListenerPayload {
  ShareCodeValues.lastUpdateTimestampInData = Date.now();
  const arrived = [...added, ...modified];
  const lists: ListenerPayload = {
    ...ofActiveTasks,
    filteredTasks: updateFilteredTasks(state, arrived, removed),
    searchedTasks: updateSearchedTasks(getSearchedTasks(state), arrived),
    filteredDataForPopup: updateFilterRows(getFilteredDataForPopup(state), arrived),
    breadCrumbsStack: refreshBreadCrumbs(getBreadCrumbsStack(state), arrived),
  };
  return { ...lists, ...refreshTrees(state, lists, isFirstLoad), isFirstLoad };
}

function refreshTrees(state: RootState, lists: ListenerPayload, isFirstLoad = false): ListenerPayload {
  // The reducer is called without a dispatch: selectors can read the state as it will be, and
  // lists and trees can go to the store together.
  const next = rootReducer(state, { type: ActionType.LISTENER_RESPONSE, payload: lists });
  const favorites = getFavoriteTasks(next);
  const isOutlineOld =
    isFirstLoad ||
    !next.taskTreeReducer.trees ||
    getFilteredTasks(next) !== getFilteredTasks(state) ||
    // Then it also shows tasks that aren't listed, for the way to those that are.
    isTaskStatusBarActive(getToggleFilter(next));
  // Spreading false adds no key, so a tree that needn't be rebuilt is left out of the payload.
  return {
    // A first load ends a search.
    ...(getEnableSearch(next) && !isFirstLoad
      ? { trees: populateSearchTrees(next, getSearchedTasks(next)).trees }
      : isOutlineOld && populateTrees(next)),
    ...((isFirstLoad || favorites !== getFavoriteTasks(state)) && populateFavoriteTrees(next, favorites)),
  };
}

/**
 * A task that left one query without turning up in the other is gone: deleted on another device, or created by
 * a write that was refused.
 */
export const dropDeletedTasks = (): Operation => (dispatch, getState) => {
  // Between the answers of the two queries a moving task is in neither, so running this too early
  // would take it for deleted.
  const state = getState();
  const ids = new Set(getTaskList(state).map(({ id }) => id));
  const isLoaded = ({ id, task }: ListRow) => ids.has(task?.id ?? id ?? '');
  // The former rows go in as well, so that a list without losses can stay the same object and
  // spare its trees.
  const loadedOf = <Row extends ListRow>(rows: readonly Row[]) => keepList(rows, rows.filter(isLoaded));
  const listed: readonly ListRow[] = [
    ...getFilteredTasks(state),
    ...getSearchedTasks(state),
    ...getFavoriteTasks(state),
    ...getFilteredDataForPopup(state),
  ];
  if (listed.every(isLoaded)) return;
  const lists = {
    filteredTasks: loadedOf(getFilteredTasks(state)),
    searchedTasks: loadedOf(getSearchedTasks(state)),
    favoriteTasks: loadedOf(getFavoriteTasks(state)),
    filteredDataForPopup: loadedOf(getFilteredDataForPopup(state)),
  };
  dispatch({ type: ActionType.LISTENER_RESPONSE, payload: { ...lists, ...refreshTrees(state, lists) } });
};
