/*
 * Draws every popup of the app, along with the helpers that must run on all screens, in one layer
 * over the whole app. The popups get no props: each is mounted from the start and takes what it
 * needs from elsewhere, so opening one mounts nothing here. The type of the popup table demands an
 * entry for each key that isn't foreign, so a new key without a component fails the type check.
 * The layer lets touches through wherever none of its children stands. LaterPopUps fetches this
 * module with a dynamic import, and a static import from start-up code would pull all the popups
 * into the first load.
 */
import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ForeignPopUp, PopUpKey } from '@/core/popups/arguments';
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

/** What draws each popup. */
export const popUps: Readonly<Record<Exclude<PopUpKey, ForeignPopUp>, ComponentType>> = {
  NODE_MENU: NodeMenuPopUp,
  RESCHEDULE_POPUP: ReschedulePopup,
  ADVANCE_FILTER: AdvancedFilterPopUp,
  QUICK_ADD_TASK: AddEditTaskPopUp,
  EVENT_POPUPS: EventPopup,
  ADD_EDIT_TASK_DETAILS: AddEditTaskDetailsPopUp,
  EDIT_DETAILS: EditDetailsPopUp,
  PLAN_SUMMARY: PlanSummaryPopUp,
  PLAN: PlanPopUp,
  RECURRING_SESSIONS: RecurringSessionsPopup,
  DEFER: DeferPopup,
  FILTER_TASKS: FilterTasksPopUp,
  JUMP_DEPENDENT_MOVE: JumpDependentMovePopUp,
  PARTIAL_MARK_COMPLETE: PartialMarkCompletePopUp,
  TAG_TIME_MAP_BUDGET: TagTimeMapBudgetPopUp,
  COLOR_PICKER: ColorPickerPopUp,
  TASK_NOTE: TaskNotePopUp,
  RECURRING: RecurringPopup,
  RECURRENCE_SUMMARY: RecurrenceSummaryPopup,
  PAUSE_RECURRING: PauseRecurringPopup,
  DURATION: DurationPopUp,
};

/** What follows the store from any screen without an entry of its own. */
const followers = {
  KeyboardManager,
  ZTSnackbars,
  AppStateListener,
  ZTShareMenu,
  QuickActionShortcuts,
  AlertPopUp,
};

/** Mounted once for the whole app. Opening a popup is only a change of its entry in the store. */
export function AllPopUps() {
  // The spread keeps the order of both tables: KeyboardManager comes first, the followers stay
  // ahead of the popups, and DURATION comes last. Among overlapping siblings without a zIndex the
  // later one is drawn on top, so moving an entry can change what covers what. A name used in both
  // tables would leave only the popup's component. The names also serve as React keys.
  const parts = Object.entries({ ...followers, ...popUps });
  return (
    <View style={styles.layer}>
      {parts.map(([name, Part]) => (
        <Part key={name} />
      ))}
    </View>
  );
}

// The popups' own order counts only among them: what lies above them all stays there.
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, zIndex: 0, pointerEvents: 'box-none' },
});
