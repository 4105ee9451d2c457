/*
 * Looks plans up by id or by task in the index of the state, and works out which plans Suggestions
 * lists. doPlanFilter computes that list afresh from all plans, testing each with isPlanInView,
 * while getFilteredPlans reads the list held under `planReducer.filteredPlans`.
 */
import type { Plan } from '@/core/documents';
import { anyEmpty, gettersOf, noItems } from '@/core/getters/field';
import { isRecurring } from '@/core/getters/plan';
import { Logger } from '@/core/logging/logger';
import { getFirestoreOrderedByCollection } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { RootState } from '@/core/store/state';
import { ViewFilter } from '@/core/vocabulary';
import { indexOf } from './index/sharedIndex';

export function findPlan(id: string | null | undefined, state: RootState): Plan | undefined {
  Logger.consoleLog('find plan called');
  // Null, undefined and an empty id never reach the index and give undefined.
  return id ? indexOf(state).plans.get(id) : undefined;
}

export const getAllPlans = (state: RootState): readonly Plan[] =>
  getFirestoreOrderedByCollection(state, collections.PLANS);

/** The task's own plans. */
export const getAllDirectPlans = (taskId: string | null | undefined, state: RootState): readonly Plan[] =>
  taskId ? indexOf(state).plansOf(taskId) : noItems;

export const getFilteredPlans = gettersOf<RootState>()('planReducer.filteredPlans', noItems, anyEmpty);

/** Whether Suggestions lists the plan. */
export const isPlanInView = (plan: Plan | null | undefined, lastFilter: ViewFilter): boolean =>
  Boolean(
    lastFilter === ViewFilter.SUGGESTION &&
      plan &&
      !isRecurring(plan) &&
      plan.schedulingOutcome?.hot &&
      !plan.schedulingOutcome.dismiss,
  );

/**
 * For a filter other than SUGGESTION the list is empty, since isPlanInView then turns down each
 * plan. The first argument is not used.
 */
export const doPlanFilter = (
  _dispatch: unknown,
  lastFilter: ViewFilter,
  state: RootState,
): { readonly filteredPlans: readonly Plan[] } => ({
  filteredPlans: getAllPlans(state).filter((plan) => isPlanInView(plan, lastFilter)),
});
