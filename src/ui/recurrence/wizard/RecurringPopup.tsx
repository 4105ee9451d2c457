import { useOpenPopUp } from '@/ui/recurrence/useOpenPopUp';
import { Sheet } from '@/ui/shell/popups/Sheet';
import { RecurringWizard } from './RecurringWizard';

/** Makes a task repeat, or changes how it does. */
export function RecurringPopup() {
  const popUp = useOpenPopUp('RECURRING', 'RecurringPopup');
  if (!popUp) return null;
  return (
    <Sheet label="Repeat" onClose={popUp.onClose} isFullHeight>
      <RecurringWizard key={popUp.taskId} {...popUp} />
    </Sheet>
  );
}
