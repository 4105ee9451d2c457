import { useDispatch } from 'react-redux';
import type { CalendarEvent } from '@/core/documents';
import {
  getAddEditTaskDetailsPopupValue,
  getDeferPopupValue,
  getEventPopupValue,
  getPlanSummaryPopupValue,
} from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { PopUpKey, RecurrenceInfoChangesAction } from '@/core/vocabulary';
import { isRecurringEvent } from '@/model/events/readings';
import { completeEvents } from '@/operations/events';
import { applyActionOnSelectedSessions } from '@/operations/sessions';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { usePartialMarkComplete } from '@/ui/shared/usePartialMarkComplete';

interface CalendarRowAction {
  readonly text: string;
  readonly run: () => unknown;
}

/** What a press on an event's row, a long press and its box do. */
export function useRowActions(event: CalendarEvent) {
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const { handlePartialMarkComplete } = usePartialMarkComplete();
  // Null, since a popup keeps what it isn't told from its last opening.
  const { id, completed, planId = null, sessionId = null } = event;
  const taskId = event.taskId || null;

  const toggleCompletion = () => dispatch(completeEvents([id], !completed));

  function onPress() {
    dispatch(
      isUnscheduledEvent(event)
        ? togglePopUp(
            PopUpKey.PLAN_SUMMARY,
            getPlanSummaryPopupValue(null, taskId, id, planId, sessionId, null, true),
          )
        : togglePopUp(PopUpKey.EVENT_POPUPS, getEventPopupValue({}, id)),
    );
  }

  function getActions(): readonly CalendarRowAction[] {
    const actions: CalendarRowAction[] = [
      { text: completed ? 'Undo mark Complete' : 'Mark Complete', run: toggleCompletion },
      { text: 'Partial Complete', run: () => handlePartialMarkComplete({ taskId, calendarEvent: event }) },
    ];
    if (taskId) {
      const details = getAddEditTaskDetailsPopupValue(true, taskId, true, true);
      actions.push({
        text: 'Edit Task',
        run: () => dispatch(togglePopUp(PopUpKey.ADD_EDIT_TASK_DETAILS, details)),
      });
    }
    if (sessionId && isRecurringEvent(event)) {
      const isSkipped = event.temp && event.dontShowOnCalendar;
      const action = RecurrenceInfoChangesAction[isSkipped ? 'UNDO_SKIP' : 'SKIP'];
      actions.push({
        text: isSkipped ? 'Undo skip' : 'Skip',
        run: () => taskId && dispatch(applyActionOnSelectedSessions(taskId, null, [sessionId], action)),
      });
    }
    const deferral = getDeferPopupValue({}, id, taskId, null, sessionId, null);
    return [...actions, { text: 'Defer', run: () => dispatch(togglePopUp(PopUpKey.DEFER, deferral)) }];
  }

  function onLongPress() {
    const actions = getActions();
    showZtActionSheetWithOptions(
      actions.map(({ text }) => text),
      (index) => actions[index]?.run(),
    );
  }

  return { onPress, onLongPress, toggleCompletion };
}
