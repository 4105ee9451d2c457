import { useEffect, useEffectEvent } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { isRecurring } from '@/core/getters/plan';
import { getPlanPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { PopUpEntry, RootState } from '@/core/store/state';
import { toggleAlertPopUp, updateSelectedData } from '@/core/uiState/actions';
import { PopUpKey } from '@/core/vocabulary';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { RecurrenceSummaryPopupContent } from '@/ui/shared/RecurrenceSummaryPopupContent';
import { alertType } from '@/ui/shell/feedback/messageKinds';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { PlanPopUpContent } from './PlanPopUpContent';
import { getPlanFault } from './planDraft';

/** Gives a task, or all selected ones, a plan. A recurring plan shows its summary in place of the editor. */
export const PlanPopUp = whileOpen(PopUpKey.PLAN, PlanPopUpBody);

function PlanPopUpBody({ taskId = null, planId, isMultiSelect }: PopUpEntry) {
  const dispatch = useDispatch<AppDispatch>();
  const task = useSelector((state: RootState) => find(taskId, state));
  const plan = useSelector((state: RootState) => findPlan(planId, state));
  const repeats = isRecurring(plan);

  const onClose = () => {
    dispatch(togglePopUp(PopUpKey.PLAN, getPlanPopupValue(null, null, null, null, null, false)));
    if (isMultiSelect) dispatch(updateSelectedData([]));
  };
  const fault = plan && !repeats ? getPlanFault(plan) : undefined;
  const refuse = useEffectEvent((message: string) => {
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
