import type { Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getDefaultPriorityLevel, getRootNodeId } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { MAX_GAP, MIN_GAP } from '@/model/tree/treeOrder';
import type { Documents } from '@/platform/documents/types';
import {
  getOptionsOfSearchPriority,
  getPriorityLevelOfItem,
  getPriorityOfItem,
  getSessionOfItem,
  getTaskOfItem,
  type PriorityItem,
  type PrioritySearchOptions,
  sortWithPriority,
} from '@/queries/priorities/items';
import { getLevelOfNumber, getStartNumberOfPriorityLevel, isInLevel } from '@/queries/priorities/numbers';
import { getTasksWithSpecialPriority, queryTaskInRelativeOrderCriteria } from '@/queries/priorities/tasks';
import { find } from '@/queries/tasks';
import { type Numbering, type PriorityChange, updatePriorities } from './writes';

/** Nothing where the window lacks a bound. The numbers of sessions are not searched. */
export function getTaskInRelativeOrderCriteria(
  state: RootState,
  { maxValue, minValue, findingMaxValue }: PrioritySearchOptions,
): Task | null {
  if (!maxValue || !minValue) return null;
  return queryTaskInRelativeOrderCriteria(null, state, maxValue, minValue, findingMaxValue);
}

/** The task next to the item within its level, whether a list shows it or not. */
export const findNeighbour = (state: RootState, item: PriorityItem, isBefore: boolean): Task | null =>
  getTaskInRelativeOrderCriteria(state, getOptionsOfSearchPriority(item, null, isBefore));

export const getNumber = (item: PriorityItem | null | undefined): number => getPriorityOfItem(item) ?? 0;

/** The spacing of `count` items between the two. */
export const getPriorityGapBetween = (a: PriorityItem, b: PriorityItem, count: number): number =>
  Math.round(Math.abs(getNumber(b) - getNumber(a)) / (count + 1));

/** Numbers the level of `searchItem` anew, and puts the item at its start or beside its last member. */
export function reOrderPriorityLevelList(
  state: RootState,
  documents: Documents,
  item: PriorityItem,
  searchItem: PriorityItem | null | undefined,
  sortFromStart: boolean,
): PriorityChange {
  Logger.logError('reOrderPriorityLevelList', null, 'need_to_reorder_priority_level_called', {
    item: getTaskOfItem(item)?.id,
    searchItem: searchItem && getTaskOfItem(searchItem)?.id,
    sortFromStart,
  });
  if (!searchItem) return { tasks: {} };
  const level = getPriorityLevelOfItem(searchItem);
  const members = [...getTasksWithSpecialPriority(state, level)].sort(sortWithPriority);
  const root = level === getDefaultPriorityLevel(state) ? find(getRootNodeId(state), state) : undefined;
  if (root && !members.includes(root)) members.unshift(root);

  const first = getStartNumberOfPriorityLevel(level) + Date.now();
  const numbers = members.flatMap((member, index): Numbering[] =>
    member.zentConfig?.priority ? [[member, first + (index + 1) * MAX_GAP]] : [],
  );
  numbers.push([item, sortFromStart ? first : first + members.length * MAX_GAP]);
  const { needToCallServer, ...changes } = updatePriorities(state, documents, numbers);
  return changes;
}

/** Items that are numbered anew to make room for the first of them. */
export interface Stretch {
  readonly newReorderList: readonly PriorityItem[];
  readonly gap: number;
  /** The first item stands one gap away from it. */
  readonly basePriority: number;
  /** The numbers are counted downwards. */
  readonly basePriorityIsMax: boolean;
}

/** Takes in one neighbour of the anchor after the other, until there is room for all of them. */
export function prepareGapAndNewReorderList(
  state: RootState,
  item: PriorityItem,
  anchor: PriorityItem,
  basePriorityIsMax: boolean,
): Stretch {
  const direction = basePriorityIsMax ? -1 : 1;
  const basePriority = getNumber(anchor) + direction * MIN_GAP;
  const newReorderList = [item, anchor];
  let bound = findNeighbour(state, anchor, basePriorityIsMax);
  while (bound) {
    const gap = Math.floor((direction * (getNumber(bound) - basePriority)) / (1 + newReorderList.length));
    if (gap >= MIN_GAP) return { newReorderList, gap, basePriority, basePriorityIsMax };
    // The item has left its former place.
    if (!isSameItem(bound, item)) newReorderList.push(bound);
    bound = findNeighbour(state, bound, basePriorityIsMax);
  }
  return { newReorderList, gap: MAX_GAP, basePriority, basePriorityIsMax };
}

const isSameItem = (task: Task, item: PriorityItem): boolean =>
  !getSessionOfItem(item) && getTaskOfItem(item)?.id === task.id;

/** The same with the items that the list shows above the first one. */
function prepareStretchInList(item: PriorityItem, above: readonly PriorityItem[]): Stretch {
  const level = getPriorityLevelOfItem(above.at(-1));
  const basePriority = getNumber(above.at(-1)) - MIN_GAP;
  const newReorderList = [item];
  const getGapTo = (bound: number) => Math.floor((basePriority - bound) / (1 + newReorderList.length));
  const withGap = (gap: number) => ({ newReorderList, gap, basePriority, basePriorityIsMax: true });
  for (const other of [...above].reverse()) {
    if (getPriorityLevelOfItem(other) !== level) {
      const room = getGapTo(getStartNumberOfPriorityLevel(level));
      return withGap(Math.max(1, Math.min(MAX_GAP, room)));
    }
    const gap = getGapTo(getNumber(other));
    if (gap >= MIN_GAP) return withGap(gap);
    newReorderList.push(other);
  }
  return withGap(MIN_GAP);
}

/** Makes room for the item at the index, which has none between its neighbours. */
export function reOrderInUserList(
  state: RootState,
  documents: Documents,
  list: readonly PriorityItem[],
  index: number,
  previous: PriorityItem,
  next: PriorityItem,
): PriorityChange {
  const item = list[index];
  if (!item) return {};
  const isAtAnEnd = index === 0 || index === list.length - 1;
  const stretch = isAtAnEnd
    ? prepareGapAndNewReorderList(state, item, index === 0 ? previous : next, index === 0)
    : prepareStretchInList(item, list.slice(0, index));
  return applyPriorityOnReorderList(state, documents, stretch);
}

/** An item whose number would leave the level keeps the one that it has. */
export function applyPriorityOnReorderList(
  state: RootState,
  documents: Documents,
  { newReorderList, ...spacing }: Stretch,
): PriorityChange {
  const { gap, basePriority, basePriorityIsMax } = spacing;
  const level = getLevelOfNumber(basePriority);
  const numbers = newReorderList.flatMap((item, index): Numbering[] => {
    const priority = basePriority + (basePriorityIsMax ? -gap : gap) * (index + 1);
    if (isInLevel(priority, level)) return [[item, priority]];
    const details = { newReorderList: newReorderList.length, ...spacing, priority };
    Logger.logError('applyPriorityOnReorderList', null, 'quota_exceeded', details);
    return [];
  });
  return updatePriorities(state, documents, numbers);
}
