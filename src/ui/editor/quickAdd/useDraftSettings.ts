import { useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import { getPlanFromMapToNodeId, getPlansMapToNodeId } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { getDueDate } from '@/queries/taskPredicates';
import type { SettingsOfName } from '@/ui/editor/name/AddEditTaskName';

/** What the chips have set of that which can also be typed into the name. No value until all of it has arrived. */
export function useDraftSettings(task: Task | undefined): SettingsOfName | undefined {
  const plans = useSelector((state: RootState) =>
    getPlanFromMapToNodeId(getPlansMapToNodeId(state), task?.id ?? ''),
  );
  const listed = (task?.zentConfig?.plans ?? []).map((id) => plans[id]);
  if (!task || listed.includes(undefined)) return undefined;
  const dueDate = getDueDate(task);
  // A due date brings a plan of its own.
  const chosen = listed.filter((plan) => plan && !(dueDate && plan.end === dueDate && !plan.start));
  return {
    plan:
      chosen.length > 0
        ? JSON.stringify(chosen.map((plan) => [plan?.start, plan?.end, plan?.recurrencePattern?.rule]))
        : undefined,
    dueDate,
    duration: task.duration?.remainingTime,
    repeats: chosen.some(isRecurring),
  };
}
