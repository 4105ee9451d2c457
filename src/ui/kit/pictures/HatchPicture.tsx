import { useId } from 'react';
import { StyleSheet } from 'react-native';
import { Defs, Path, Pattern, Rect, Svg } from 'react-native-svg';

/** Slanted lines that fill the view around them, for time that is still open. */
export function HatchPicture() {
  const id = useId();
  return (
    <Svg width="100%" height="100%" style={StyleSheet.absoluteFill}>
      <Defs>
        <Pattern id={id} width={8} height={8} patternUnits="userSpaceOnUse">
          <Path d="M-2 2l4-4M0 8l8-8M6 10l4-4" stroke="#D9E2EC" strokeWidth={1} />
        </Pattern>
      </Defs>
      <Rect width="100%" height="100%" fill={`url(#${id})`} />
    </Svg>
  );
}
