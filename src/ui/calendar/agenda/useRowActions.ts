/*
 * Turns presses on an agenda row into dispatched operations. A press opens a popup chosen by the
 * kind of event, a long press offers a list of actions fitted to the event, and the check box
 * flips completion directly. All three work on the event of the current render, so texts and
 * effects agree with what the row shows.
 */
import { useDispatch } from 'react-redux';
import type { CalendarEvent } from '@/core/documents';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { RecurrenceInfoChangesAction } from '@/core/vocabulary';
import { isRecurringEvent } from '@/model/events/readings';
import { completeEvents } from '@/operations/events';
import { applyActionOnSelectedSessions } from '@/operations/sessions';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { usePartialMarkComplete } from '@/ui/shared/usePartialMarkComplete';

/**
 * Keeps a text and its effect together, so that an index into the shown texts is also an index
 * into the effects.
 */
interface CalendarRowAction {
  readonly text: string;
  readonly run: () => unknown;
}

/** What a press on an event's row, a long press and its box do. */
export function useRowActions(event: CalendarEvent) {
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const { handlePartialMarkComplete } = usePartialMarkComplete();
  const { id, completed, planId, sessionId } = event;
  // An empty id becomes null as well, so later checks have one form of no task to deal with.
  const taskId = event.taskId || null;

  // An event whose completed is undefined counts as open, so the first toggle completes it.
  const toggleCompletion = () => dispatch(completeEvents([id], !completed));

  function onPress() {
    dispatch(
      isUnscheduledEvent(event)
        ? openPopUp('PLAN_SUMMARY', { taskId, eventId: id, planId, sessionId })
        : openPopUp('EVENT_POPUPS', { eventId: id }),
    );
  }

  function getActions(): readonly CalendarRowAction[] {
    const actions: CalendarRowAction[] = [
      { text: completed ? 'Undo mark Complete' : 'Mark Complete', run: toggleCompletion },
      { text: 'Partial Complete', run: () => handlePartialMarkComplete({ taskId, calendarEvent: event }) },
    ];
    if (taskId) {
      actions.push({
        text: 'Edit Task',
        run: () => dispatch(openPopUp('ADD_EDIT_TASK_DETAILS', { taskId, isEditMode: true })),
      });
    }
    if (sessionId && isRecurringEvent(event)) {
      // Both flags are needed; with only one of them set, the entry still offers to skip.
      const isSkipped = event.temp && event.dontShowOnCalendar;
      const action = RecurrenceInfoChangesAction[isSkipped ? 'UNDO_SKIP' : 'SKIP'];
      actions.push({
        text: isSkipped ? 'Undo skip' : 'Skip',
        // Without a task id the entry dispatches nothing.
        run: () => taskId && dispatch(applyActionOnSelectedSessions(taskId, null, [sessionId], action)),
      });
    }
    // Building the popup's action has no effect yet; it is dispatched only once the entry is
    // picked.
    const deferral = openPopUp('DEFER', { eventId: id, taskId, sessionId });
    return [...actions, { text: 'Defer', run: () => dispatch(deferral) }];
  }

  // The list is built once per long press and used for both texts and effects. An index outside it
  // runs nothing.
  function onLongPress() {
    const actions = getActions();
    showZtActionSheetWithOptions(
      actions.map(({ text }) => text),
      (index) => actions[index]?.run(),
    );
  }

  return { onPress, onLongPress, toggleCompletion };
}
