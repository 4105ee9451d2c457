import { getMinutesBetween, isAfter } from '@/core/dates';
import type { SettingChoices } from '@/core/popups/arguments';
import { changePopUp } from '@/core/popups/operations';
import { getPopUpArgs } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { getDuration } from '@/model/plans/durations';
import type { PlanRequest } from '@/model/plans/typedSettings';

type Setting = keyof SettingChoices;

/**
 * What a request chooses. A priority, a tag and a due date bring a plan too, and an appointment brings the length
 * that the task has: nobody has chosen those.
 */
export function getChosenSettings(
  state: RootState,
  taskId: string,
  { action, planId, start, end }: PlanRequest,
): readonly Setting[] {
  if (action === 'HAS_DUE_DATE') return ['dueDate'];
  const hasOwnLength =
    action === 'HAS_FIXED_PLAN' &&
    isAfter(end, start) &&
    getMinutesBetween(start, end) !== getDuration(state, taskId, planId).remainingTime;
  return hasOwnLength ? ['plan', 'duration'] : ['plan'];
}

/** Tells quick add, where the task is its draft, which settings no longer come from the typed name. */
export const noteChoices =
  (taskId: string, settings: readonly Setting[]): Operation =>
  (dispatch, getState) => {
    const entry = getPopUpArgs(getState()).QUICK_ADD_TASK;
    if (entry?.taskId !== taskId) return;
    const counted = settings.map((setting) => [setting, (entry.choices?.[setting] ?? 0) + 1]);
    const choices: SettingChoices = { ...entry.choices, ...Object.fromEntries(counted) };
    dispatch(changePopUp('QUICK_ADD_TASK', { choices }));
  };
