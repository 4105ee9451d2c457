import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';

export const LIGHT_WIDTH = 160;

/** The light that moves over a skeleton. On the white ground between the shapes it can't be seen. */
export function Light() {
  return (
    <LinearGradient
      colors={['rgba(255, 255, 255, 0)', 'rgba(255, 255, 255, 0.8)', 'rgba(255, 255, 255, 0)']}
      start={{ x: 0, y: 0.5 }}
      end={{ x: 1, y: 0.5 }}
      style={styles.light}
    />
  );
}

const styles = StyleSheet.create({
  light: { position: 'absolute', top: 0, bottom: 0, left: 0, width: LIGHT_WIDTH },
});
