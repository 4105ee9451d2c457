import { ToastAndroid } from 'react-native';
import type { ToastPosition } from './types';

/** Shows a short message that goes away by itself. */
export function showToast(message: string, position: ToastPosition = 'bottom'): void {
  const gravity = position === 'top' ? ToastAndroid.TOP : ToastAndroid.BOTTOM;
  ToastAndroid.showWithGravity(message, ToastAndroid.SHORT, gravity);
}
