import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { CheckMark, DISABLED_COLOR, RadioMark } from './choiceMarks';
import { TouchableWrapper } from './TouchableWrapper';

interface ChoiceLabelProps {
  readonly children: ReactNode;
  readonly disabled?: boolean;
  readonly style?: StyleProp<TextStyle>;
}

export function ChoiceLabel({ children, disabled, style }: ChoiceLabelProps) {
  const { typography } = useTheme();
  return (
    <Text style={[typography.normal14px, styles.label, disabled && styles.disabled, style]}>{children}</Text>
  );
}

interface ChoiceProps {
  readonly label: string;
  /** What a screen reader says, where the label alone doesn't tell. */
  readonly name?: string;
  readonly checked: boolean;
  readonly onPress: () => void;
  readonly disabled?: boolean;
  readonly style?: StyleProp<ViewStyle>;
  readonly labelStyle?: StyleProp<TextStyle>;
}

/** Pressing the chosen one does nothing: choosing an option sets its fields back. */
export function RadioRow({ label, name, checked, onPress, style, labelStyle }: ChoiceProps) {
  return (
    <TouchableWrapper
      role="radio"
      aria-label={name}
      aria-checked={checked}
      style={[styles.row, style]}
      onPress={() => checked || onPress()}
    >
      <RadioMark checked={checked} />
      <ChoiceLabel style={labelStyle}>{label}</ChoiceLabel>
    </TouchableWrapper>
  );
}

export function CheckBoxRow({ label, checked, onPress, disabled = false, style, labelStyle }: ChoiceProps) {
  return (
    <TouchableWrapper
      role="checkbox"
      aria-checked={checked}
      disabled={disabled}
      style={[styles.row, style]}
      onPress={onPress}
    >
      <CheckMark checked={checked} disabled={disabled} />
      <ChoiceLabel disabled={disabled} style={labelStyle}>
        {label}
      </ChoiceLabel>
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 32, flexShrink: 1 },
  label: { color: '#000', flexShrink: 1 },
  disabled: { color: DISABLED_COLOR },
});
