/*
 * Lays out a form line with the label text first and the passed control after it, pushed to
 * opposite ends by the row style. When there are children, the outer view also takes the props
 * that asGroup makes from the label; without them it stays a plain view.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { asGroup } from '@/ui/kit/asGroup';
import { useTheme } from '@/ui/kit/theme';

/** A line of a form: its label at the left, its control at the right. */
export function LabelledRow({ label, children }: { readonly label: string; readonly children?: ReactNode }) {
  const { palette, typography } = useTheme();
  return (
    <View {...(children ? asGroup(label) : undefined)} style={styles.row}>
      <Text style={[typography.normal14px, styles.label, { color: palette.neutralShare1.main }]}>
        {label}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 24,
  },
  label: { flexShrink: 1 },
});
