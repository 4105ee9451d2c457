/*
 * Answers what holds for a task by joining its own settings in zentConfig with those in
 * inheritedConfigs. The operator decides how: with "||" an empty, zero or false own value gives
 * way to the inherited one, with "??" only a missing one does. A missing task has no flag set, so
 * isActiveTask answers true for it, and callers that may have none must check first. The
 * comparators at the end use only the order and the ancestors.
 */
import type { ColorObject, Task, User } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { isObjectEmpty } from '@/core/utils';

type MaybeTask = Task | null | undefined;

/** The task's own flag, or the one that it takes over from an ancestor. */
const isFlagged = (task: MaybeTask, flag: 'completed' | 'onHold'): boolean =>
  Boolean(task?.zentConfig?.[flag] || task?.inheritedConfigs?.[flag]);

/**
 * The own flag lies on the task itself, not in zentConfig. An own false does not bring back a task
 * whose ancestor is in the trash.
 */
export const inTrashTask = (task: MaybeTask): boolean =>
  Boolean(task?.inTrash || task?.inheritedConfigs?.inTrash);

/**
 * An own false does not undo an inherited true here, unlike in isDoNotScheduled.
 */
export const isCompleteTask = (task: MaybeTask): boolean => isFlagged(task, 'completed');

export const isOnHoldTask = (task: MaybeTask): boolean => isFlagged(task, 'onHold');

/** An own "no" holds against an inherited "yes". */
export const isDoNotScheduled = (task: MaybeTask): boolean =>
  task?.zentConfig?.dontSchedule ?? task?.inheritedConfigs?.dontSchedule ?? false;

/** Still to be done, and open to the scheduler. */
export const isActiveTask = (task: MaybeTask): boolean =>
  !isCompleteTask(task) && !inTrashTask(task) && !isDoNotScheduled(task) && !isOnHoldTask(task);

export const hasDirectPlan = (task: MaybeTask): boolean => Boolean(task?.zentConfig?.plans?.length);

export const hasPlan = (task: MaybeTask): boolean =>
  hasDirectPlan(task) || Boolean(task?.inheritedConfigs?.plans?.length);

export const hasPlanInDirectPlan = (planId: string | null | undefined, task: MaybeTask): boolean =>
  Boolean(planId && task?.zentConfig?.plans?.includes(planId));

export const hasPlanInInheritedPlan = (planId: string | null | undefined, task: MaybeTask): boolean =>
  Boolean(planId && task?.inheritedConfigs?.plans?.includes(planId));

/**
 * A priority of 0 counts as none and becomes null, which hasDirectPriority relies on.
 */
export const getDirectPriority = (task: MaybeTask): number | null => task?.zentConfig?.priority || null;

export const hasDirectPriority = (task: MaybeTask): boolean => getDirectPriority(task) !== null;

/**
 * An empty own date falls back to the inherited one, and an empty string is never returned.
 */
export const getDueDate = (task: MaybeTask): string | undefined =>
  task?.zentConfig?.dueDate || task?.inheritedConfigs?.dueDate || undefined;

export const getBudgetZone = (task: MaybeTask): string | undefined =>
  task?.zentConfig?.budgetZoneId || task?.inheritedConfigs?.budgetZoneId || undefined;

export function getTimeMaps(task: MaybeTask): readonly string[] {
  const own = task?.zentConfig?.timeMapIds;
  // The length is tested because an empty array is truthy: by itself it would hide the inherited
  // time maps.
  return own?.length ? own : (task?.inheritedConfigs?.timeMapIds ?? noItems);
}

/**
 * An own false is kept: false over an inherited true gives false. Null on both sides gives
 * undefined.
 */
export const getTimeBlocked = (task: MaybeTask): boolean | undefined =>
  task?.zentConfig?.timeBlocked ?? task?.inheritedConfigs?.timeBlocked ?? undefined;

/** Minutes. */
export const getRemainingOfTask = (task: MaybeTask): number | undefined =>
  task?.duration?.remainingTime ?? undefined;

/** Minutes. */
export const getDefaultDuration = (user: User | null | undefined): number | undefined =>
  user?.schedulingPrefs?.defaultTaskDuration || undefined;

/** The task's own colour, or the one that it takes over. */
export const getTaskColor = (task: MaybeTask): ColorObject | undefined =>
  [task?.color, task?.inheritedConfigs?.color].find((color) => color && !isObjectEmpty(color)) ?? undefined;

/** Missing orders last, so that they cannot break up the order of the others. */
export function sortWithOrder(a: Pick<Task, 'order'>, b: Pick<Task, 'order'>): number {
  // Covers two missing orders too. Without it they would compare as infinity with infinity and
  // give 1 both ways round, which is no consistent order.
  if (a.order === b.order) return 0;
  // An order of 2 against a missing one compares 2 with infinity and gives -1, so the missing one
  // goes last.
  return (a.order ?? Number.POSITIVE_INFINITY) < (b.order ?? Number.POSITIVE_INFINITY) ? -1 : 1;
}

type Placed = Pick<Task, 'order' | 'ancestors'>;

/** Parents before their children. */
export const sortWithLevelSorting = (a: Placed, b: Placed): number =>
  levelOf(a) === levelOf(b) ? sortWithOrder(a, b) : levelOf(a) < levelOf(b) ? -1 : 1;

/**
 * The number of ancestors is the depth. A task without the list has an unknown depth and sorts
 * after all known ones. The constant stands below its user, so no sorting may run while the module
 * is still loading.
 */
const levelOf = ({ ancestors }: Placed) => ancestors?.length ?? Number.POSITIVE_INFINITY;
