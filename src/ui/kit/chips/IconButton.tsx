import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { TouchableWrapper } from '@/ui/kit/touchables';

interface IconButtonProps {
  readonly icon: ReactNode;
  readonly onPress?: () => void;
  readonly onLongPress?: () => void;
  readonly disabled?: boolean;
  readonly isDim?: boolean;
  readonly isHidden?: boolean;
  readonly hitSlopValue?: number;
  readonly marginLeft?: number;
  readonly marginRight?: number;
  readonly marginTop?: number;
  readonly marginBottom?: number;
  /** Without a size the touch area fits the icon. */
  readonly width?: number;
  readonly height?: number;
  /** What a screen reader calls the button. */
  readonly label?: string;
}

const doNothing = () => {};

export const IconButton = memo(function IconButton({
  icon,
  onPress = doNothing,
  onLongPress,
  disabled = false,
  isDim = false,
  isHidden = false,
  hitSlopValue = 10,
  marginLeft = 0,
  marginRight = 0,
  marginTop = 0,
  marginBottom = 0,
  width,
  height,
  label,
}: IconButtonProps) {
  return (
    <TouchableWrapper
      role="button"
      aria-label={label}
      isHidden={isHidden}
      hasHitSlop
      hitSlopValue={hitSlopValue}
      onPress={onPress}
      onLongPress={onLongPress}
      disabled={disabled}
      style={[styles.touchArea, { marginLeft, marginRight, marginTop, marginBottom, width, height }]}
    >
      <View style={isDim && styles.dim}>{icon}</View>
    </TouchableWrapper>
  );
});

const styles = StyleSheet.create({
  touchArea: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', borderRadius: 4 },
  dim: { opacity: 0.5 },
});
