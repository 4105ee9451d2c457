/*
 * Supplies the rule text, the hold state and the handlers for a summary of a recurring task.
 * Handlers that open another popup go through leaveFor, which also closes the summary; releasing a
 * hold and deleting are dispatched directly and don't call onClose.
 */
import { useDispatch } from 'react-redux';
import type { Plan, Task } from '@/core/documents';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch, Operation } from '@/core/store/operation';
import { doTogglePopup } from '@/core/utils';
import { SkipActionType } from '@/core/vocabulary';
import { deletePlan } from '@/operations/plans';
import { skip } from '@/operations/sessions';
import { interactionScheduler, isIOS } from '@/ui/kit/interactions';

export interface RecurrenceSummaryProps {
  readonly task: Task | null | undefined;
  readonly plan: Plan | null | undefined;
  readonly onClose: () => void;
}

export function useRecurrenceSummary({ task, plan, onClose }: RecurrenceSummaryProps) {
  const dispatch = useDispatch<AppDispatch>();
  const taskId = task?.id ?? null;
  const planId = plan?.id ?? null;
  // Only the task's own hold can be released here.
  const onHold = Boolean(task?.zentConfig?.onHold);

  // onClose runs as soon as doTogglePopup returns. When the opening itself is dispatched is up to
  // doTogglePopup, which gets it as a callback.
  function leaveFor(opening: Operation) {
    doTogglePopup(isIOS, interactionScheduler, () => dispatch(opening));
    onClose();
  }

  return {
    recurringSummeryText: plan?.recurrencePattern?.ruleText ?? '',
    onHold,
    changeOnClick: () => leaveFor(openPopUp('RECURRING', { taskId, planId })),
    onViewSessions: () => leaveFor(openPopUp('RECURRING_SESSIONS', { taskId, planId, hasSkipAction: true })),
    // One button does both: a held task is released at once, any other gets the popup for pausing.
    onPauseRestart() {
      if (onHold) dispatch(skip(taskId, planId, [], null, null, SkipActionType.TASK_UNDO_HOLD, true));
      else leaveFor(openPopUp('PAUSE_RECURRING', { taskId, planId }));
    },
    onDelete() {
      if (taskId) dispatch(deletePlan(planId, taskId, false));
    },
  };
}
