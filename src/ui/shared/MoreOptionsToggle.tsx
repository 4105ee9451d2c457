/*
 * Draws a pressable row with an icon, a fixed text and an arrow, and reports presses to its owner.
 * It holds no open or closed state itself: the owner changes isCollapsed and the row mirrors it.
 */
import { StyleSheet, Text, View } from 'react-native';
import { ArrowIcon, MoreOptionsIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';

interface MoreOptionsToggleProps {
  /**
   * Drives two signals at once: true gives aria-expanded false and an unturned arrow, false gives
   * aria-expanded true and an arrow turned by 180 degrees.
   */
  readonly isCollapsed: boolean;
  readonly onPress: () => void;
}

/** The row that opens and closes the panel below it. */
export function MoreOptionsToggle({ isCollapsed, onPress }: MoreOptionsToggleProps) {
  const { palette, typography } = useTheme();
  return (
    <TouchableWrapper role="button" aria-expanded={!isCollapsed} onPress={onPress} style={styles.row}>
      <MoreOptionsIcon />
      <Text style={[typography.normal14px, styles.text, { color: palette.neutralShare4.main }]}>
        More options
      </Text>
      <View style={!isCollapsed && styles.turned}>
        <ArrowIcon />
      </View>
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  row: { height: 48, flexDirection: 'row', alignItems: 'center', gap: 16, paddingLeft: 16, paddingRight: 24 },
  text: { flex: 1 },
  turned: { transform: 'rotate(180deg)' },
});
