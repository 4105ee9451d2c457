import { memo } from 'react';
import { Box } from '@/ui/kit/box/Box';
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
  const container = { ...centred, width: containerSize, height: containerSize };
  const circle = (
    <Box
      style={{
        width: circleSize,
        height: circleSize,
        borderRadius: circleSize / 2,
        backgroundColor: color || palette.primaryShade6.main,
      }}
    />
  );
  if (!onPress) return <Box style={container}>{circle}</Box>;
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

const centred = { alignItems: 'center', justifyContent: 'center' } as const;
