import type { ReactNode } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { MultiSelectionIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';

interface SwipedRowProps {
  readonly top: number;
  readonly height: number;
  readonly offset: Animated.Value;
  readonly children: ReactNode;
}

/** Lies over the row that is being swiped: the two panels, and a copy of the row that slides off them. */
export function SwipedRow({ top, height, offset, children }: SwipedRowProps) {
  const backgroundColor = useTheme().palette.appLayerBackground2.main;
  const opacity = offset.interpolate({ inputRange: [-1, 0], outputRange: [1, 0], extrapolate: 'clamp' });
  return (
    <View aria-hidden style={[styles.row, { top, height }]}>
      <SelectMultipleSwipeAction />
      <Animated.View style={[StyleSheet.absoluteFill, { opacity }]}>
        <ZoomInSwipeAction />
      </Animated.View>
      <Animated.View
        style={[StyleSheet.absoluteFill, { backgroundColor, transform: [{ translateX: offset }] }]}
      >
        {children}
      </Animated.View>
    </View>
  );
}

function SelectMultipleSwipeAction() {
  const { palette, typography } = useTheme();
  return (
    <View style={[styles.panel, styles.select, { backgroundColor: palette.supportYellowLight.main }]}>
      <MultiSelectionIcon />
      <Text style={[typography.normal16px, { color: palette.neutralShare2.main }]}>
        Select Multiple Tasks
      </Text>
    </View>
  );
}

function ZoomInSwipeAction() {
  const { palette, typography } = useTheme();
  return (
    <View style={[styles.panel, styles.zoom, { backgroundColor: palette.primaryShade6.main }]}>
      <Text style={[typography.normal16px, { color: palette.appLayerBackground2.main }]}>Zoom In</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  panel: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  select: { paddingLeft: 14, gap: 10.5 },
  zoom: { justifyContent: 'flex-end', paddingHorizontal: 24 },
});
