import { useDispatch } from 'react-redux';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';
import { RecurringWizard } from './RecurringWizard';

/** Makes a task repeat, or changes how it does. */
export const RecurringPopup = whileOpen('RECURRING', RecurringPopupContent);

function RecurringPopupContent({ taskId, planId }: PopUpArguments['RECURRING']) {
  const dispatch = useDispatch<AppDispatch>();
  const close = () => dispatch(closePopUp('RECURRING'));
  return (
    <Sheet label="Repeat" onClose={close} isFullHeight>
      <RecurringWizard taskId={taskId} planId={planId} onClose={close} />
    </Sheet>
  );
}
