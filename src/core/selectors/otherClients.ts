/*
 * Gives screens the readers that the web client's store also answers, along with small helpers for
 * tasks, plans, trees and popups. Readers made with absent ignore the state and answer a constant;
 * those made with field take a path into the root state. The popup readers all come from
 * popUpArgument and need a popup key besides the state. Tasks by id go through getTaskById, so
 * they are found wherever findTask looks. The one thing kept outside the store is a cache of
 * stripped tree items, held by the identity of the stored item.
 */
import { type Collected, recordsOfDocuments } from '@/core/arrival/takeIn';
import type { Plan, Task } from '@/core/documents';
import { anyEmpty, gettersOf, noEntries, noItems } from '@/core/getters/field';
import type { PopUpKey } from '@/core/popups/arguments';
import type { ById, PlansById, RootState, StoredRecord, Tree, TreeItem } from '@/core/store/state';
import type { QuerySnapshot } from '@/platform/documents/types';
import { getTaskById } from './documents';
import { getPopUpArgs, getPopUpIsOpen, popUpArgument } from './popups';
import { orderToData } from './snapshots';

/** A field of a slice that only the web client's store has. Here its reader always gets the default. */
const absent =
  <Value>(value: Value) =>
  (_state: RootState): Value =>
    value;

export const getShowSearchResultInFlatList = absent<boolean | undefined>(undefined);
export const getColorOption = absent<unknown>(undefined);
export const getNavCollapsed = absent<boolean | undefined>(undefined);
export const getIntegrationReducerMessage = absent<string | undefined>(undefined);
export const getIsAsanaConnected = absent<boolean | undefined>(undefined);
export const getIntegrationReducerAsanaConfigs = absent<unknown>(undefined);
/**
 * The shared noItems is passed rather than a new array, so each call answers the same object and a
 * comparison by reference sees no change.
 */
export const getAsanaWorkspaces = absent(noItems);
export const getAsanaSelectedWorkspace = absent(noEntries);
export const getAsanaCustomFields = absent(noItems);
export const getAsanaFilteredProjectsList = absent<readonly unknown[] | undefined>(undefined);
export const getAsanaStatus = absent<string | null>(null);
export const getAsanaShowOnlyConnectedProjects = absent<boolean | undefined>(undefined);
export const getAsanaHideArchivedProjects = absent<boolean | undefined>(undefined);

const field = gettersOf<RootState>();

export const getOnBoardingInProgress = field('applicationReducer.onBoardingInProgress', null);

/**
 * Compared with true, so a missing slice or an unset flag reads as not in progress.
 */
export const isValidationInProgress = (state: RootState): boolean =>
  state.applicationReducer?.validationInProgress === true;

export const getBoardTimeMaps = field('applicationReducer.boardTimeMaps', noItems);
export const getCherryPickMode = field('applicationReducer.cherryPickMode');
export const getAwaitingPrepareKanbanData = field('applicationReducer.awaitingPrepareKanbanData', false);
export const getCalendarCurrentDate = field('applicationReducer.calendarCurrentDate');
export const getHeatMapType = field('applicationReducer.heatMapType');
export const getFavoriteTasks = field('taskReducer.favoriteTasks');
export const getInboxCount = field('taskReducer.inboxCount');

/**
 * The first entry with the reason wins. Null stands both for no such entry and for an entry
 * without a task.
 */
export const getSelectedTask = (state: RootState, selectReason: string): Task | null =>
  state.taskReducer?.selectedTasks?.find((selected) => selected.taskSelectReason === selectReason)?.task ??
  null;

export const getSearchTerm = field('filterReducer.searchTerm');
export const getToggleTimeMapFilter = field('filterReducer.timeMapFilter');

/**
 * Weak keys let an entry go together with its stored item, so the cache needs no clearing when
 * trees are replaced.
 */
const plainItems = new WeakMap<TreeItem, TreeItem>();

/**
 * The tree item without what the list remembers about its row, so that hovering redraws nothing. The same
 * object for as long as the stored item stays the same.
 */
export function getItem(trees: readonly Tree[] | null | undefined, id: string): TreeItem | undefined {
  // The first tree that has the id decides. An id in two trees is never looked up in the second,
  // even if the first one's item turns out to have no document.
  const item = trees?.find((tree) => tree.items[id])?.items[id];
  // An item without its document counts as not found, and nothing is cached for it.
  if (!item?.data?.fireStoreData) return undefined;
  // Only data is cut down; the item's other fields are copied as they are. The cache goes by the
  // identity of the stored item, so reducers must replace an item to change it: one altered in
  // place would still give the earlier copy.
  const plain = plainItems.get(item) ?? { ...item, data: { fireStoreData: item.data.fireStoreData } };
  plainItems.set(item, plain);
  return plain;
}

/**
 * The task id comes first and the state second, unlike in getTaskById. A task that is not found
 * gives the same shared empty list as one without attachments.
 */
export const getTaskAttachments = (taskId: string, state: RootState): NonNullable<Task['attachments']> =>
  getTaskById(state, taskId)?.attachments ?? noItems;

/**
 * Just the one field that the reader below needs. That reader starts from an object holding the
 * accounts, not from the root state, and the object may be null.
 */
interface ConnectedAccounts {
  readonly connectedCalendarAccounts?: readonly unknown[] | null;
}

