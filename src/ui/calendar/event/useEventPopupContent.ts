import { useEffect, useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { type DateInput, getHoursAndMinute } from '@/core/dates';
import type { CalendarEvent, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { openPopUp } from '@/core/popups/operations';
import { getFirestoreOrderedByCollection, getPopUpIsOpen, getTaskDetails } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { toggleAlertPopUp, toggleSnackbar } from '@/core/uiState/actions';
import { isObjectEmpty } from '@/core/utils';
import { doTogglePopup } from '@/core/utils/togglePopup';
import { DeviceKind, RecurrenceInfoChangesAction } from '@/core/vocabulary';
import { loadTaskDetails } from '@/data/listeners/taskDetails';
import { isWriteKept } from '@/data/persistence/journal';
import { setAllDay, setBuffer, setEnd, setParent, setPin, setSideLine, setStart } from '@/model/events/edits';
import {
  completeEvent,
  createEvent,
  deleteEvent,
  needToDeleteTaskOrUnPlanForDynamicEvent,
  unPlanRelatedTask,
  updateEvent,
} from '@/operations/events';
import { applyActionOnSelectedSessions } from '@/operations/sessions';
import { search } from '@/operations/views';
import { isDynamic, isFixedEvent, toFireStoreEvent } from '@/queries/eventDisplay';
import { SearchScope } from '@/queries/search';
import { announce, useAlert } from '@/ui/kit/dialogs';
import { interactionScheduler, isIOS } from '@/ui/kit/interactions';
import { useLatest } from '@/ui/kit/useLatest';
import { setTrashAloud } from '@/ui/shell/feedback/trash';
import { useKeptSave } from '@/ui/shell/popups/useKeptSave';
import { getEdits } from './eventEdits';

export interface EventPopupProps {
  /** As it is stored, or the template of a new one. */
  readonly eventParam: CalendarEvent;
  readonly isNew: boolean;
  readonly onClose: () => void;
}

const NOTE_DELAY = 110;

const logClick = (control: string) => Logger.addAction(`${DeviceKind.MOBILE}_event_popup_${control}_clicked`);

/** The long note of the event's task where that has a details document, else the event's own. */
function useNote({ taskId, note }: CalendarEvent): string | null | undefined {
  const dispatch = useDispatch<AppDispatch>();
  // The task's sheet shares the listener, and ends it when it closes.
  const isSheetOpen = useSelector((state: RootState) => getPopUpIsOpen(state, 'ADD_EDIT_TASK_DETAILS'));
  useEffect(() => {
    if (taskId && !isSheetOpen) dispatch(loadTaskDetails(taskId, 'taskDetails'));
  }, [taskId, isSheetOpen, dispatch]);
  const details = useSelector((state: RootState) =>
    taskId ? getTaskDetails(getFirestoreOrderedByCollection(state, 'taskDetails'), taskId) : null,
  );
  return details ? details.note : note;
}

/** A fixed event is changed in a copy until it is saved. Any other is written at each change. */
function useLocalCopy(eventParam: CalendarEvent) {
  const dispatch = useDispatch<AppDispatch>();
  const isFixed = isFixedEvent(eventParam);
  const [local, setLocal] = useState({ base: eventParam, edits: {} });
  // What was written at once only bridges the time until its delivery.
  const event: CalendarEvent = { ...eventParam, ...((isFixed || local.base === eventParam) && local.edits) };
  const keep = (copy: CalendarEvent) => setLocal({ base: eventParam, edits: getEdits(eventParam, copy) });
  function change(copy: CalendarEvent) {
    if (isFixed || dispatch(updateEvent(copy.id, copy))) keep(copy);
  }

  // The note goes onto the copy as that is after the wait.
  const keepNote = useLatest((note: string) => keep({ ...event, note }));
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  function handleNoteChanges(note: string) {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => keepNote.current(note), NOTE_DELAY);
  }
  return { event, change, handleNoteChanges };
}

function useDeleteQuestion({ eventParam: event, isNew, onClose }: EventPopupProps) {
  const dispatch = useDispatch<AppDispatch>();
  const { createTwoButtonAlert, createThreeButtonAlert } = useAlert();

  function unplanTask() {
    Logger.addAction('event_delete_popup_unplan_task_clicked');
    if (dispatch(unPlanRelatedTask(event.id))) onClose();
  }
  function deleteTask() {
    Logger.addAction('event_delete_popup_delete_task_clicked');
    if (event.taskId && dispatch(setTrashAloud([event.taskId], true))) onClose();
  }
  function deleteItself() {
    if (!isNew && !dispatch(deleteEvent(event))) return;
    announce('Deleted.');
    onClose();
  }

  return function deleteItemHelper() {
    logClick('delete');
    if (!isDynamic(event)) {
      createTwoButtonAlert('', 'Delete Event?', 'DELETE', deleteItself, 'CANCEL', undefined, true);
    } else if (dispatch(needToDeleteTaskOrUnPlanForDynamicEvent(event))) {
      const question = 'What would you like to do?';
      // biome-ignore format: a line for each button
      createThreeButtonAlert(
        '', question,
        'Unplan task', unplanTask,
        'Delete task', deleteTask,
        'CANCEL', undefined,
        true,
      );
    }
  };
}

/** The event as the popup shows it, and what each of its controls does. */
export function useEventPopupContent(props: EventPopupProps) {
  const { eventParam, isNew, onClose } = props;
  const dispatch = useDispatch<AppDispatch>();
  const { event, change, handleNoteChanges } = useLocalCopy(eventParam);
  const { id, taskId, planId, sessionId } = event;
  const saveAndClose = useKeptSave(onClose);
  const isKept = () => dispatch(isWriteKept(`events/${id}`));
  const onSidelineHelper = () => change(setSideLine(event, !event.sideLined));
  const onAllDayHelper = () => change(setAllDay(event, !event.allDay));

  function onEditTask() {
    if (!taskId) return;
    if (isIOS()) onClose();
    doTogglePopup(isIOS, interactionScheduler, () =>
      dispatch(openPopUp('ADD_EDIT_TASK_DETAILS', { taskId, isEditMode: true })),
    );
  }

  return {
    event,
    note: useNote(event),
    isEventChanged: isNew || !isObjectEmpty(getEdits(eventParam, event)),
    deleteItemHelper: useDeleteQuestion(props),

    /** What was refused or could not be kept stays in the popup. */
    addOrUpdate() {
      dispatch(toggleAlertPopUp({}));
      const converted = toFireStoreEvent(event);
      const save = isNew
        ? createEvent(converted, event.parent)
        : updateEvent(id, converted, converted.parent);
      void saveAndClose(() => dispatch(save) && isKept());
    },
    handleTitleChanges: (name: string) => change({ ...event, name }),
    /** Without a task, the event loses its parent. */
    doAsSubTask: (task: Task | null) => change(setParent(event, task)),
    togglePinHelper() {
      logClick('pin_unpin');
      change(setPin(event, !event.pinned));
    },
    handleSideLineSwitchChange() {
      logClick('sideline');
      onSidelineHelper();
    },
    handleAllDaySwitchChange() {
      logClick('all_day');
      onAllDayHelper();
    },
    /** To the day of the one date, at the time of day of the other. */
    updateEventStart(day: DateInput, time: DateInput) {
      const { hour, minute } = getHoursAndMinute(time);
      change(setPin(setStart(event, day, hour, minute), true));
    },
    updateEventEnd(day: DateInput, time: DateInput) {
      const { hour, minute } = getHoursAndMinute(time);
      const result = setEnd(event, day, hour, minute);
      if (result.error) dispatch(toggleSnackbar({ message: result.error }));
      else change(setPin(result.event, true));
    },
    markCompleteHelper() {
      logClick('mark_complete');
      // A title can't be emptied, as by the save button.
      const copy = event.name?.trim() ? event : { ...event, name: eventParam.name };
      if (!isFixedEvent(event) || isObjectEmpty(getEdits(eventParam, copy))) {
        dispatch(completeEvent(id, !event.completed));
        onClose();
        return;
      }
      void saveAndClose(
        async () => (await dispatch(completeEvent(id, !event.completed, toFireStoreEvent(copy)))) && isKept(),
      );
    },
    onSkip() {
      if (!taskId || !sessionId) return;
      const skip = applyActionOnSelectedSessions(
        taskId,
        planId,
        [sessionId],
        RecurrenceInfoChangesAction.SKIP,
      );
      if (dispatch(skip)) dispatch(toggleSnackbar({ message: 'Task skipped' }));
      onClose();
    },
    deferHelper() {
      logClick('defer');
      dispatch(openPopUp('DEFER', { eventId: id }));
    },
    onEditTask,

    // The phone's popup has no controls for the rest.
    onSidelineHelper,
    onAllDayHelper,
    handleNoteChanges,
    onSelectEventBufferHelper: (minutes: number, isBefore: boolean) =>
      change(setBuffer(event, minutes, isBefore)),
    editTask() {
      logClick('edit_task');
      onClose();
      onEditTask();
    },
    /** Ends the search for a parent. */
    onBlurAsSubTask: () => dispatch(search('', SearchScope.ALL_ACTIVE_TASKS)),
    /** An event's filter is chosen only in the other clients: here these two do nothing. */
    doOnSetFilter() {},
    openSearchFilterHelper() {},
  };
}

export type EventPopupLogic = ReturnType<typeof useEventPopupContent>;
