import type { Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import type { RootState } from '@/core/store/state';
import { findPlan } from './plans';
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
