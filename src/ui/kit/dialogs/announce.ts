import { AccessibilityInfo, Platform } from 'react-native';
import { announcements } from './queue';

/** Tells who hears the screen what the others see on it. */
export function announce(message: string): void {
  // A browser only reads out what changes on the page.
  if (Platform.OS === 'web') announcements.add(message);
  else AccessibilityInfo.announceForAccessibility(message);
}
