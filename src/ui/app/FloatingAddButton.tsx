/*
 * Offers the button that adds a task or an event, each by opening its popup through the store.
 */
import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { openPopUp } from '@/core/popups/operations';
import { getIsMultiSelectionMode } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { AddActionButton } from '@/ui/editor/quickAdd/AddActionButton';
import { claimKeyboard } from '@/ui/kit/fields';

/** Gives way to the action bar of a multi-selection. */
export function FloatingAddButton() {
  const dispatch = useDispatch<AppDispatch>();
  // Stands after both hooks, so their number stays the same when the mode changes.
  if (useSelector(getIsMultiSelectionMode)) return null;

  function addTask() {
    Logger.consoleLog('called', 'MainApp', 'addTask');
    // Called within the press itself, before the popup opens; adding an event makes no such claim.
    claimKeyboard();
    dispatch(openPopUp('QUICK_ADD_TASK'));
  }
  function addEvent() {
    Logger.consoleLog('called', 'MainApp', 'addEvent');
    dispatch(openPopUp('EVENT_POPUPS'));
  }
  return <AddActionButton addTask={addTask} addEvent={addEvent} />;
}
