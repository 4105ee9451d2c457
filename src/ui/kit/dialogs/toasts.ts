import { AccessibilityInfo } from 'react-native';
import { toasts } from './queue';
import type { ToastPosition } from './types';

/** Shows a short message that goes away by itself. */
export function showToast(message: string, position: ToastPosition = 'bottom'): void {
  toasts.add({ message, position });
  // For iOS, where no region of the screen is read out when it changes, as it is in a browser.
  AccessibilityInfo.announceForAccessibility(message);
}
