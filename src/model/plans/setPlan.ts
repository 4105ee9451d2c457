import type { Plan, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import { type ChangeSet, type Changes, createUpdateObject, type ServiceTexts } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import type { Documents } from '@/platform/documents/types';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
import { getDirectPlanIds } from '@/queries/settings';
import { hasPlanInInheritedPlan, isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { manageDueDatePlan } from './dueDates';
import { manageFixedPlan } from './fixedPlans';
import { manageDynamicPlans } from './flexiblePlans';
import {
  checkDataValidityOfTaskAndPlan,
  checkValidationWithInheritedPlan,
  checkValidityOfPlanAndDueDate,
} from './planChecks';
import type { PlanSetting } from './planSetting';
import { settlePlans } from './settlePlans';
import { getReducedSuggestionCountInRemovePlan } from './suggestionCounts';
import type { PlanActionType, PlanRequest } from './typedSettings';

/** Gives a task a plan or a due date, or changes one of its own plans. */
export function setPlan(
  state: RootState,
  documents: Documents,
  taskId: string,
  request: PlanRequest,
): ChangeSet & ServiceTexts {
  const task = find(taskId, state);
  if (!task) {
    const { planId, start, end } = request;
    Logger.logError('setPlan', null, 'data_integrity', { task: taskId, planId, start, end });
    return { error: ServiceMessages.errorDataIntegrity };
  }
  if (isCompleteTask(task)) return { warning: ServiceMessages.errorSetPlanForCompletedTask };

  const { action, recurrence } = request;
  const plan = findPlan(request.planId, state);
  const ownPlans = getAllDirectPlans(taskId, state);
  const isInherited = plan !== undefined && hasPlanInInheritedPlan(plan.id, task);
  // Whoever still names the inherited plan means the one that the task has got in its place meanwhile.
  const ownPlan = isInherited ? ownPlans.at(-1) : ownPlans.find(({ id }) => id === plan?.id);
  const checked = plan ? { ...request, planId: ownPlan?.id ?? null } : request;
  const error = checkDataValidityOfTaskAndPlan(task, ownPlan, checked, ownPlans);
  if (error) return { error };

  // A due date is the task's, whichever plan it was set beside.
  const storedPlan = action === 'HAS_DUE_DATE' ? undefined : ownPlan;
  const isReplacing = request.replacesPlans && !storedPlan && action !== 'HAS_DUE_DATE';
  const replacedIds = isReplacing ? getDirectPlanIds(task) : [];
  const set = handlers[action] ?? manageDynamicPlans;
  const result = set({
    state,
    documents,
    task,
    storedPlan,
    action,
    start: request.start || null,
    end: request.end || null,
    recurrence,
    otherPlans: isReplacing ? [] : ownPlans.filter(({ id }) => id !== storedPlan?.id),
    otherPlanIds: isReplacing ? [] : getDirectPlanIds(task),
  });
  return result.error ? { error: result.error } : finish(state, task, result, replacedIds);
}

const handlers: Readonly<
  Partial<Record<PlanActionType, (setting: PlanSetting) => ChangeSet & ServiceTexts>>
> = { HAS_FIXED_PLAN: manageFixedPlan, HAS_DUE_DATE: manageDueDatePlan };

/** Removes the replaced plans. */
function finish(
  state: RootState,
  task: Task,
  result: ChangeSet,
  replacedIds: readonly string[],
): ChangeSet & ServiceTexts {
  const removed = replacedIds.map((id) => [
    id,
    createUpdateObject<Plan>({ id, taskId: task.id }, {}, 'DELETE'),
  ]);
  const plans: Changes<Plan> = { ...result.plans, ...Object.fromEntries(removed) };
  const fitted = checkValidationWithInheritedPlan(state, task, plans);
  const changes = result.tasks?.[task.id]?.changes ?? {};
  const counts = replacedIds.map((id) => getReducedSuggestionCountInRemovePlan(state, id));
  return {
    ...settlePlans(state, { tasks: result.tasks, plans: fitted.plans, events: result.events }),
    warning: fitted.warning ?? checkValidityOfPlanAndDueDate(state, task, changes, plans),
    reducedFromSuggestion: counts.reduce((sum, count) => sum + count, 0),
  };
}
