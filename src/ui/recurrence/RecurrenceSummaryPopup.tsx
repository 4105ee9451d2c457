import { useSelector } from 'react-redux';
import { getRecurrenceSummaryPopupValue } from '@/core/popups/builders';
import type { RootState } from '@/core/store/state';
import { PopUpKey } from '@/core/vocabulary';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { RecurrenceSummaryPopupContent } from '@/ui/shared/RecurrenceSummaryPopupContent';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';
import { type PlanPopUpProps, useOpenPopUp } from './useOpenPopUp';

const closed = getRecurrenceSummaryPopupValue(null, null, null, null);

export function RecurrenceSummaryPopup() {
  const popUp = useOpenPopUp(PopUpKey.RECURRENCE_SUMMARY, 'RecurrenceSummaryPopup', closed);
  return popUp ? <Summary {...popUp} /> : null;
}

function Summary({ taskId, planId, onClose }: PlanPopUpProps) {
  const task = useSelector((state: RootState) => find(taskId, state));
  const plan = useSelector((state: RootState) => findPlan(planId, state));
  return (
    <PopUpModal isOpen aria-label="Recurrence" onClose={onClose}>
      <RecurrenceSummaryPopupContent task={task} plan={plan} onClose={onClose} />
    </PopUpModal>
  );
}
