import { useDispatch, useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getEventPopupValue, getQuickAddTaskPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import { getIsMultiSelectionMode } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { PopUpKey } from '@/core/vocabulary';
import { AddActionButton } from '@/ui/editor/quickAdd/AddActionButton';

/** Gives way to the action bar of a multi-selection. */
export function FloatingAddButton() {
  const dispatch = useDispatch<AppDispatch>();
  if (useSelector(getIsMultiSelectionMode)) return null;

  function addTask() {
    Logger.consoleLog('called', 'MainApp', 'addTask');
    const value = getQuickAddTaskPopupValue(true, null, false, true, '', false, null, null);
    dispatch(togglePopUp(PopUpKey.QUICK_ADD_TASK, value));
  }
  function addEvent() {
    Logger.consoleLog('called', 'MainApp', 'addEvent');
    dispatch(togglePopUp(PopUpKey.EVENT_POPUPS, getEventPopupValue({}, null)));
  }
  return <AddActionButton addTask={addTask} addEvent={addEvent} />;
}
