import { getRecurringPopupValue } from '@/core/popups/builders';
import { PopUpKey } from '@/core/vocabulary';
import { useOpenPopUp } from '@/ui/recurrence/useOpenPopUp';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';
import { RecurringWizard } from './RecurringWizard';

const closed = getRecurringPopupValue(null, null, null);

/** Makes a task repeat, or changes how it does. */
export function RecurringPopup() {
  const popUp = useOpenPopUp(PopUpKey.RECURRING, 'RecurringPopup', closed);
  if (!popUp) return null;
  return (
    <PopUpModal isOpen aria-label="Repeat" onClose={popUp.onClose}>
      <RecurringWizard key={popUp.taskId} {...popUp} />
    </PopUpModal>
  );
}
