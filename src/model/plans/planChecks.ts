import { getEndOfDay, isAfter, isBeforeDate, isValidDate, showPlanFor, toLastDay } from '@/core/dates';
import type { Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import type { Changes, UpdateObject } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { findPlan } from '@/queries/plans';
import { getPlanAfter } from './planSetting';
import type { PlanRequest } from './typedSettings';

/** Why the task can't have such a plan, if there is a reason. `plan` is the one that is to change. */
export function checkDataValidityOfTaskAndPlan(
  task: Task,
  plan: Plan | undefined,
  request: PlanRequest,
  ownPlans: readonly Plan[],
): string | undefined {
  const { planId, action, start, end } = request;
  if ((planId && !plan) || !areDatesValid(request)) {
    const details = { task: task.id, planId, start, end, planActionType: action };
    Logger.logError('checkDataValidityOfTaskAndPlan', null, 'data_integrity', details);
    return ServiceMessages.errorDataIntegrity;
  }
  if (action === 'HAS_DUE_DATE') return undefined;
  // The plan has the times of an event of another calendar, which can't be moved from here.
  if (task.fixedEventId && ownPlans.some(({ type }) => type === 'FIXED')) {
    return ServiceMessages.errorTaskLinkedWithFixedPlan;
  }
  const isAlone =
    action === 'HAS_RECURRING_PLAN' ? ownPlans.length <= (plan ? 1 : 0) : plan || !ownPlans.some(isRecurring);
  return isAlone ? undefined : ServiceMessages.errorSetRecurringForMultiPlan;
}

function areDatesValid({ action, start, end }: PlanRequest): boolean {
  if (!action || [start, end].some((date) => date && !isValidDate(date))) return false;
  if (start && end && isAfter(start, end)) return false;
  if (action === 'HAS_SOMEDAY_PLAN') return !start && !end;
  if (action === 'HAS_START_ONLY_PLAN') return !end;
  return action !== 'HAS_FIXED_PLAN' || Boolean(start);
}

/** Warns of a task that can come to be scheduled after its due date. */
export function checkValidityOfPlanAndDueDate(
  state: RootState,
  task: Task,
  changes: Partial<Task>,
  plans: Changes<Plan>,
): string | undefined {
  const own = { ...task.zentConfig, ...changes.zentConfig };
  const inherited = task.inheritedConfigs;
  const dueDate = own.dueDate || inherited?.dueDate;
  if (!dueDate) return undefined;
  const planIds = (own.plans?.length ? own.plans : inherited?.plans) ?? [];
  for (const id of planIds) {
    const update = plans[id];
    const warning = getWarningOfPlan(update ? getPlanAfter(update) : findPlan(id, state), dueDate);
    if (warning) return warning;
  }
  return undefined;
}

function getWarningOfPlan(plan: Plan | undefined, dueDate: string): string | undefined {
  if (!plan) return undefined;
  if (!plan.end) {
    return plan.start
      ? 'The plan does not have a completion date. Task can get scheduled after the due date.'
      : 'Warning: A Flexible task can get scheduled after the due date.';
  }
  // The due day counts to its end.
  return isAfter(toLastDay(plan.end), getEndOfDay(dueDate))
    ? 'The plan completion date is after the due date. Task can get scheduled after the due date.'
    : undefined;
}

/**
 * Compares the plans with the one that the task takes over. A plan with only a start ends with that one, and the
 * user is told of a plan that goes beyond it.
 */
export function checkValidationWithInheritedPlan(
  state: RootState,
  { inheritedConfigs }: Task,
  plans: Changes<Plan>,
): { readonly plans: Changes<Plan>; readonly warning?: string } {
  const inheritedIds = inheritedConfigs?.plans ?? [];
  const inheritedEnd = inheritedIds.length === 1 ? findPlan(inheritedIds[0], state)?.end : undefined;
  if (!inheritedEnd) return { plans };

  let warning: string | undefined;
  const fitted = Object.entries(plans).map(([id, update]): [string, UpdateObject<Plan>] => {
    const { start, end } = getPlanAfter(update);
    if (update.method === 'DELETE' || !(start || end)) return [id, update];
    if (isBeforeDate(inheritedEnd, end || start)) {
      warning = `New plan ${showPlanFor(start, end)} will override the parent task plan`;
      return [id, update];
    }
    return [id, end ? update : { ...update, changes: { ...update.changes, end: inheritedEnd } }];
  });
  return { plans: Object.fromEntries(fitted), warning };
}
