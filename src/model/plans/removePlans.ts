import type { Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import {
  addChangeSets,
  type ChangeSet,
  type Changes,
  createUpdateObject,
  type ServiceTexts,
} from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { ServiceMessages } from '@/model/changes/messages';
import { type CascadeResult, manageItemAndInheritedPropsForSubTreeChanges } from '@/model/tree/cascade';
import { withChanges } from '@/queries/index/workingState';
import { getRecurringPlan } from '@/queries/planReadings';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
import { getDirectPlanIds, hasInheritedPlan } from '@/queries/settings';
import { getDefaultDuration, hasDirectPlan, sortWithLevelSorting } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { findPlanOfDueDate } from './dueDates';
import { updateTaskDurationInPlanChanges } from './durations';
import { settlePlans } from './settlePlans';
import { withoutDays } from './wholeDays';

/** Takes away one of the task's own plans, or its own due date. */
export function deletePlanOrDueDate(
  state: RootState,
  taskId: string,
  { planId, isDueDate }: { readonly planId?: string | null | undefined; readonly isDueDate?: boolean },
): ChangeSet & ServiceTexts {
  const task = find(taskId, state);
  const plan = findPlan(planId, state);
  if (!task || (planId && !plan)) return { error: ServiceMessages.errorDataIntegrity };
  if (plan && plan.taskId !== taskId) return { error: ServiceMessages.errorRemoveInheritedPlan };
  if (task.fixedEventId) return { error: ServiceMessages.errorTaskLinkedWithFixedPlan };

  return settlePlans(
    state,
    isDueDate ? removeDueDate(state, task) : plan ? removePlan(state, task, plan) : { tasks: {} },
  );
}

/** Below a planned project the plan that came with the due date goes too, and the project's holds again. */
function removeDueDate(state: RootState, task: Task): ChangeSet {
  const changes = { zentConfig: { dueDate: null } };
  const { changes: tasks } = manageItemAndInheritedPropsForSubTreeChanges(state, task, changes);
  const plan = hasInheritedPlan(task) ? findPlanOfDueDate(state, task) : undefined;
  if (!plan) return { tasks };
  const working = withChanges(state, { tasks });
  return addChangeSets({ tasks }, removePlan(working, find(task.id, working) ?? task, plan, true));
}

function removePlan(
  state: RootState,
  task: Task,
  plan: Plan,
  keepsSequence = false,
): ChangeSet & ServiceTexts {
  const { changes, warning } = changeTask(state, task, plan, keepsSequence);
  const leavesDueDateAlone = task.zentConfig?.dueDate && getDirectPlanIds(task).length === 1;
  return {
    tasks: changes,
    plans: { [plan.id]: createUpdateObject(plan, {}, 'DELETE'), ...handOverDoneTime(state, task, plan) },
    warning: warning ?? (leavesDueDateAlone ? ServiceMessages.warningRemoveDueDate : undefined),
  };
}

/** Work that is done stays with the task, on another of its plans. */
function handOverDoneTime(state: RootState, task: Task, { id, duration }: Plan): Changes<Plan> {
  const heir = getAllDirectPlans(task.id, state).find((plan) => plan.id !== id);
  if (!heir || !duration?.completedTime) return {};
  const completedTime = (heir.duration?.completedTime ?? 0) + duration.completedTime;
  return {
    [heir.id]: createUpdateObject<Plan>(heir, { duration: { ...heir.duration, completedTime } }, 'UPDATE'),
  };
}

function changeTask(state: RootState, task: Task, plan: Plan, keepsSequence: boolean): CascadeResult {
  const ownPlans = getAllDirectPlans(task.id, state);
  const planIds = getDirectPlanIds(task).filter((id) => id !== plan.id);
  const { sequential, sequentialOAAT } = task.zentConfig ?? {};
  const isSequenceSet = typeof sequential === 'boolean' || typeof sequentialOAAT === 'boolean';
  const defaultDuration = getDefaultDuration(getUser(state));
  const duration = updateTaskDurationInPlanChanges(task, defaultDuration, ownPlans, plan, true);
  const changes: Partial<Task> = {
    zentConfig: {
      plans: planIds,
      hasFixedPlan: ownPlans.some(({ id, type }) => id !== plan.id && type === 'FIXED'),
      ...(isRecurring(plan) && { recurringTask: false }),
      ...(isSequenceSet &&
        planIds.length === 0 &&
        !keepsSequence && { sequential: null, sequentialOAAT: null }),
    },
    ...(!isObjectEmpty(duration) && { duration }),
    ...(isRecurring(plan) && { recurrenceInfo: null }),
  };
  // The subtasks never followed a fixed plan.
  if (plan.type === 'FIXED' && !isSequenceSet) {
    return { changes: { [task.id]: createUpdateObject(task, changes, 'UPDATE') } };
  }
  return manageItemAndInheritedPropsForSubTreeChanges(state, task, changes, {
    resetRecurrenceOf: isRecurring(plan) ? plan.id : undefined,
    warnsOfDependents: true,
  });
}

/** Takes away all plans that the tasks have themselves. */
export function removePlanFromTasks(state: RootState, taskIds: readonly string[]): ChangeSet & ServiceTexts {
  const tasks = taskIds.flatMap((id) => find(id, state) ?? []).sort(sortWithLevelSorting);
  const collector = new Collector(state, { tasks: {}, plans: {} });
  for (const given of tasks.filter(hasDirectPlan)) {
    const working = collector.stateFor(given);
    const task = find(given.id, working);
    if (task && hasDirectPlan(task)) collector.add(removeAllPlans(working, task));
  }
  return settlePlans(state, collector.changes);
}

function removeAllPlans(state: RootState, task: Task): ChangeSet {
  const taskId = task.id;
  const plans = getDirectPlanIds(task).map((id) => [id, createUpdateObject({ id, taskId }, {}, 'DELETE')]);
  const settings = { plans: [], hasFixedPlan: false, recurringTask: false };
  const duration = withoutDays(task.duration, getAllDirectPlans(taskId, state));
  const { changes } = manageItemAndInheritedPropsForSubTreeChanges(
    state,
    task,
    { zentConfig: settings, ...(duration !== task.duration && { duration }) },
    { resetRecurrenceOf: getRecurringPlan(task, state, true)?.id },
  );
  return { tasks: changes, plans: Object.fromEntries(plans) };
}
