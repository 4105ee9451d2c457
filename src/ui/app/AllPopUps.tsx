import { ReschedulePopup } from '@/ui/calendar/reschedule/ReschedulePopup';
import { AddEditTaskDetailsPopUp } from '@/ui/editor/details/AddEditTaskDetailsPopUp';
import { ColorPickerPopUp } from '@/ui/editor/pickers/ColorPickerPopUp';
import { TagTimeMapBudgetPopUp } from '@/ui/editor/pickers/TagTimeMapBudgetPopUp';
import { AddEditTaskPopUp } from '@/ui/editor/quickAdd/AddEditTaskPopUp';
import { EditDetailsPopUp } from '@/ui/editor/selection/EditDetailsPopUp';
import { AdvancedFilterPopUp } from '@/ui/filters/AdvancedFilterPopUp';
import { FilterTasksPopUp } from '@/ui/filters/FilterTasksPopUp';
import { PauseRecurringPopup } from '@/ui/recurrence/PauseRecurringPopup';
import { RecurrenceSummaryPopup } from '@/ui/recurrence/RecurrenceSummaryPopup';
import { RecurringSessionsPopup } from '@/ui/recurrence/sessions/RecurringSessionsPopup';
import { RecurringPopup } from '@/ui/recurrence/wizard/RecurringPopup';
import { DurationPopUp } from '@/ui/shared/DurationPopUp';
import { AlertPopUp } from '@/ui/shell/feedback/AlertPopUp';
import { ZTSnackbars } from '@/ui/shell/feedback/ZTSnackbars';
import { AppStateListener } from '@/ui/shell/frame/AppStateListener';
import { KeyboardManager } from '@/ui/shell/frame/KeyboardManager';

/** In the order in which they lie over each other where popups are drawn over the screen. */
const popUps = {
  KeyboardManager,
  ZTSnackbars,
  AppStateListener,
  ReschedulePopup,
  AdvancedFilterPopUp,
  AddEditTaskPopUp,
  AddEditTaskDetailsPopUp,
  EditDetailsPopUp,
  RecurringSessionsPopup,
  FilterTasksPopUp,
  TagTimeMapBudgetPopUp,
  ColorPickerPopUp,
  RecurringPopup,
  RecurrenceSummaryPopup,
  PauseRecurringPopup,
  DurationPopUp,
  AlertPopUp,
};

/** Everything that follows the store from any screen. Opening a popup is only a change of its entry there. */
export function AllPopUps() {
  return Object.entries(popUps).map(([name, PopUp]) => <PopUp key={name} />);
}
