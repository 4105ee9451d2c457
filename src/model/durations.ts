import type { Plan, Task, WorkDuration } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import type { RemainingTime } from '@/core/store/viewModels';
import { indexOf } from '@/queries/index/sharedIndex';
import { findPlan } from '@/queries/plans';
import {
  getDefaultDuration,
  hasDirectPlan,
  hasPlan,
  hasPlanInDirectPlan,
  isActiveTask,
} from '@/queries/taskPredicates';
import { find, getSubTree } from '@/queries/tasks';
import { isLeaveWithCheckActiveSubTasks } from './subtasks';

const hasRemainingTime = (duration: WorkDuration | null | undefined): boolean =>
  typeof duration?.remainingTime === 'number';

/**
 * The minutes that are still to do for a task, or for one of the plans that it has or follows. A document that
 * is on its way into the store can be given along.
 */
export function getRemainingTime(
  taskId: string,
  planId: string | null | undefined,
  state: RootState,
  task: Task | null | undefined = find(taskId, state),
  plan?: Plan | null,
): RemainingTime {
  if (!task) return noEntries;
  if (!planId) return getOwnRemainingTime(task);
  return isLeaveWithCheckActiveSubTasks(task, state)
    ? getRemainingTimeOfLeaf(task, planId, state, plan)
    : getRemainingTimeOfParent(task, planId, state);
}

const getOwnRemainingTime = ({ duration }: Task): RemainingTime =>
  hasRemainingTime(duration) ? { remainingTime: duration?.remainingTime, inherited: false } : noEntries;

function getRemainingTimeOfLeaf(
  task: Task,
  planId: string,
  state: RootState,
  givenPlan?: Plan | null,
): RemainingTime {
  const isGiven = givenPlan?.id === planId && hasPlanInDirectPlan(planId, task);
  const plan = isGiven ? givenPlan : findPlan(planId, state);
  const isOwn = isGiven || plan?.taskId === task.id;
  const defaultTime = { remainingTime: getDefaultDuration(getUser(state)), inherited: true };
  if (isOwn) {
    return hasRemainingTime(plan?.duration)
      ? { remainingTime: plan?.duration?.remainingTime, inherited: false }
      : defaultTime;
  }
  if (!hasDirectPlan(task) && hasRemainingTime(task.duration)) return getOwnRemainingTime(task);
  return defaultTime.remainingTime ? defaultTime : noEntries;
}

/** The work of a parent's plan is that of the open tasks below it that follow the plan. */
function getRemainingTimeOfParent(parent: Task, planId: string, state: RootState): RemainingTime {
  const isOpenLeaf = (task: Task) => isActiveTask(task) && isLeaveWithCheckActiveSubTasks(task, state);
  const followers = indexOf(state)
    .inheritorsOf(planId)
    .filter((task) => task.ancestors?.includes(parent.id) && !hasDirectPlan(task) && isOpenLeaf(task));
  if (followers.length > 0) {
    const times = followers.map((task) => getRemainingTimeOfLeaf(task, planId, state).remainingTime ?? 0);
    return { remainingTime: times.reduce((sum, time) => sum + time, 0), inherited: true };
  }
  const own = parent.duration?.remainingTime;
  const isPlannedBelow = () => getSubTree(parent.id, state).some((task) => hasPlan(task) && isOpenLeaf(task));
  return {
    remainingTime: own && !isPlannedBelow() ? own : getDefaultDuration(getUser(state)),
    inherited: !own,
  };
}
