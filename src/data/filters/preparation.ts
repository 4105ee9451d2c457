import type { Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { generateSessionIdsAndMergeWithRecurrenceInfo } from '@/model/recurrence/sessionList';
import { getRecurringPlan } from '@/queries/planReadings';
import { getAllPlans } from '@/queries/plans';
import { getTasksWithSpecialPlan } from '@/queries/relatedTasks';
import { inTrashTask, isOnHoldTask, sortWithLevelSorting } from '@/queries/taskPredicates';
import type { ParentChildMap } from './itemTests';

/** Tasks in the trash are nobody's children. */
export function getParentChildMap(tasks: readonly Task[]): ParentChildMap {
  const map: Record<string, Task[]> = {};
  for (const task of tasks) {
    if (!task.parent || !task.ancestors?.length || inTrashTask(task)) continue;
    const children = map[task.parent];
    if (children) children.push(task);
    else map[task.parent] = [task];
  }
  return map;
}

/** The tasks that follow a recurring plan, parents before their children. Few do, so they are found from the plans. */
function getRecurringTasks(state: RootState, tasks: readonly Task[]): readonly Task[] {
  const plans = getAllPlans(state).filter(isRecurring);
  const candidates = new Set(plans.flatMap(({ id }) => getTasksWithSpecialPlan(id, state)));
  return tasks.filter((task) => candidates.has(task)).sort(sortWithLevelSorting);
}

/** What a run needs besides the stored documents. */
export function prepareParentChildMapAndRecurringGeneration(state: RootState, tasks: readonly Task[]) {
  const user = getUser(state);
  const recurringList = getRecurringTasks(state, tasks).flatMap((task) => {
    const plan = getRecurringPlan(task, state);
    return plan && !isOnHoldTask(task)
      ? generateSessionIdsAndMergeWithRecurrenceInfo(task, plan, user, null, null, true)
      : [];
  });
  return { parentChildMap: getParentChildMap(tasks), recurringList };
}
