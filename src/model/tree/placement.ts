import type { Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { type Changes, createUpdateObject, type UpdateObject } from '@/model/changes/changes';
import { findPlan } from '@/queries/plans';
import { hasDirectPlan } from '@/queries/taskPredicates';
import { getChildren } from '@/queries/tasks';
import { sortByTreeOrder } from '@/queries/treeOrder';
import { type ChangedTask, getPlaceOfSubtasks, passDown } from './cascade';
import {
  _getInheritedPropertiesFromParent,
  getInheritedConfigsFromOldAndNewPosition,
  type PassedSettings,
} from './inheritance';
import { flagParents, handleParentInOldPosition } from './parentFlags';
import {
  BASE_ORDER_FOR_ADDING_FIRST_CHILD,
  calculateBaseOrder,
  calculateGap,
  giveOrders,
  MAX_GAP,
} from './treeOrder';

/** The siblings above and below the place. Without either, an `afterItem` of null means the end, none the top. */
export interface Place {
  readonly beforeItem?: Task | null;
  readonly afterItem?: Task | null;
}

export const atTheTop: Place = {};
export const atTheEnd: Place = { afterItem: null };

/**
 * Places tasks among the children of a parent: existing ones with their subtasks, or new ones. Tasks whose parent
 * is placed as well stay below it. Nothing comes back where the place is none, such as one beside the root.
 */
export function handleTreeOrders(
  state: RootState,
  selectedTasks: readonly Task[],
  parent: Task | null | undefined,
  place: Place,
  isInsert = false,
): Changes<Task> {
  const ids = new Set(selectedTasks.map(({ id }) => id));
  // As the outline lists them, whatever levels they come from. New ones keep the given order.
  const tasks = sortByTreeOrder(selectedTasks.filter((task) => !task.parent || !ids.has(task.parent)));
  const isBesideRoot = place.beforeItem?.isRoot || place.afterItem?.isRoot;
  const isBelowItself = parent && [...(parent.ancestors ?? []), parent.id].some((id) => ids.has(id));
  if (!parent || tasks.length === 0 || isBesideRoot || isBelowItself) return {};

  const orders = getOrders(tasks, getChildren(parent.id, state), place, selectedTasks.length);
  const arriving = new Set(tasks);
  const passed = _getInheritedPropertiesFromParent(parent);
  const changedTasks = [...orders].map(
    ([task, order]): ChangedTask =>
      arriving.has(task) ? moveUnder(parent, passed, task, order, state) : { task, changes: { order } },
  );

  const updates: Record<string, UpdateObject<Task>> = {};
  for (const { task, changes } of changedTasks) {
    const isNew = arriving.has(task) ? isInsert : !task.updatedAt;
    updates[task.id] = isNew
      ? createUpdateObject(task, { ...task, ...changes }, 'ADD')
      : createUpdateObject(task, changes, 'UPDATE');
  }
  passDown(state, changedTasks, updates);
  const leaving = isInsert ? [] : tasks.filter((task) => task.parent !== parent.id);
  return handleParentInOldPosition(state, leaving, flagParents(updates, [[parent, true]]));
}

/** Decides where among the children the tasks stand, and numbers them from there. */
function getOrders(
  tasks: readonly Task[],
  children: readonly Task[],
  place: Place,
  count: number,
): Map<Task, number> {
  const ids = new Set(tasks.map(({ id }) => id));
  const stays = ({ id }: Task) => !ids.has(id);
  const position = findPosition(children, place);
  const above = children.slice(0, position).filter(stays);
  const below = children.slice(position).filter(stays);

  // The outline hides the inbox, so that nothing can be put beside it.
  const canBeNeighbour = ({ isInbox, order }: Task) => !isInbox && typeof order === 'number';
  const beforeItem = above.findLast(canBeNeighbour);
  const gap = calculateGap(beforeItem, below.find(canBeNeighbour), count);
  const isFirstChild = place.afterItem === null && above.length === 0;
  return giveOrders({
    tasks,
    above,
    below,
    base: isFirstChild ? BASE_ORDER_FOR_ADDING_FIRST_CHILD : calculateBaseOrder(beforeItem),
    gap: place.beforeItem || place.afterItem ? gap : Math.min(gap, MAX_GAP),
    count,
  });
}

/** How many of the children stand above the place. A neighbour that is none of them leaves only the end. */
function findPosition(children: readonly Task[], { beforeItem, afterItem }: Place): number {
  if (!beforeItem && afterItem === undefined) return 0;
  const before = children.findIndex(({ id }) => id === beforeItem?.id);
  if (before >= 0) return before + 1;
  const after = children.findIndex(({ id }) => id === afterItem?.id);
  return after >= 0 ? after : children.length;
}

function moveUnder(
  parent: Task,
  passed: PassedSettings,
  task: Task,
  order: number,
  state: RootState,
): ChangedTask {
  const inheritedConfigs = getInheritedConfigsFromOldAndNewPosition(task, passed);
  const changes: Partial<Task> = {
    parent: parent.id,
    parentName: parent.name ?? null,
    order,
    ...getPlaceOfSubtasks(parent),
    ...(!isObjectEmpty(inheritedConfigs) && { inheritedConfigs }),
  };
  if (!task.parent || task.parent === parent.id || hasDirectPlan(task)) return { task, changes };
  const resetRecurrenceOf = [inheritedConfigs, task.inheritedConfigs]
    .map((settings) => settings?.plans?.[0])
    .find((planId) => isRecurring(findPlan(planId, state)));
  return resetRecurrenceOf
    ? { task, changes: { ...changes, recurrenceInfo: null }, resetRecurrenceOf }
    : { task, changes };
}
