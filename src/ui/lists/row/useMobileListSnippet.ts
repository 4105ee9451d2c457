/*
 * Turns presses on a list row into operations on the store. The ids come from the props, and the
 * task, its completion and its selection from the state the row was last drawn with. The same
 * press can mean different things: the mode of the list decides between selecting and editing, and
 * the ids present decide what gets completed.
 */
import { useDispatch, useStore } from 'react-redux';
import { openPopUp } from '@/core/popups/operations';
import { getIsMultiSelectionMode, getLastFilter } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { toggleSelect } from '@/core/uiState/actions';
import { ExpandCollapseAction, RecurrenceInfoChangesAction, ViewFilter } from '@/core/vocabulary';
import { completeEvents } from '@/operations/events';
import { applyActionOnSelectedSessions } from '@/operations/sessions';
import { markComplete } from '@/operations/tasks';
import { toggleExpandCollapse } from '@/operations/views';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { setTrashAloud } from '@/ui/shell/feedback/trash';
import type { ListSnippetProps } from './types';
import type { SnippetState } from './useListSnippetState';

const { ADD, REMOVE } = ExpandCollapseAction;

/** What a press on a row, on its box and on its arrow does. Swipes and drags belong to the list. */
export function useMobileListSnippet(props: ListSnippetProps, row: SnippetState) {
  const { taskId, eventId, uniqueKey, isExpanded = false, isInAdvancedFilter } = props;
  const { task, ownSessionId, isCompleted, isSelected } = row;
  const dispatch = useDispatch<AppDispatch>();
  // Read at the press, so that a change of mode draws no row again.
  const store = useStore<RootState>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();

  function containerOnPress() {
    // The row of an event without a task has nothing to open or select.
    if (!taskId) return;
    if (getIsMultiSelectionMode(store.getState())) {
      // Without a getter, or when it knows no item for the key, the task itself is selected.
      const item = props.getItemDataFromContainer?.(uniqueKey) ?? task;
      if (item) dispatch(toggleSelect(item, isSelected ? REMOVE : ADD, isInAdvancedFilter));
    } else {
      dispatch(openPopUp('QUICK_ADD_TASK', { taskId, isEditMode: true }));
    }
  }

  function containerOnLongPress() {
    const isInTrashList = getLastFilter(store.getState()) === ViewFilter.TRASH && !isInAdvancedFilter;
    // Both must hold: the list is the trash, and the task is marked as being in it. Rows of the
    // advanced filter don't count as the trash list, whatever the last filter was.
    if (!isInTrashList || !task?.inTrash) return;
    showZtActionSheetWithOptions(['Restore'], () => dispatch(setTrashAloud([task.id], false)));
  }

  function toggleCompletion() {
    // The narrowest target wins. A row with a task, an event and its own session changes that
    // session only; without the session it changes the event, and the task's turn comes only when
    // there is no event either.
    if (taskId && ownSessionId) {
      const { COMPLETE, UNDO_COMPLETE } = RecurrenceInfoChangesAction;
      dispatch(
        applyActionOnSelectedSessions(taskId, null, [ownSessionId], isCompleted ? UNDO_COMPLETE : COMPLETE),
      );
    } else if (eventId) dispatch(completeEvents([eventId], !isCompleted));
    else if (taskId) dispatch(markComplete([taskId], !isCompleted));
  }

  function handleExpandCollapse() {
    if (!taskId) return;
    // Gets the state before the press, while the dispatch below names the change: an open row
    // passes true here and REMOVE there.
    props.handleExpandCollapseInState?.(taskId, isExpanded);
    dispatch(toggleExpandCollapse([{ id: taskId }], isExpanded ? REMOVE : ADD));
  }

  return { containerOnPress, containerOnLongPress, toggleCompletion, handleExpandCollapse };
}
