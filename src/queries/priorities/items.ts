import type { SessionException, Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListRow } from '@/core/store/state';
import { comparatorForTreeOrder } from '@/queries/sorting';
import {
  getEndNumberOfPriorityLevel,
  getLevelOfNumber,
  getStartNumberOfPriorityLevel,
  moveToLevel,
} from './numbers';

/** A task, or a row that shows one. The row of a session can carry a number of the session's own. */
export type PriorityItem = Task | ListRow;

/** Stands in where neither the item nor the user has a level. */
const fallbackLevel = 2;

const isTask = (item: PriorityItem): item is Task => !('task' in item);
export const getTaskOfItem = (item: PriorityItem) => (isTask(item) ? item : item.task);
export const getSessionOfItem = (item: PriorityItem): SessionException | null | undefined =>
  isTask(item) ? undefined : item.sessionProps;

export const getPriorityOfItem = (item: PriorityItem | null | undefined): number | undefined =>
  (item && (getSessionOfItem(item)?.priority || getTaskOfItem(item)?.priority)) || undefined;

export function getPriorityLevelOfItem(item: PriorityItem | null | undefined): number {
  const priority = getPriorityOfItem(item);
  return priority ? getLevelOfNumber(priority) : fallbackLevel;
}

export interface LevelOfItem {
  readonly inherited: boolean;
  readonly level: number;
}

/**
 * The level that the user set on the item or that it takes over, for the editors. With `noDefault` the result
 * is an empty record where neither is there.
 */
export function getPriorityLevelOfItemWithInheritance(
  item: PriorityItem | null | undefined,
  noDefault?: boolean | null,
): LevelOfItem | Readonly<Record<string, never>> | null {
  if (!item) return null;
  const task = getTaskOfItem(item);
  const own = getSessionOfItem(item)?.priority || task?.zentConfig?.priority;
  if (own) return { inherited: false, level: getLevelOfNumber(own) };
  const inherited = task?.inheritedConfigs?.priority;
  if (inherited) return { inherited: true, level: getLevelOfNumber(inherited) };
  if (noDefault) return {};
  return {
    inherited: true,
    level: ShareCodeValues.user?.schedulingPrefs?.defaultPriorityLevel || fallbackLevel,
  };
}

/** The item's number with its place kept, in another level. Null where the item has no number. */
export function calculatePriorityAfterUpdatingPriorityLevel(
  item: PriorityItem | null | undefined,
  level: number | null | undefined,
): number | null {
  const priority = getPriorityOfItem(item);
  return priority && level ? moveToLevel(priority, level) : null;
}

const compare = <Value extends number | string>(a: Value, b: Value): number => Number(a > b) - Number(a < b);

/** The sessions of one task follow it, in the order of these texts. */
function getSessionKey(item: PriorityItem): string {
  const sessionId = getSessionOfItem(item)?.sessionId;
  return `${sessionId?.start ?? ''}${sessionId?.number || ''}`;
}

/** Items without a number come last. Tasks that inherit one number stand in tree order. */
export function sortWithPriority(a: PriorityItem, b: PriorityItem): number {
  return (
    compare(getPriorityOfItem(a) ?? Infinity, getPriorityOfItem(b) ?? Infinity) ||
    comparatorForTreeOrder(getTaskOfItem(a), getTaskOfItem(b)) ||
    compare(getSessionKey(a), getSessionKey(b))
  );
}

/** Where to look for the number next to an item's: strictly between the two values. */
export interface PrioritySearchOptions {
  /** The largest number there is wanted, not the smallest. */
  readonly findingMaxValue: boolean;
  readonly minValue?: number;
  readonly maxValue?: number;
  /** Set where both bounds are known. */
  readonly isValid?: true;
}

/** The part of the item's level before it, or behind it, or else the whole of the given level. */
export function getOptionsOfSearchPriority(
  item: PriorityItem | null | undefined,
  level: number | null | undefined,
  findingMaxValue: boolean,
): PrioritySearchOptions {
  const searchedLevel = item ? getPriorityLevelOfItem(item) : level;
  if (!searchedLevel) return { findingMaxValue };
  const start = getStartNumberOfPriorityLevel(searchedLevel);
  const end = getEndNumberOfPriorityLevel(searchedLevel);
  const minValue = item && !findingMaxValue ? getPriorityOfItem(item) : start;
  const maxValue = item && findingMaxValue ? getPriorityOfItem(item) : end;
  return {
    findingMaxValue,
    ...(minValue && { minValue }),
    ...(maxValue && { maxValue }),
    ...(minValue && maxValue && { isValid: true }),
  };
}
