/*
 * Finds, adds, replaces and removes the budgets kept inside a task's plans. A budget is known by
 * its `gid`, which leads to the plan that holds it; just adding needs the id of the plan. The
 * functions that change something return a change set with the plan's new list of budgets and
 * leave the state as it is. Adding and updating answer bad input with an error text, removing with
 * an empty change set.
 */
import { type DateInput, isSameOrBefore } from '@/core/dates';
import type { Plan } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { getRandomUUID, removeEmpty } from '@/core/utils';
import { type ChangeSet, createUpdateObject, type ServiceTexts } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
import { getDirectPlanIds } from '@/queries/settings';
import { find } from '@/queries/tasks';

type MaybeId = string | null | undefined;
type StoredBudget = NonNullable<Plan['budgets']>[number];

/** The most time that a plan may take in a day and in a week, between two dates. Only the scheduler reads them. */
export interface BudgetValues {
  readonly start?: string | null | undefined;
  readonly end?: string | null | undefined;
  readonly maxDaily?: number | null | undefined;
  readonly maxWeekly?: number | null | undefined;
}

/**
 * One of the two limits is enough. The type is tested and not the truth of the value, so a limit
 * of 0 counts.
 */
export const hasValidBudgetValue = ({ maxDaily, maxWeekly }: BudgetValues): boolean =>
  typeof maxDaily === 'number' || typeof maxWeekly === 'number';

/**
 * Both dates are required, and equal ones pass.
 */
export const hasValidTimeFrame = (start: DateInput, end: DateInput): boolean =>
  Boolean(start && end) && isSameOrBefore(start, end);

export function getPlanRelatedToSpecialBudget(
  state: RootState,
  taskId: MaybeId,
  gid: MaybeId,
): Plan | undefined {
  // Without this check a missing `gid` would match a stored budget that has none.
  if (!gid || !find(taskId, state)) return undefined;
  return getAllDirectPlans(taskId, state).find(({ budgets }) =>
    budgets?.some((budget) => budget.gid === gid),
  );
}

export function getBudgetProps(
  state: RootState,
  taskId: MaybeId,
  gid: MaybeId,
): (StoredBudget & { readonly plan: Plan }) | undefined {
  const plan = getPlanRelatedToSpecialBudget(state, taskId, gid);
  // The plan comes last, so it stands under `plan` whatever the budget holds.
  return plan && { ...plan.budgets?.find((budget) => budget.gid === gid), plan };
}

/** With values the budget stands last among the plan's, without it is gone. */
function replaceBudget(plan: Plan | undefined, gid: MaybeId, values?: BudgetValues): ChangeSet {
  if (!plan) return { plans: {} };
  // A new `gid` filters nothing out, which lets adding and updating share this code. Updating A in
  // [A, B] gives [B, A], and fields of the old A that are missing from the values are not carried
  // over.
  const others = plan.budgets?.filter((budget) => budget.gid !== gid) ?? [];
  const budgets = values ? [...others, removeEmpty({ gid, ...values })] : others;
  return { plans: { [plan.id]: createUpdateObject<Plan>(plan, { budgets }, 'UPDATE') } };
}

export function addBudgetForPlan(
  state: RootState,
  taskId: MaybeId,
  planId: MaybeId,
  values: BudgetValues,
): ChangeSet & ServiceTexts {
  // The plan has to be one of the task's direct plans; the id of another task's plan ends in the
  // error.
  const isOwnPlan = planId && getDirectPlanIds(find(taskId, state)).includes(planId);
  if (!isOwnPlan || !hasValidBudgetValue(values)) return { error: ServiceMessages.errorDataIntegrity };
  return replaceBudget(findPlan(planId, state), getRandomUUID(), values);
}

export function updateBudgetForPlan(
  state: RootState,
  taskId: MaybeId,
  gid: MaybeId,
  values: BudgetValues,
): ChangeSet & ServiceTexts {
  const plan = getPlanRelatedToSpecialBudget(state, taskId, gid);
  // An unknown budget and values without a limit get the same error.
  if (!plan || !hasValidBudgetValue(values)) return { error: ServiceMessages.errorDataIntegrity };
  return replaceBudget(plan, gid, values);
}

/**
 * Leaving out the values is what removes the entry. If no plan holds the budget, the result is
 * empty and no error is given, so a repeated call does no harm.
 */
export const removeBudgetFromPlan = (state: RootState, taskId: MaybeId, gid: MaybeId): ChangeSet =>
  replaceBudget(getPlanRelatedToSpecialBudget(state, taskId, gid), gid);
