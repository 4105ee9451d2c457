import { memo } from 'react';
import { type Insets, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import {
  CheckBoxCheckedIcon,
  CheckBoxParentCheckedIcon,
  CheckBoxParentUnCheckedIcon,
  CheckBoxUnCheckedIcon,
  HeaderEmptyCircle,
  HeaderMarkCompleteIcon,
} from '@/ui/kit/icons';
import { TouchableWrapper } from './TouchableWrapper';

interface CheckBoxProps {
  readonly checked?: boolean;
  /** Called on every tap. The box changes only when `checked` does. */
  readonly onPress: () => void;
  readonly useCircleIcon?: boolean;
  /** The look of a task that has children. */
  readonly isParent?: boolean;
  /** The size of the icon; circles have a size of their own. */
  readonly width?: number;
  readonly height?: number;
  /** The box around the icon. */
  readonly style?: StyleProp<ViewStyle>;
  readonly hitSlopValue?: number | Insets;
  readonly isHidden?: boolean;
  readonly disabled?: boolean;
  /** What a screen reader calls the box. */
  readonly label?: string;
}

export const CheckBox = memo(function CheckBox({
  checked = false,
  onPress,
  useCircleIcon = false,
  isParent = false,
  width = 16,
  height = 16,
  style,
  hitSlopValue = 10,
  isHidden = false,
  disabled,
  label,
}: CheckBoxProps) {
  return (
    <TouchableWrapper
      isHidden={isHidden}
      disabled={disabled}
      hasHitSlop
      hitSlopValue={hitSlopValue}
      onPress={onPress}
      style={[styles.touchArea, style, disabled && styles.disabled]}
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
    >
      {getIcon()}
    </TouchableWrapper>
  );

  function getIcon() {
    if (useCircleIcon) return checked ? <HeaderMarkCompleteIcon /> : <HeaderEmptyCircle />;
    const size = { width, height };
    if (isParent) {
      return checked ? <CheckBoxParentCheckedIcon {...size} /> : <CheckBoxParentUnCheckedIcon {...size} />;
    }
    return checked ? <CheckBoxCheckedIcon {...size} /> : <CheckBoxUnCheckedIcon {...size} />;
  }
});

const styles = StyleSheet.create({
  touchArea: { alignItems: 'center', justifyContent: 'center', borderRadius: 4 },
  disabled: { opacity: 0.5 },
});
