import { useDispatch, useSelector } from 'react-redux';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { RecurrenceSummaryPopupContent } from '@/ui/shared/RecurrenceSummaryPopupContent';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';

export const RecurrenceSummaryPopup = whileOpen('RECURRENCE_SUMMARY', Summary);

function Summary({ taskId, planId }: PopUpArguments['RECURRENCE_SUMMARY']) {
  const dispatch = useDispatch<AppDispatch>();
  const task = useSelector((state: RootState) => find(taskId, state));
  const plan = useSelector((state: RootState) => findPlan(planId, state));
  const close = () => dispatch(closePopUp('RECURRENCE_SUMMARY'));
  return (
    <Sheet label="Recurrence" onClose={close}>
      <RecurrenceSummaryPopupContent task={task} plan={plan} onClose={close} />
    </Sheet>
  );
}
