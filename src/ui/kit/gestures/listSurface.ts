import type { View, ViewStyle } from 'react-native';

/** What a list's drag and swipe need of the platform beyond the gesture package. A phone needs nothing. */
export interface ListSurface {
  /** For the view that the gestures are attached to. */
  readonly ref: { current: View | null };
  readonly rowStyle?: ViewStyle;
  /** How far beyond the screen rows are drawn ahead, in points. */
  readonly drawDistance: number;
  /** A gesture has taken the touch: until `release` it neither scrolls nor presses. */
  hold(): void;
  release(): void;
}
