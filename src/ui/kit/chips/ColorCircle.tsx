import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';

interface ColorCircleProps {
  readonly color?: string;
  /** Without it, a press belongs to whatever the circle stands in. */
  readonly onPress?: () => void;
  readonly containerSize?: number;
  readonly circleSize?: number;
}

export const ColorCircle = memo(function ColorCircle({
  color,
  onPress,
  containerSize = 32,
  circleSize = 16,
}: ColorCircleProps) {
  const { palette } = useTheme();
  const container = [styles.container, { width: containerSize, height: containerSize }];
  const circle = (
    <View
      style={{
        width: circleSize,
        height: circleSize,
        borderRadius: circleSize / 2,
        backgroundColor: color || palette.primaryShade6.main,
      }}
    />
  );
  if (!onPress) return <View style={container}>{circle}</View>;
  return (
    <TouchableWrapper
      isTouchableWithoutFeedback
      hasHitSlop
      hitSlopValue={20}
      onPress={onPress}
      style={container}
    >
      {circle}
    </TouchableWrapper>
  );
});

const styles = StyleSheet.create({ container: { alignItems: 'center', justifyContent: 'center' } });