export const getConnectedCalendarAccounts = gettersOf<ConnectedAccounts | null | undefined>()(
  'connectedCalendarAccounts',
  noItems,
  anyEmpty,
);

export const getUserLastScheduleTime = field('authReducer.user.schedulingInfo.lastScheduleTime');
export const getUserUseNLP = field('authReducer.user.useNLP', false);
export const getUserAsanaInfo = field('authReducer.user.asanaInfo', noEntries);
export const getScreenWidth = field('mobileApplicationReducer.dimensions.screenWidth');
export const getScreenHeight = field('mobileApplicationReducer.dimensions.screenHeight');
export const getTaskParent = field('mobileApplicationReducer.taskParent', null);

/**
 * Object.values takes a list and a map alike. For a list the first is index 0; for a map it is the
 * first key in the object's own order, not the plan created first. An empty or missing collection
 * gives null.
 */
export function getDirectPlansFirstItem(plans: PlansById | readonly Plan[] | null | undefined): Plan | null {
  return Object.values(plans ?? noEntries)[0] ?? null;
}

/**
 * Counts keys and not values: { name: undefined } is a change, while {}, null and undefined are
 * none.
 */
export const isChangesEmpty = (changes: object | null | undefined): boolean =>
  Object.keys(changes ?? noEntries).length === 0;

/**
 * Boolean turns a missing task or list into false, so callers never get null or undefined from the
 * chain.
 */
export const checkIsInSearchResult = (
  task: Task | null | undefined,
  ids: readonly string[] | null | undefined,
): boolean => Boolean(task && ids?.includes(task.id));

/** Null, not an empty map, when the query found nothing: the listeners tell the two apart. */
export function dataByIdSnapshotWithId<Name extends keyof Collected>(
  collection: Name,
  snapshot: QuerySnapshot,
): ById<Collected[Name]> | null {
  // The records are made first and then filed under their ids, so the order of the query is not
  // kept as such. Unchanged documents keep their records from one snapshot to the next, though the
  // map around them is new each time.
  const records = recordsOfDocuments(collection, snapshot.documents);
  return records.length > 0 ? orderToData(records) : null;
}

/**
 * The document is spread after the key, so an id of its own wins over the key it is filed under;
 * the key fills in only where the document has none. Each call builds a new list and new objects,
 * so the result can't be compared by reference.
 */
export const dataToOrder = <Document extends object>(
  data: ById<Document> | null | undefined,
): readonly (Document & StoredRecord)[] =>
  Object.entries(data ?? {}).map(([id, document]) => ({ id, ...document }));

export const getClipboardTaskIds = field('applicationReducer.clipboardTaskIds', noItems);

/**
 * Closed popups keep their entries, so the open ones are counted and not the keys. With entries
 * for two popups and only this one open the count is 1 and the answer true; with both open it is 2
 * and false. The first test makes sure that the one counted is this popup.
 */
export const isOnlyOpen = (key: PopUpKey, state: RootState): boolean =>
  getPopUpIsOpen(state, key) &&
  Object.values(getPopUpArgs(state)).filter((entry) => entry?.isOpen).length === 1;

/**
 * One function for all calls, so that the fallback of getPopUpOnTaskDelete keeps its identity
 * between renders.
 */
const doNothing = (): void => {};

export const getPopUpSearchingTerm = popUpArgument('searchingTerm');
export const getPopUpIsFilterObjectOnly = popUpArgument('filterObjOnly', false);
export const getPopUpIsMoveTask = popUpArgument('isMoveTask', false);
export const getPopUpIsJumpTo = popUpArgument('isJumpTo', false);
export const getPopUpAnchorElId = popUpArgument('anchorElId');
export const getPopUpAnchorEl = popUpArgument('anchorEl');
export const getPopUpDisableRealTime = popUpArgument('disableRealTime');
export const getPopUpType = popUpArgument('type');
/**
 * With a function as the fallback, the result can be called without a test when the popup was
 * opened without this argument.
 */
export const getPopUpOnTaskDelete = popUpArgument('onTaskDelete', doNothing);
export const getPopUpTaskSelectReason = popUpArgument('taskSelectReason');
export const getPopUpIsTag = popUpArgument('isTag');
export const getPopUpIsBudget = popUpArgument('isBudget');
export const getPopUpIsTimeMap = popUpArgument('isTimeMap');
export const getPopUpSessionId = popUpArgument('sessionId');
export const getPopUpUniqueKey = popUpArgument('uniqueKey');
export const getPopUpInitialStartDate = popUpArgument('initialStartDate');
export const getPopUpInitialEndDate = popUpArgument('initialEndDate');
export const getPopUpPlanId = popUpArgument('planId');
export const getPopUpTaskIds = popUpArgument('taskIds');
export const getPopUpIsMultiSelect = popUpArgument('isMultiSelect');
export const getPopUpBoardObject = popUpArgument('boardObject');
export const getPopUpIsEventSkipped = popUpArgument('isEventSkipped');
export const getPopUpRecurringPlanId = popUpArgument('recurringPlanId');
export const getPopUpIsTreeHeader = popUpArgument('isTreeHeader');
export const getPopUpReplaceItemId = popUpArgument('replaceItemId');
export const getPopUpShouldLoadData = popUpArgument('shouldLoadData');
export const getPopUpMediaUrl = popUpArgument('mediaUrl');
export const getPopUpIsMovie = popUpArgument('isMovie');
export const getPopUpFileName = popUpArgument('fileName');
