/*
 * Finds the plans of a task and its details in collections that callers hand over.
 * getPlansMapToNodeId reads the plans filed by task from the store, and the helpers after it take
 * that map, or plans by id, as an argument. They accept null or undefined collections, so they can
 * run before anything is loaded.
 */
import type { Plan, Task, TaskDetails } from '@/core/documents';
import { anyEmpty, gettersOf, noEntries } from '@/core/getters/field';
import { getCreatedAt } from '@/core/getters/plan';
import { getTaskHasDirectPlan } from '@/core/getters/task';
import type { ById, PlansById, PlansByTask, RootState } from '@/core/store/state';
import { withId } from './documents';

export const getPlansMapToNodeId = gettersOf<RootState>()(
  'planReducer.plansMapToNodeId',
  noEntries,
  anyEmpty,
);

export const getPlanFromMapToNodeId = (
  plansByTask: PlansByTask | null | undefined,
  taskId: string,
): PlansById => plansByTask?.[taskId] || noEntries;

/** The plan created last. One without a creation time counts only where no plan has one. */
export function getLatestPlan(plansByTask: PlansByTask | null | undefined, taskId: string): Plan | null {
  let latest: Plan | null = null;
  let latestTime = Number.NEGATIVE_INFINITY;
  for (const plan of Object.values(getPlanFromMapToNodeId(plansByTask, taskId))) {
    const time = getCreatedAt(plan)?.getTime() ?? Number.NEGATIVE_INFINITY;
    // Strictly less, so of two equal times the later in the map wins. A lone plan without a time
    // passes too, as negative infinity is not less than itself.
    if (time < latestTime) continue;
    latest = plan;
    latestTime = time;
  }
  return latest;
}

/** The plan that a task without plans of its own takes over, if it is loaded. */
export function getParentPlan(
  task: Task | null | undefined,
  plansById: ById<Plan> | null | undefined,
): Plan | undefined {
  const planId = task?.inheritedConfigs?.plans?.[0];
  // Only the first inherited id is looked at, and a direct plan rules it out.
  if (!planId || getTaskHasDirectPlan(task)) return undefined;
  const plan = plansById?.[planId];
  return plan && withId(plan, planId);
}

export const getTaskDetails = (
  details: readonly TaskDetails[] | null | undefined,
  taskId: string,
): TaskDetails | null => details?.find((document) => document.taskId === taskId) ?? null;
