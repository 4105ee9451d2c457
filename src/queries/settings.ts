import type { Task, User } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getDueDate, hasDirectPriority } from './taskPredicates';

/**
 * What holds for a task, read from its own settings and from those that it takes over. The readings that
 * queries need too stand in queries/taskPredicates.
 */
type MaybeTask = Task | null | undefined;

export const getDirectPlanIds = (task: MaybeTask): readonly string[] => task?.zentConfig?.plans ?? noItems;

export const hasInheritedPlan = (task: MaybeTask): boolean => Boolean(task?.inheritedConfigs?.plans?.length);

export const hasMultiPlan = (task: MaybeTask): boolean => getDirectPlanIds(task).length > 1;

export const hasFixedPlan = (task: MaybeTask): boolean => Boolean(task?.zentConfig?.hasFixedPlan);

export const isDirectCompleted = (task: MaybeTask): boolean => Boolean(task?.zentConfig?.completed);

/** No answer without a due date. */
export const isDueDateInherited = (task: MaybeTask): boolean | undefined =>
  getDueDate(task) ? !task?.zentConfig?.dueDate : undefined;

/** The task's own zone. */
export const getZone = (task: MaybeTask): string | null => task?.zentConfig?.budgetZoneId || null;

/** An own "no" holds against an inherited "yes". */
export const hasInheritedSequential = (task: MaybeTask): boolean =>
  Boolean(task?.inheritedConfigs?.sequential) && task?.zentConfig?.sequential !== false;

export const hasSequential = (task: MaybeTask): boolean =>
  Boolean(task?.zentConfig?.sequential) || hasInheritedSequential(task);

export const hasInheritedPriority = (task: MaybeTask): boolean => Boolean(task?.inheritedConfigs?.priority);

export const hasDefaultPriority = (task: MaybeTask): boolean =>
  !hasDirectPriority(task) && !hasInheritedPriority(task);

/** Something waits for the task. */
export const hasDependency = (task: MaybeTask): boolean =>
  Boolean(task?.dependents?.length || task?.dependencies?.some(({ type }) => type === 'BEFORE'));

/** A stored "no" counts as none. */
export const getDefaultTimeBlocked = (user: User | null | undefined): true | undefined =>
  user?.schedulingPrefs?.timeBlocked || undefined;
