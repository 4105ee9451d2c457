import { EventPopup } from '@/ui/calendar/event/EventPopup';
import { ReschedulePopup } from '@/ui/calendar/reschedule/ReschedulePopup';
import { AddEditTaskDetailsPopUp } from '@/ui/editor/details/AddEditTaskDetailsPopUp';
import { TaskNotePopUp } from '@/ui/editor/note/TaskNotePopUp';
import { ColorPickerPopUp } from '@/ui/editor/pickers/ColorPickerPopUp';
import { TagTimeMapBudgetPopUp } from '@/ui/editor/pickers/TagTimeMapBudgetPopUp';
import { AddEditTaskPopUp } from '@/ui/editor/quickAdd/AddEditTaskPopUp';
import { EditDetailsPopUp } from '@/ui/editor/selection/EditDetailsPopUp';
import { AdvancedFilterPopUp } from '@/ui/filters/AdvancedFilterPopUp';
import { FilterTasksPopUp } from '@/ui/filters/FilterTasksPopUp';
import { DeferPopup } from '@/ui/plans/DeferPopup';
import { NodeMenuPopUp } from '@/ui/plans/menu/NodeMenuPopUp';
import { QuickActionShortcuts } from '@/ui/plans/outside/QuickActionShortcuts';
import { ZTShareMenu } from '@/ui/plans/outside/ZTShareMenu';
import { PartialMarkCompletePopUp } from '@/ui/plans/partial/PartialMarkCompletePopUp';
import { PlanPopUp } from '@/ui/plans/plan/PlanPopUp';
import { PlanSummaryPopUp } from '@/ui/plans/summary/PlanSummaryPopUp';
import { PauseRecurringPopup } from '@/ui/recurrence/PauseRecurringPopup';
import { RecurrenceSummaryPopup } from '@/ui/recurrence/RecurrenceSummaryPopup';
import { RecurringSessionsPopup } from '@/ui/recurrence/sessions/RecurringSessionsPopup';
import { RecurringPopup } from '@/ui/recurrence/wizard/RecurringPopup';
import { DurationPopUp } from '@/ui/shared/DurationPopUp';
import { JumpDependentMovePopUp } from '@/ui/shared/picker/JumpDependentMovePopUp';
import { AlertPopUp } from '@/ui/shell/feedback/AlertPopUp';
import { ZTSnackbars } from '@/ui/shell/feedback/ZTSnackbars';
import { AppStateListener } from '@/ui/shell/frame/AppStateListener';
import { KeyboardManager } from '@/ui/shell/frame/KeyboardManager';

/** In the order in which they lie over each other where popups are drawn over the screen. */
export const popUps = {
  KeyboardManager,
  ZTSnackbars,
  NodeMenuPopUp,
  AppStateListener,
  ReschedulePopup,
  AdvancedFilterPopUp,
  ZTShareMenu,
  QuickActionShortcuts,
  AddEditTaskPopUp,
  EventPopup,
  AddEditTaskDetailsPopUp,
  EditDetailsPopUp,
  PlanSummaryPopUp,
  PlanPopUp,
  RecurringSessionsPopup,
  DeferPopup,
  FilterTasksPopUp,
  JumpDependentMovePopUp,
  PartialMarkCompletePopUp,
  TagTimeMapBudgetPopUp,
  ColorPickerPopUp,
  TaskNotePopUp,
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
