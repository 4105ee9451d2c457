import { useEffect, useState } from 'react';
import { Animated, Easing, Platform, StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';

/** The order in which the twelve days fill. */
const turns = [0, 7, 3, 10, 5, 1, 9, 6, 11, 4, 8, 2];

/** A sheet of a calendar whose days fill one after another. */
export function CalendarPicture() {
  const { palette } = useTheme();
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const useNativeDriver = Platform.OS !== 'web';
    const filling = Animated.loop(
      Animated.timing(progress, {
        toValue: turns.length + 3,
        duration: 2400,
        easing: Easing.linear,
        useNativeDriver,
      }),
    );
    filling.start();
    return () => filling.stop();
  }, [progress]);
  const color = palette.primaryShade6.main;
  return (
    <View aria-hidden style={[styles.sheet, { borderColor: color }]}>
      {turns.map((turn) => {
        const opacity = progress.interpolate({
          inputRange: [turn, turn + 1],
          outputRange: [0.15, 1],
          extrapolate: 'clamp',
        });
        return <Animated.View key={turn} style={[styles.day, { backgroundColor: color, opacity }]} />;
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: {
    width: 160,
    padding: 12,
    gap: 8,
    flexDirection: 'row',
    flexWrap: 'wrap',
    borderWidth: 4,
    borderTopWidth: 30,
    borderRadius: 14,
    backgroundColor: '#fff',
  },
  day: { width: 26, height: 26, borderRadius: 5 },
});
