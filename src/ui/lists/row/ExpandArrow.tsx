import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { ArrowIcon } from '@/ui/kit/icons';
import { TouchableWrapper } from '@/ui/kit/touchables';

interface ExpandArrowProps {
  /** What a screen reader calls it. */
  readonly label: string;
  readonly isExpanded: boolean;
  readonly onPress: () => void;
  readonly color?: string;
  readonly style?: StyleProp<ViewStyle>;
}

/** Opens and closes what stands below a row. Its touch area is wide: the row must clip it. */
export function ExpandArrow({ label, isExpanded, onPress, color, style }: ExpandArrowProps) {
  return (
    <TouchableWrapper
      role="button"
      aria-label={label}
      aria-expanded={isExpanded}
      isTouchableWithoutFeedback
      hasHitSlop
      hitSlopValue={50}
      onPress={onPress}
      style={[styles.arrow, isExpanded && styles.turned, style]}
    >
      <ArrowIcon color={color} />
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  arrow: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center' },
  turned: { transform: 'rotate(180deg)' },
});
