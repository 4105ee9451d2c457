import { AccessibilityInfo } from 'react-native';
import { toasts } from './queue';
import type { ToastPosition } from './types';

/** Shows a short message that goes away by itself. Where it lies is up to the dialog host, which sees what is open. */
export function showToast(message: string, _position?: ToastPosition): void {
  toasts.replace({ message }, (other) => other.message === message);
  // For iOS, where no region of the screen is read out when it changes, as it is in a browser.
  AccessibilityInfo.announceForAccessibility(message);
}
