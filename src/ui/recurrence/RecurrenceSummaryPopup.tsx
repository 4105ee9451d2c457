import { useSelector } from 'react-redux';
import type { RootState } from '@/core/store/state';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { RecurrenceSummaryPopupContent } from '@/ui/shared/RecurrenceSummaryPopupContent';
import { Sheet } from '@/ui/shell/popups/Sheet';
import { type PlanPopUpProps, useOpenPopUp } from './useOpenPopUp';

export function RecurrenceSummaryPopup() {
  const popUp = useOpenPopUp('RECURRENCE_SUMMARY', 'RecurrenceSummaryPopup');
  return popUp ? <Summary {...popUp} /> : null;
}

function Summary({ taskId, planId, onClose }: PlanPopUpProps) {
  const task = useSelector((state: RootState) => find(taskId, state));
  const plan = useSelector((state: RootState) => findPlan(planId, state));
  return (
    <Sheet label="Recurrence" onClose={onClose}>
      <RecurrenceSummaryPopupContent task={task} plan={plan} onClose={onClose} />
    </Sheet>
  );
}
