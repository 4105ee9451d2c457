import type { Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import {
  generateSessionIdsAndMergeWithRecurrenceInfo,
  type SessionListItem,
} from '@/model/recurrence/sessionList';
import { byLevel } from '@/queries/index/groupings';
import { getRecurringPlan } from '@/queries/planReadings';
import { getAllPlans } from '@/queries/plans';
import { getTasksWithSpecialPlan } from '@/queries/relatedTasks';
import type { SessionItem } from './itemRules';

const hasTask = (row: SessionListItem): row is SessionListItem & SessionItem => Boolean(row.task);

/**
 * The sessions of all recurring tasks, or of those that are included, parents before their children. Few tasks
 * recur, so they are found from the plans.
 */
export function generateSessions(
  state: RootState,
  isIncluded: (task: Task) => boolean = () => true,
): readonly SessionItem[] {
  const user = getUser(state);
  const plans = getAllPlans(state).filter(isRecurring);
  const tasks = new Set(plans.flatMap(({ id }) => getTasksWithSpecialPlan(id, state)));
  return [...tasks]
    .filter(isIncluded)
    .sort(byLevel)
    .flatMap((task) =>
      generateSessionIdsAndMergeWithRecurrenceInfo(
        task,
        getRecurringPlan(task, state),
        user,
        null,
        null,
        true,
      ),
    )
    .filter(hasTask);
}
