/*
 * Maps a value from `useLoop` to a sideways shift, from one `LIGHT_WIDTH` left of the shapes' edge
 * to `distance` right of it.
 */
import { Animated, StyleSheet } from 'react-native';
import { useLoop } from '@/ui/kit/useLoop';
import { LIGHT_WIDTH, Light } from './Light';

/** One light moves over all shapes. */
export function Sheen({ distance }: { readonly distance: number }) {
  const translateX = useLoop(1, 1200).interpolate({
    inputRange: [0, 1],
    outputRange: [-LIGHT_WIDTH, distance],
  });
  return (
    <Animated.View style={[StyleSheet.absoluteFill, { transform: [{ translateX }] }]}>
      <Light />
    </Animated.View>
  );
}
