import { ActionSheetIOS } from 'react-native';
import type { ActionSheetRequest } from './types';

export function showActionSheet({ onClose, options, ...settings }: ActionSheetRequest): void {
  ActionSheetIOS.showActionSheetWithOptions({ ...settings, options: [...options] }, onClose);
}
