import type { StackNavigationOptions } from '@react-navigation/stack';

/** Screens draw their own headers. Without `flex` a browser lets the card grow past the window, and nothing scrolls. */
export const getStackOptions = (backgroundColor: string): StackNavigationOptions => ({
  headerShown: false,
  cardStyle: { flex: 1, backgroundColor },
});
