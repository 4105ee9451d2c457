import { useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { isRecurring } from '@/core/getters/plan';
import { getPlanFromMapToNodeId, getPlansMapToNodeId, getPopUpArgs } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { getDirectPlanIds } from '@/queries/settings';
import type { SettingsOfName } from '@/ui/editor/name/AddEditTaskName';

/** What the chips have set of that which can also be typed into the name. No value until the draft has arrived. */
export function useDraftSettings(task: Task | undefined): SettingsOfName | undefined {
  const choices = useSelector((state: RootState) => getPopUpArgs(state).QUICK_ADD_TASK?.choices);
  const plans = useSelector((state: RootState) =>
    getPlanFromMapToNodeId(getPlansMapToNodeId(state), task?.id ?? ''),
  );
  if (!task) return undefined;
  const planIds = getDirectPlanIds(task);
  return {
    choices: choices ?? noEntries,
    present: {
      plan: planIds.length > 0,
      dueDate: Boolean(task.zentConfig?.dueDate),
      duration: typeof task.duration?.remainingTime === 'number',
    },
    repeats: planIds.some((id) => isRecurring(plans[id])),
  };
}
