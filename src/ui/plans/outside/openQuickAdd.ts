import { getQuickAddTaskPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import type { Operation } from '@/core/store/operation';
import { PopUpKey } from '@/core/vocabulary';

/** For a new task in the inbox, whatever list is shown. */
export const openQuickAddFromOutside = (
  name = '',
  shortNote: string | null = null,
  longNote: string | null = null,
): Operation =>
  togglePopUp(
    PopUpKey.QUICK_ADD_TASK,
    getQuickAddTaskPopupValue(true, null, false, true, name, true, shortNote, longNote),
  );
