import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from './TouchableWrapper';

export const DISABLED_COLOR = '#bdbdbd';

interface MarkProps {
  readonly checked: boolean;
  readonly disabled?: boolean;
}

/** The look of a radio button, for a row that takes the press itself. */
export function RadioMark({ checked }: MarkProps) {
  const color = useTheme().palette.primaryShade6.main;
  return (
    <View style={[styles.mark, styles.ring, { borderColor: color }]}>
      {checked && <View style={[styles.dot, { backgroundColor: color }]} />}
    </View>
  );
}

/** The look of a form's check box, likewise. */
export function CheckMark({ checked, disabled }: MarkProps) {
  const { palette } = useTheme();
  const color = disabled ? DISABLED_COLOR : palette.primaryShade6.main;
  return (
    <View style={[styles.mark, styles.box, { borderColor: color }, checked && { backgroundColor: color }]}>
      {checked && <View style={styles.tick} />}
    </View>
  );
}

interface ButtonProps extends MarkProps {
  /** What a screen reader calls it. The text beside it is the caller's. */
  readonly label: string;
  readonly onPress: () => void;
}

const buttonOf = (role: 'radio' | 'checkbox', Mark: typeof CheckMark) =>
  function ChoiceButton({ label, checked, disabled, onPress }: ButtonProps) {
    return (
      <TouchableWrapper
        role={role}
        aria-label={label}
        aria-checked={checked}
        disabled={disabled}
        style={styles.touchArea}
        onPress={onPress}
      >
        <Mark checked={checked} disabled={disabled} />
      </TouchableWrapper>
    );
  };

export const RadioButton = buttonOf('radio', RadioMark);
export const FormCheckBox = buttonOf('checkbox', CheckMark);

const styles = StyleSheet.create({
  touchArea: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  mark: { borderWidth: 2, alignItems: 'center', justifyContent: 'center' },
  ring: { width: 20, height: 20, borderRadius: 10 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  box: { width: 18, height: 18, borderRadius: 2, marginHorizontal: 1 },
  tick: {
    width: 12,
    height: 7,
    marginBottom: 3,
    borderLeftWidth: 2,
    borderBottomWidth: 2,
    borderColor: '#fff',
    transform: [{ rotate: '-45deg' }],
  },
});
