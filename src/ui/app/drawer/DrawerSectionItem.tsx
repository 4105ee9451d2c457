/*
 * Draws one row of the drawer as a button. The caller decides whether it is selected, which shows
 * in the background and in the attributes for screen readers.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';

interface DrawerSectionItemProps {
  readonly label: string;
  readonly icon: ReactNode;
  readonly isSelected: boolean;
  readonly onPress: () => void;
}

export function DrawerSectionItem({ label, icon, isSelected, onPress }: DrawerSectionItemProps) {
  const { palette, typography } = useTheme();
  return (
    <TouchableWrapper
      role="button"
      aria-selected={isSelected}
      aria-current={isSelected ? 'page' : undefined}
      onPress={onPress}
      style={[styles.item, isSelected && { backgroundColor: palette.neutralShare10.main }]}
    >
      <View style={styles.icon}>{icon}</View>
      <Text
        numberOfLines={1}
        style={[typography.normal14px, styles.label, { color: palette.neutralShare1.main }]}
      >
        {label}
      </Text>
    </TouchableWrapper>
  );
}

/**
 * The text starts at 48 + 14 = 62, in line with the titles of ExpansionPanel that have an icon.
 * The label may shrink, so a long one is cut to its single line instead of running out of the row.
 */
const styles = StyleSheet.create({
  item: { height: 48, flexDirection: 'row', alignItems: 'center', paddingRight: 12 },
  icon: { width: 48, alignItems: 'center' },
  label: { flexShrink: 1, marginLeft: 14 },
});
