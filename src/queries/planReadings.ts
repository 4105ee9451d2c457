import type { Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import type { RootState } from '@/core/store/state';
import { findPlan, getAllDirectPlans } from './plans';
import { hasDirectPlan } from './taskPredicates';

/** The recurring plan that the task follows: one of its own, or without any of its own an inherited one. */
export function getRecurringPlan(
  task: Task | null | undefined,
  state: RootState,
  ownOnly = false,
): Plan | undefined {
  const settings = hasDirectPlan(task) ? task?.zentConfig : ownOnly ? undefined : task?.inheritedConfigs;
  for (const id of settings?.plans ?? []) {
    const plan = findPlan(id, state);
    if (isRecurring(plan)) return plan;
  }
  return undefined;
}

export const hasRecurringPlan = (task: Task | null | undefined, state: RootState): boolean =>
  getRecurringPlan(task, state) !== undefined;

/**
 * Whoever still names the inherited plan means the one that the task has got in its place meanwhile: a deferral gives
 * a task such a plan of its own.
 */
export function getPresentPlanId(
  state: RootState,
  taskId: string | null | undefined,
  planId: string | null | undefined,
): string | null | undefined {
  const own = getAllDirectPlans(taskId, state);
  const isOwn = own.some(({ id }) => id === planId);
  return isOwn ? planId : (own.findLast((plan) => !isRecurring(plan))?.id ?? planId);
}
