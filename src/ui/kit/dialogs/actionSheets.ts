import { dialogs } from './queue';
import type { ActionSheetRequest } from './types';

/** Neither Android nor a browser has an action sheet of its own, so the app draws one. */
export function showActionSheet(sheet: ActionSheetRequest): void {
  dialogs.add({ kind: 'actionSheet', sheet });
}
