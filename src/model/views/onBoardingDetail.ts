/*
 * Builds the record that the tour shows for one task by laying the user's choices over the task's
 * stored settings, with the user's defaults beneath both. The exported function settles name, time
 * maps and duration field by field and leaves the plans to getPlans, which picks one source for
 * the whole list instead of merging several. State is only read here.
 */
import type { Plan, Task } from '@/core/documents';
import { getDefaultTimeMap, getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import type { SettingValue } from '@/core/store/viewModels';
import { getTimeMapIds } from '@/model/tree/settingValues';
import { findPlan } from '@/queries/plans';
import { getDirectPlanIds } from '@/queries/settings';
import { getDefaultDuration } from '@/queries/taskPredicates';

/** What the tour of the app shows of its task. */
export interface OnBoardingDetail {
  readonly id: string;
  readonly name?: string;
  readonly timemapIds?: SettingValue<readonly string[]>;
  readonly plans: readonly (Pick<Plan, 'start' | 'end'> & { readonly inherited: boolean })[];
  /** Minutes. */
  readonly duration: { readonly remainingTime?: number; readonly inherited: false };
}

/** What the user has chosen so far; it comes before what is stored. */
interface Choices extends Pick<Plan, 'start' | 'end'> {
  /**
   * Gives way to a chosen start or end.
   */
  readonly plan?: Plan;
  readonly name?: string;
  readonly timemapIds?: SettingValue<readonly string[]>;
  /**
   * Minutes; null and 0 both count as nothing chosen.
   */
  readonly remainingTime?: number | null;
}

/**
 * A chosen name may be empty, since only null and undefined fall through to the stored one. The
 * remaining time is stricter: a chosen 0 yields to the stored value, whereas a stored 0 is kept
 * and does not bring in the default.
 */
export function prepareOnBoardingDetailOfTask(
  state: RootState,
  task: Task | null | undefined,
  chosen: Choices = {},
): OnBoardingDetail | Readonly<Record<string, never>> {
  if (!task) return {};
  const { zentConfig, inheritedConfigs, duration } = task;
  return {
    id: task.id,
    name: chosen.name ?? task.name,
    timemapIds: chosen.timemapIds ?? getTimeMapIds(zentConfig, inheritedConfigs, getDefaultTimeMap(state)),
    plans: getPlans(state, task, chosen),
    duration: {
      remainingTime: chosen.remainingTime || (duration?.remainingTime ?? getDefaultDuration(getUser(state))),
      inherited: false,
    },
  };
}

function getPlans(state: RootState, task: Task, { start, end, plan }: Choices): OnBoardingDetail['plans'] {
  // Null is a choice too: a plan without that bound.
  if (start !== undefined || end !== undefined) return [{ start, end, inherited: false }];
  const periodsOf = (plans: readonly Plan[], inherited: boolean) =>
    plans.map((each) => ({ start: each.start, end: each.end, inherited }));
  if (plan) return periodsOf([plan], false);
  // Own ids block the inherited plans even if none of them can be found; the list is then empty.
  const ownIds = getDirectPlanIds(task);
  if (ownIds.length > 0)
    return periodsOf(
      ownIds.flatMap((id) => findPlan(id, state) ?? []),
      false,
    );
  // Of the inherited plans only the first counts; flat() turns a plan that is not found into an
  // empty list.
  return periodsOf([findPlan(task.inheritedConfigs?.plans?.[0], state) ?? []].flat(), true);
}
