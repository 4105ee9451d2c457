import { ONE_DAY } from '@/core/dates';
import type { Plan, Task, WorkDuration, ZentConfig } from '@/core/documents';
import { getCreatedAt } from '@/core/getters/createdAt';
import { isRecurring } from '@/core/getters/plan';
import { getLoadedCollections, getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { PlanType } from '@/core/vocabulary';
import type { Changes, ServiceTexts } from '@/model/changes/changes';
import { followMovedEvents } from '@/model/plans/appointments';
import { manageItemAndInheritedPropsForSubTreeChanges } from '@/model/tree/cascade';
import { getAllDirectPlans } from '@/queries/plans';
import { getDirectPlanIds, isDirectCompleted } from '@/queries/settings';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { getDefaultDuration } from '@/queries/taskPredicates';
import { find, getTaskList, isVoidTask } from '@/queries/tasks';

const TIME_IN_TRASH = 14 * ONE_DAY;

export const isLongInTrash = ({ trashedAt }: Task, now: number): boolean =>
  Boolean(trashedAt && trashedAt < now - TIME_IN_TRASH);

/** What is to be deleted for good: tasks that were trashed long ago, and those that were never filled in. */
export function getOldTrashedTasks(state: RootState, now: number): readonly Task[] {
  const openId = state.taskReducer.taskPropsForDetailSnippet.id;
  const isOld = (task: Task) => (isVoidTask(task, state) ? !canBeDraft(task, now) : isLongInTrash(task, now));
  return getTaskList(state).filter((task) => task.inTrash && task.id !== openId && isOld(task));
}

/** A popup may still be open on it, in this client or another one. */
const canBeDraft = (task: Task, now: number): boolean =>
  Math.max(getCreatedAt(task)?.getTime() ?? 0, task.trashedAt ?? 0) >= now - ONE_DAY;

/** Before that, a plan that is still on its way would look like one that is gone. */
export const canComparePlans = (state: RootState): boolean =>
  (['tasks', 'completedTasks', 'plans'] as const).every(
    (key) => getLoadedCollections(state)[key] && state.firestore.ordered[key],
  );

export interface PlanRepair extends Pick<ServiceTexts, 'error'> {
  readonly task: Task;
  /** What is stored for the task, whatever its own list says. */
  readonly storedPlans: readonly Plan[];
  readonly tasks: Changes<Task>;
  readonly plans?: Changes<Plan>;
}

/** Makes an open task agree with the plans that are stored for it. Nothing where it does already. */
export function repairPlansOfTask(state: RootState, taskId: string): PlanRepair | undefined {
  const task = find(taskId, state);
  if (!task || isDirectCompleted(task)) return undefined;
  const plans = getAllDirectPlans(taskId, state);
  const planIds = plans.map(({ id }) => id);
  const listedIds = getDirectPlanIds(task);
  const duration = getCorrectedDuration(state, task, plans);
  const isListRight =
    planIds.every((id) => listedIds.includes(id)) && listedIds.every((id) => planIds.includes(id));
  if (isListRight && !duration) {
    const moved = plans.some(({ type }) => type === PlanType.FIXED) ? followMovedEvents(state, taskId) : {};
    return moved.plans && { task, storedPlans: plans, tasks: {}, ...moved };
  }

  const { changes: tasks, error } = manageItemAndInheritedPropsForSubTreeChanges(state, task, {
    zentConfig: { plans: planIds, ...getFlags(plans) },
    ...(duration && { duration }),
  });
  return { task, storedPlans: plans, tasks, error };
}

/** A leaf takes as long as its plans together. */
function getCorrectedDuration(
  state: RootState,
  task: Task,
  plans: readonly Plan[],
): WorkDuration | undefined {
  const known = task.duration?.remainingTime;
  // The sessions of a series go by their task's time.
  if (plans.length === 0 || plans.some(isRecurring) || typeof known !== 'number') return undefined;
  const defaultTime = getDefaultDuration(getUser(state));
  let remainingTime = 0;
  for (const { duration } of plans) {
    const time = duration?.remainingTime ?? defaultTime;
    // Nobody can say how long the plans take.
    if (time === undefined) return undefined;
    remainingTime += time;
  }
  const isRight = remainingTime === known || !isLeaveWithCheckActiveSubTasks(task, state);
  return isRight ? undefined : { ...task.duration, remainingTime };
}

/** Only those that the plans ask for. What else is set may be the user's choice. */
function getFlags(plans: readonly Plan[]): ZentConfig {
  const hasFixedPlan = plans.some(({ type }) => type === PlanType.FIXED);
  return {
    ...((plans.length > 1 || hasFixedPlan) && { noInheritance: true }),
    ...(plans.some(isRecurring) && { recurringTask: true }),
    ...(hasFixedPlan && { hasFixedPlan }),
  };
}
