import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';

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

const styles = StyleSheet.create({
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
