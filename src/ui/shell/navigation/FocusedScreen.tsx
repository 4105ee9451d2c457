import { useIsFocused } from '@react-navigation/native';
import type { ComponentType } from 'react';
import { useDatesKey } from '@/ui/shell/frame/useDatesKey';

/**
 * Builds a screen only while it has the navigation focus. What is not shown holds no list, listener or
 * timer, and every visit starts anew with current data. A new day draws the screen anew, but is no navigation.
 */
export function FocusedScreen({ component: Component }: { component: ComponentType }) {
  const datesKey = useDatesKey();
  return useIsFocused() ? <Component key={datesKey} /> : null;
}
