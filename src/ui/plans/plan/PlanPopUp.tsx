import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { isRecurring } from '@/core/getters/plan';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { toggleAlertPopUp, updateSelectedData } from '@/core/uiState/actions';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { useEvent } from '@/ui/kit/useEvent';
import { RecurrenceSummaryPopupContent } from '@/ui/shared/RecurrenceSummaryPopupContent';
import { alertType } from '@/ui/shell/feedback/messageKinds';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { PlanPopUpContent } from './PlanPopUpContent';
import { getPlanFault } from './planDraft';

/** Gives a task, or all selected ones, a plan. A recurring plan shows its summary in place of the editor. */
export const PlanPopUp = whileOpen('PLAN', PlanPopUpBody);

function PlanPopUpBody({ taskId = null, planId, isMultiSelect }: PopUpArguments['PLAN']) {
  const dispatch = useDispatch<AppDispatch>();
  const task = useSelector((state: RootState) => find(taskId, state));
  const plan = useSelector((state: RootState) => findPlan(planId, state));
  const repeats = isRecurring(plan);

  const onClose = () => {
    dispatch(closePopUp('PLAN'));
    if (isMultiSelect) dispatch(updateSelectedData([]));
  };
  const fault = plan && !repeats ? getPlanFault(plan) : undefined;
  const refuse = useEvent((message: string) => {
    onClose();
    dispatch(toggleAlertPopUp({ message, type: alertType.ERROR_MESSAGE }));
  });
  useEffect(() => {
    if (fault) refuse(fault);
  }, [fault]);
  if (fault) return null;

  return (
    <Sheet label="Plan" onClose={onClose} isFullHeight={!repeats}>
      {repeats ? (
        <RecurrenceSummaryPopupContent task={task} plan={plan} onClose={onClose} />
      ) : (
        <PlanPopUpContent taskId={isMultiSelect ? null : taskId} task={task} plan={plan} onClose={onClose} />
      )}
    </Sheet>
  );
}
