import type { Tag, Task, TimeMap } from '@/core/documents';
import { getDefaultBudget, getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { indexOf } from './index/sharedIndex';
import { getBudgetZone, getTimeMaps, hasPlan } from './taskPredicates';
import { getTaskList } from './tasks';

/** The tasks that have the plan themselves or take it over. */
export function getTasksWithSpecialPlan(planId: string, state: RootState): readonly Task[] {
  const { holdersOf, inheritorsOf } = indexOf(state);
  return [...new Set([...holdersOf(planId), ...inheritorsOf(planId)])];
}

// Those that name something themselves
export const getRelatedTaskForTag = (tagId: string, state: RootState): readonly Task[] =>
  getTaskList(state).filter(({ tagIds }) => tagIds?.includes(tagId));
export const getRelatedTaskForTimeMap = (timeMapId: string, state: RootState): readonly Task[] =>
  getTaskList(state).filter(({ zentConfig }) => zentConfig?.timeMapIds?.includes(timeMapId));
export const getRelatedTaskForBudget = (zoneId: string, state: RootState): readonly Task[] =>
  getTaskList(state).filter(({ zentConfig }) => zentConfig?.budgetZoneId === zoneId);

const count = (state: RootState, isCounted: (task: Task) => boolean | undefined): number =>
  getTaskList(state).filter(isCounted).length;

export const countOfRelatedTasksForTag = ({ id }: Pick<Tag, 'id'>, state: RootState): number =>
  getRelatedTaskForTag(id, state).length;

/** Planned tasks without any time map are done in the default one. */
export const countOfRelatedTasksForTimeMap = (
  { id, defaultTimeMap }: Pick<TimeMap, 'id' | 'defaultTimeMap'>,
  state: RootState,
): number =>
  count(
    state,
    (task) =>
      task.zentConfig?.timeMapIds?.includes(id) ||
      task.inheritedConfigs?.timeMapIds?.includes(id) ||
      (defaultTimeMap && getTimeMaps(task).length === 0 && hasPlan(task)),
  );

/** With the flag, the planned tasks outside all zones. No value where the user has set no limit for them. */
export function countOfRelatedTasksForBudget(
  zoneId: string | null | undefined,
  state: RootState,
  isDefault?: boolean,
): number | undefined {
  if (isDefault) {
    const limits = getDefaultBudget(getUser(state));
    if (!limits?.maxDaily && !limits?.maxWeekly) return undefined;
    return count(state, (task) => !getBudgetZone(task) && hasPlan(task));
  }
  return count(
    state,
    ({ zentConfig, inheritedConfigs }) =>
      zentConfig?.budgetZoneId === zoneId || inheritedConfigs?.budgetZoneId === zoneId,
  );
}
