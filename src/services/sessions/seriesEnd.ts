import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { hasSessionLeft } from '@/model/recurrence/sessionDays';
import { indexOf } from '@/queries/index/sharedIndex';
import { getRecurringPlan } from '@/queries/planReadings';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';

/** Whether the task recurs, and a session of it is still to be done: its own, or without those one of its subtasks. */
export function hasSessionsToDo(state: RootState, task: Task): boolean {
  const plan = getRecurringPlan(task, state);
  if (!plan) return false;
  if (isLeaveWithCheckActiveSubTasks(task, state)) return hasSessionLeft(task, plan);
  return indexOf(state)
    .inheritorsOf(plan.id)
    .some(
      (each) =>
        each.ancestors?.includes(task.id) &&
        isLeaveWithCheckActiveSubTasks(each, state) &&
        getRecurringPlan(each, state) === plan &&
        hasSessionLeft(each, plan),
    );
}
