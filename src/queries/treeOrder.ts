import type { Task } from '@/core/documents';
import type { TreeItem } from '@/core/store/state';

/** The digits that each level of the tree takes in a key. */
const DIGITS_OF_LEVEL = 7;
/** Twenty levels. Filled up with zeros, a task's key stands before those of its descendants, which extend it. */
const DIGITS_OF_KEY = 20 * DIGITS_OF_LEVEL;

type Placed = Pick<Task, 'order' | 'parentTreeOrder'>;
/** A task, or the row of a tree that shows one. */
type PlacedItem = Placed | Pick<TreeItem, 'data'>;

/** What a task's children have as their `parentTreeOrder`: the orders from the top of the tree down to the task. */
export const calculateParentTreeOrder = (
  order: number | null | undefined,
  parentTreeOrder: string | null | undefined,
): string => (order ? (parentTreeOrder ?? '') + String(order).padStart(DIGITS_OF_LEVEL, '0') : '');

/** No value for a task without a place in the tree. */
export const getTreeOrderOfTask = (task: Placed | null | undefined): string | undefined =>
  (task?.parentTreeOrder && calculateParentTreeOrder(task.order, task.parentTreeOrder)) || undefined;

/** Tasks without an order come first, those without a parent's key last. */
function sortKeyOf(item: PlacedItem | null | undefined): string {
  const { order, parentTreeOrder }: Placed = (item && 'data' in item ? item.data.fireStoreData : item) ?? {};
  const key = calculateParentTreeOrder(order, parentTreeOrder);
  return key && (typeof parentTreeOrder === 'string' ? '' : '~') + key.padEnd(DIGITS_OF_KEY, '0');
}

const compareKeys = (a: string, b: string) => (a > b ? 1 : a < b ? -1 : 0);

/** The order in which the outline lists the tasks when every one is open. */
export const comparatorForTreeOrder = (
  a: PlacedItem | null | undefined,
  b: PlacedItem | null | undefined,
  _isTreeItem?: boolean,
): number => compareKeys(sortKeyOf(a), sortKeyOf(b));

export const sortByTreeOrder = <Item extends PlacedItem>(
  items: readonly Item[] | null | undefined,
  _isTreeItem?: boolean,
): Item[] =>
  (items ?? [])
    .map((item) => ({ item, key: sortKeyOf(item) }))
    .sort((a, b) => compareKeys(a.key, b.key))
    .map(({ item }) => item);
