/*
 * Draws the two kinds of row that aren't tasks: the chip that adds one and the heading of a
 * section. Both use the same row style and so have the same fixed height.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { ListRow } from '@/core/store/state';
import { getSectionHeaderText } from '@/core/uiState/itemKeys';
import { AgendaSectionType } from '@/core/vocabulary';
import { Chip } from '@/ui/kit/chips';
import { PlusIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { MAX_ROW_FONT_SCALE } from '@/ui/kit/theme/fontScale';
import { INDENT_PADDING, SNIPPET_SECTION_HEIGHT } from '@/ui/lists/layout/rowLayout';

export function FlatListPlusSection({ onPress }: { readonly onPress: () => void }) {
  return (
    <View style={styles.row}>
      <Chip text="Add task" rightIcon={<PlusIcon />} onPress={onPress} />
    </View>
  );
}

export function FlatListDateSectionHeader({ row }: { readonly row: ListRow }) {
  const { palette, typography } = useTheme();
  // Unscheduled is red and small, new is grey and small, and the other sections get the large bold
  // font in grey.
  const isRed = row.sectionType === AgendaSectionType.UNSCHEDULED;
  const isSmallFont = isRed || row.sectionType === AgendaSectionType.NEW;
  const color = palette[isRed ? 'supportRed' : 'neutralShare4'].main;
  return (
    <View style={styles.row}>
      <Text
        role="heading"
        maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
        style={[typography[isSmallFont ? 'normal12px' : 'boldAg20px'], styles.text, { color }]}
      >
        {getSectionHeaderText(row)}
      </Text>
    </View>
  );
}

/**
 * The height is the constant exported by the row layout, so a change belongs there and not here.
 * As it doesn't grow with the text, the heading's font scale is capped; `flexShrink` keeps a long
 * heading within the row's width.
 */
const styles = StyleSheet.create({
  row: {
    height: SNIPPET_SECTION_HEIGHT,
    marginLeft: INDENT_PADDING,
    flexDirection: 'row',
    alignItems: 'center',
  },
  text: { flexShrink: 1 },
});
