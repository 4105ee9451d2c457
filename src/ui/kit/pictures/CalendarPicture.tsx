/*
 * Draws twelve squares on a calendar sheet and derives the opacity of each from one shared
 * progress value.
 */
import { Animated, StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { useLoop } from '@/ui/kit/useLoop';

/** The order in which the twelve days fill. */
const turns = [0, 7, 3, 10, 5, 1, 9, 6, 11, 4, 8, 2];

/** A sheet of a calendar whose days fill one after another. */
export function CalendarPicture() {
  const { palette } = useTheme();
  // The last turn, 11, is full at 12, so the 3 extra units hold the whole sheet full for a while.
  const progress = useLoop(turns.length + 3, 2400);
  const color = palette.primaryShade6.main;
  return (
    <View aria-hidden style={[styles.sheet, { borderColor: color }]}>
      {turns.map((turn) => {
        // Turn 7 stays at 0.15 up to progress 7 and is full from 8 on. Without the clamp the
        // opacity would run on past both ends.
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

/**
 * Four days fill a row exactly: 160 less borders and padding is 128, which is 4 * 26 + 3 * 8.
 */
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
