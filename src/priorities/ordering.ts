/*
 * Turns a position in a list into a priority number and returns the changes that store it; the
 * given state is only read. A smaller number stands higher. A drop looks for the two neighbours,
 * reads their current numbers from the state and takes a number between them. An open end leads to
 * the top or bottom of a level, and where no room is left the work passes to the renumbering in
 * `./spacing`.
 */
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { MAX_GAP } from '@/model/tree/treeOrder';
import type { Documents } from '@/platform/documents/types';
import {
  calculatePriorityAfterUpdatingPriorityLevel,
  getOptionsOfSearchPriority,
  getPriorityLevelOfItem,
  getPriorityOfItem,
  getSessionOfItem,
  getTaskOfItem,
  type PriorityItem,
} from '@/queries/priorities/items';
import { isInLevel } from '@/queries/priorities/numbers';
import { find } from '@/queries/tasks';
import {
  findNeighbour,
  getNumber,
  getPriorityGapBetween,
  getTaskInRelativeOrderCriteria,
  reOrderInUserList,
  reOrderPriorityLevelList,
} from './spacing';
import { type PriorityChange, updatePriorityForItem } from './writes';

type MaybeItem = PriorityItem | null | undefined;

const _addInTopOrBottom =
  (toTop: boolean) =>
  (
    state: RootState,
    documents: Documents,
    item: PriorityItem,
    level: number | null | undefined,
    referenceItem?: MaybeItem,
    staysUnplanned?: boolean,
  ): PriorityChange | undefined => {
    // A level of 0 counts as missing too. The undefined result means that nothing is written.
    if (!level) {
      Logger.logError('addToTopOfPriorityLevel', getTaskOfItem(item)?.id, 'calculate_priority_failed');
      return undefined;
    }
    const write = (priority: number | null) =>
      updatePriorityForItem(state, documents, item, priority, staysUnplanned);
    const outermost = getTaskInRelativeOrderCriteria(state, getOptionsOfSearchPriority(null, level, !toTop));
    if (!outermost) return write(calculatePriorityAfterUpdatingPriorityLevel(item, level));

    // The search does not cover the numbers of sessions, so the reference item brings its own.
    // With 5000 found and a reference at 4000, the top counts down from 4000 and the bottom up
    // from 5000. Without a reference both edges are the same.
    const edges = [getNumber(outermost), getPriorityOfItem(referenceItem) ?? getNumber(outermost)];
    const priority = toTop ? Math.min(...edges) - MAX_GAP : Math.max(...edges) + MAX_GAP;
    // A step past the level's limit would move the item to another level, so the level is numbered
    // anew instead.
    return isInLevel(priority, level)
      ? write(priority)
      : reOrderPriorityLevelList(state, documents, item, outermost, toTop);
  };

/** Before, or behind, all tasks of the level and the reference item. Nothing without a level. */
export const addToTopOfPriorityLevel = _addInTopOrBottom(true);
export const addToBottomOfPriorityLevel = _addInTopOrBottom(false);

/**
 * Numbers the item that was dropped at the index of a list in the order of priorities. The level counts only
 * where the list holds nothing else.
 */
export function moveTaskInPriorityList<Item extends PriorityItem>(
  state: RootState,
  documents: Documents,
  index: number,
  list: readonly Item[],
  level?: number | null,
): PriorityChange & { readonly droppedItem: Item | undefined } {
  const droppedItem = list[index];
  if (!droppedItem) return { droppedItem };
  // A single item has no neighbour to read a level from. Without a level the result is falsy, and
  // the return below spreads an empty object in its place.
  const changes =
    list.length === 1
      ? level && addToBottomOfPriorityLevel(state, documents, droppedItem, level)
      : placeInList(state, documents, droppedItem, list, index);
  return { ...(changes || {}), droppedItem };
}

function placeInList(
  state: RootState,
  documents: Documents,
  item: PriorityItem,
  list: readonly PriorityItem[],
  index: number,
): PriorityChange | undefined {
  // At the ends of the list one index points outside it, and that undefined marks the open side.
  // The other side is set, because the caller passes lists of two or more.
  const place = findPlace(state, item, list[index - 1], list[index + 1]);
  const previous = refresh(state, place.previous);
  const next = refresh(state, place.next);
  if (!previous) return addToTopOfPriorityLevel(state, documents, item, getPriorityLevelOfItem(next));
  if (!next) return addToBottomOfPriorityLevel(state, documents, item, getPriorityLevelOfItem(previous));
  // The item already stands strictly between both, so nothing has to be written. An equal number
  // is not enough.
  if (getNumber(item) > getNumber(previous) && getNumber(item) < getNumber(next)) return undefined;

  // With a count of 1 this is half the distance, rounded: 100 and 110 give 5, and so 105. 100 and
  // 102 give 1, which is too little, and neighbours are moved.
  const gap = getPriorityGapBetween(previous, next, 1);
  if (gap < 2 || place.isTie) return reOrderInUserList(state, documents, list, index, previous, next);
  const isAtBoundary = getPriorityLevelOfItem(previous) !== getPriorityLevelOfItem(next);
  // Half the way between two levels could be far from both neighbours, so the step is capped and
  // the item stays close to the one it is counted from.
  const step = isAtBoundary ? Math.min(gap, MAX_GAP) : gap;
  const priority = place.countsFromNext ? getNumber(next) - step : getNumber(previous) + step;
  return updatePriorityForItem(state, documents, item, priority);
}

interface Place {
  readonly previous: MaybeItem;
  readonly next: MaybeItem;
  /**
   * Counted down from `next` instead of up from `previous`. Within one level this changes no more
   * than the rounding; between two levels it decides which neighbour the item stays close to.
   */
  readonly countsFromNext?: boolean;
  /** The list shows both with the same number. */
  readonly isTie?: boolean;
}

/** The item goes next to the neighbour on the side that it came from, past whatever the list hides. */
function findPlace(state: RootState, item: PriorityItem, previous: MaybeItem, next: MaybeItem): Place {
  if (previous && next && getNumber(previous) === getNumber(next)) return { previous, next, isTie: true };
  // An item with 500 dropped between 100 and 200 came from behind. If a hidden task has 150, that
  // one becomes `previous`, and the item gets 175. The search stays within the level of `next`,
  // hence the fallback to the neighbour in the list.
  if (next && (!previous || getNumber(item) >= getNumber(next))) {
    return { previous: findNeighbour(state, next, true) ?? previous, next, countsFromNext: true };
  }
  if (previous && (!next || getNumber(item) <= getNumber(previous))) {
    return { previous, next: findNeighbour(state, previous, false) ?? next };
  }
  return { previous, next };
}

/** The list can be older than the last change. */
function refresh(state: RootState, item: MaybeItem): MaybeItem {
  const task = item && find(getTaskOfItem(item)?.id, state);
  if (!item || !task) return item;
  const session = getSessionOfItem(item);
  if (!session) return task;
  // The stored exception is spread last, so its number wins over the one that the list still
  // carries.
  return { task, sessionProps: { ...session, ...getSessionProps(task, session.sessionId).exception } };
}
