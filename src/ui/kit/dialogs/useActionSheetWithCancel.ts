import { showActionSheet } from './actionSheets';
import type { ActionSheetSettings } from './types';

/**
 * Offers the texts with "Cancel" below them. Closing the sheet without a choice counts as "Cancel".
 * `settings` replace the sheet's own of the same name.
 */
function showZtActionSheetWithOptions(
  options: readonly string[],
  onSelect: (index: number) => void,
  settings: Partial<ActionSheetSettings> = {},
  onCancel?: () => void,
): void {
  const cancelButtonIndex = settings.cancelButtonIndex ?? options.length;
  showActionSheet({
    options: [...options, 'Cancel'],
    ...settings,
    cancelButtonIndex,
    onClose: (index) => (index === cancelButtonIndex ? onCancel?.() : onSelect(index)),
  });
}

const actionSheet = { showZtActionSheetWithOptions };

export const useActionSheetWithCancel = () => actionSheet;
