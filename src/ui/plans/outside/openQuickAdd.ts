import { openPopUp } from '@/core/popups/operations';
import type { Operation } from '@/core/store/operation';

/** For a new task in the inbox, whatever list is shown. */
export const openQuickAddFromOutside = (
  name = '',
  shortNote: string | null = null,
  longNote: string | null = null,
): Operation => openPopUp('QUICK_ADD_TASK', { name, shortNote, longNote, callFromWidget: true });
