import { StyleSheet, View } from 'react-native';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { useTheme } from '@/ui/kit/theme';
import type { AlertButton } from './types';

/** The buttons at the lower edge of a dialog. They wrap when their texts are long. */
export function DialogButtons({ buttons }: { readonly buttons: readonly AlertButton[] }) {
  const { palette, typography } = useTheme();
  return (
    <View style={styles.row}>
      {buttons.map(({ text, onPress }) => (
        <ThemedButton
          key={text}
          buttonType={ButtonType.TERTIARY}
          style={styles.button}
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
  button: { width: 'auto', minWidth: 64, paddingHorizontal: 12, borderRadius: 4 },
});
