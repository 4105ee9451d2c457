import { useIsFocused } from '@react-navigation/native';
import type { ComponentType } from 'react';

/**
 * Builds a screen only while it has the navigation focus. What is not shown holds no list, listener or
 * timer, and every visit starts anew with current data.
 */
export function FocusedScreen({ component: Component }: { component: ComponentType }) {
  return useIsFocused() ? <Component /> : null;
}
