import { useDispatch } from 'react-redux';
import type { Plan, Task } from '@/core/documents';
import {
  getPauseRecurringPopupValue,
  getRecurringPopupValue,
  getRecurringSessionsPopupValue,
} from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { PopUpEntry } from '@/core/store/state';
import { doTogglePopup } from '@/core/utils';
import { PopUpKey, SkipActionType } from '@/core/vocabulary';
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

  function leaveFor(key: PopUpKey, value: PopUpEntry) {
    doTogglePopup(isIOS, interactionScheduler, () => dispatch(togglePopUp(key, value)));
    onClose();
  }

  return {
    recurringSummeryText: plan?.recurrencePattern?.ruleText ?? '',
    onHold,
    changeOnClick: () => leaveFor(PopUpKey.RECURRING, getRecurringPopupValue({}, planId, taskId)),
    onViewSessions: () =>
      leaveFor(PopUpKey.RECURRING_SESSIONS, getRecurringSessionsPopupValue({}, taskId, planId, true)),
    onPauseRestart() {
      if (onHold) dispatch(skip(taskId, planId, [], null, null, SkipActionType.TASK_UNDO_HOLD, true));
      else leaveFor(PopUpKey.PAUSE_RECURRING, getPauseRecurringPopupValue({}, taskId, planId));
    },
    onDelete() {
      if (taskId) dispatch(deletePlan(planId, taskId, false));
    },
  };
}
