import type { Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { isDeepEqual } from '@/core/utils';
import { inTrashTask } from '@/queries/taskPredicates';

/** The room that siblings get when they have to move up for others. */
export const MIN_GAP = 100;
export const MAX_GAP = 1000;
const BASE_ORDER = 0;
export const BASE_ORDER_FOR_ADDING_FIRST_CHILD = 1_000_000;
/** The tree is sorted by texts in which each order has seven digits. */
export const MAX_ORDER = 9_999_999;
/** With less, there is no whole number left between two siblings. */
const SMALLEST_GAP = 2;

type Placed = Pick<Task, 'order'> | null | undefined;

/** The room for each of the new positions between two siblings. */
export function calculateGap(beforeItem: Placed, afterItem: Placed, count: number): number {
  if (typeof afterItem?.order !== 'number') return MAX_GAP;
  return Math.floor(Math.abs(afterItem.order - (beforeItem?.order ?? 0)) / (count + 1));
}

export const calculateBaseOrder = (beforeItem: Placed): number => Math.floor(beforeItem?.order ?? BASE_ORDER);

/**
 * Finds room above `base` for `count` tasks: the siblings that follow share the room up to the next one that
 * stays where it is, as few of them as will do.
 */
export function getGapAndReOrderList(
  count: number,
  following: readonly Task[],
  base: number,
): { readonly newGap: number; readonly newReOrderList: readonly Task[] } {
  let newGap = MAX_GAP;
  for (const [taken, { order }] of following.entries()) {
    newGap = typeof order === 'number' ? Math.floor((order - base) / (taken + count + 1)) : MAX_GAP;
    if (newGap >= MIN_GAP) return { newGap, newReOrderList: following.slice(0, taken) };
  }
  if (newGap < SMALLEST_GAP) {
    Logger.logError('getGapAndReOrderList', null, 'order_is_invalid', { count, siblings: following.length });
    newGap = MAX_GAP;
  }
  return { newGap, newReOrderList: following };
}

/** Tasks on their way to a place among the children of a task. */
export interface Arrival {
  readonly tasks: readonly Task[];
  /** The children that stay, on either side of the place. */
  readonly above: readonly Task[];
  readonly below: readonly Task[];
  /** The order after which the tasks' own begin, and the step from one to the next. */
  readonly base: number;
  readonly gap: number;
  /** How many tasks to find room for. */
  readonly count: number;
}

/** The inbox keeps its order, and so do the tasks in the trash. */
const keepsOrder = (task: Task) => Boolean(task.isInbox || task.isRoot) || inTrashTask(task);
const canBeNumbered = (task: Task) => !keepsOrder(task);

/**
 * The orders of the arriving tasks. Where they don't fit in, the next siblings move down for them or, at the end
 * of the numbers, all siblings get new ones; the result names those too.
 */
export function giveOrders({ tasks, above, below, base, gap, count }: Arrival): Map<Task, number> {
  let numbering = { sequence: tasks, base, gap };
  if (gap < SMALLEST_GAP) {
    const { newGap, newReOrderList } = getGapAndReOrderList(count, below.filter(canBeNumbered), base);
    numbering = { sequence: [...tasks, ...newReOrderList], base, gap: newGap };
  }
  const highest = numbering.base + numbering.gap * numbering.sequence.length;
  const numberedAbove = above.filter(canBeNumbered);
  // Siblings without an order stand last, where no number leads past them.
  if (highest > MAX_ORDER || numberedAbove.some(({ order }) => typeof order !== 'number')) {
    numbering = spreadOut([...numberedAbove, ...tasks, ...below.filter(canBeNumbered)]);
  }

  const arriving = new Set(tasks);
  const taken = new Set([...above, ...below].filter(keepsOrder).map(({ order }) => order));
  const orders = new Map<Task, number>();
  for (const [index, task] of numbering.sequence.entries()) {
    let order = numbering.base + numbering.gap * (index + 1);
    while (taken.has(order)) order += 1;
    taken.add(order);
    if (arriving.has(task) || order !== task.order) orders.set(task, order);
  }
  return orders;
}

/** At least half of the numbers stay free, so that this is seldom needed again. */
function spreadOut(sequence: readonly Task[]) {
  const base = BASE_ORDER_FOR_ADDING_FIRST_CHILD;
  return { sequence, base, gap: Math.min(MAX_GAP, Math.floor((MAX_ORDER - base) / (2 * sequence.length))) };
}

/** Whether the changes give the task another place in the tree, so that its subtasks have to follow. */
export const hasTreeStructureChanged = (changes: Partial<Task>, task: Task): boolean =>
  (changes.order !== undefined && changes.order !== task.order) ||
  (changes.parentTreeOrder !== undefined && changes.parentTreeOrder !== task.parentTreeOrder) ||
  (Boolean(changes.parent) && changes.parent !== task.parent) ||
  (changes.ancestors !== undefined && !isDeepEqual(changes.ancestors, task.ancestors));
