import type { Plan, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import {
  addInto,
  type ChangeSet,
  type Changes,
  createUpdateObject,
  type ServiceTexts,
} from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import type { Documents } from '@/platform/documents/types';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
import { getDirectPlanIds, isDirectCompleted } from '@/queries/settings';
import { find } from '@/queries/tasks';
import { manageFixedPlan } from './fixedPlans';
import { manageDueDatePlan, manageDynamicPlans } from './flexiblePlans';
import {
  checkDataValidityOfTaskAndPlan,
  checkValidationWithInheritedPlan,
  checkValidityOfPlanAndDueDate,
} from './planChecks';
import { deleteEventsOfPlan, getFollowers, invalidateOutcome } from './planSchedule';
import type { PlanSetting } from './planSetting';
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
  if (isDirectCompleted(task)) return { warning: ServiceMessages.errorSetPlanForCompletedTask };

  const { action, recurrence } = request;
  const plan = findPlan(request.planId, state);
  const ownPlan = plan?.taskId === taskId ? plan : undefined;
  const ownPlans = getAllDirectPlans(taskId, state);
  const checked = plan && !ownPlan ? { ...request, planId: null } : request;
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

/** Removes the replaced plans, and what stands on the calendar for the plans that are gone or changed. */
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
  const outdatedIds = Object.keys(plans).filter((id) => plans[id]?.method !== 'ADD');
  const outdatedTasks = [task, ...outdatedIds.flatMap((id) => getFollowers(state, id))];
  const tasks = { ...result.tasks };
  for (const outdated of outdatedTasks) addInto(tasks, invalidateOutcome(outdated));
  const counts = replacedIds.map((id) => getReducedSuggestionCountInRemovePlan(state, id));
  return {
    tasks,
    plans: fitted.plans,
    events: Object.assign({}, ...outdatedIds.map((id) => deleteEventsOfPlan(state, id)), result.events),
    warning: fitted.warning ?? checkValidityOfPlanAndDueDate(state, task, changes, plans),
    reducedFromSuggestion: counts.reduce((sum, count) => sum + count, 0),
  };
}
