import { Platform } from 'react-native';

/**
 * Names what surrounds a control. A browser's screen reader says that name on the way in. On a phone the surroundings
 * would be one more stop, so there a hint of the control says it.
 */
export const asGroup = (name: string | undefined) =>
  Platform.OS === 'web' && name ? ({ role: 'group', 'aria-label': name } as const) : undefined;
