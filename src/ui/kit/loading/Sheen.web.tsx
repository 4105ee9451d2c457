import { StyleSheet, View, type ViewStyle } from 'react-native';
import { LIGHT_WIDTH, Light } from './Light';

/** One light moves over all shapes. The browser moves it by itself, while the page reads the data. */
export function Sheen(_: { readonly distance: number }) {
  return (
    <View style={styles.track}>
      <Light />
    </View>
  );
}

const motion = {
  animationDuration: '1.2s',
  animationIterationCount: 'infinite',
  animationTimingFunction: 'linear',
  animationKeyframes: { from: { transform: 'translateX(0)' }, to: { transform: 'translateX(100%)' } },
} as ViewStyle;

const styles = StyleSheet.create({
  track: { position: 'absolute', top: 0, bottom: 0, left: -LIGHT_WIDTH, right: 0, ...motion },
});
