/*
 * Turns a list of button descriptions into a right-aligned row of themed buttons, in the order
 * given. It closes nothing itself: a press just calls the onPress of its button.
 */
import { StyleSheet, View } from 'react-native';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { useTheme } from '@/ui/kit/theme';
import type { AlertButton } from './types';

interface DialogButton extends AlertButton {
  /**
   * Such a button is also drawn at half opacity.
   */
  readonly disabled?: boolean;
}

/** The buttons at the lower edge of a dialog. They wrap when their texts are long. */
export function DialogButtons({ buttons }: { readonly buttons: readonly DialogButton[] }) {
  const { palette, typography } = useTheme();
  // The text doubles as the React key, so no two buttons of a dialog may share one.
  return (
    <View style={styles.row}>
      {buttons.map(({ text, disabled, onPress }) => (
        <ThemedButton
          key={text}
          buttonType={ButtonType.TERTIARY}
          disabled={disabled}
          style={[styles.button, disabled && styles.dim]}
          textStyle={[typography.semiBold14px, { color: palette.primaryShade4.main }]}
          onPress={onPress}
        >
          {text}
        </ThemedButton>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', padding: 8 },
  dim: { opacity: 0.5 },
  button: { width: 'auto', minWidth: 64, paddingHorizontal: 12, borderRadius: 4 },
});
