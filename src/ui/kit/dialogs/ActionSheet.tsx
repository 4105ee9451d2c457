/*
 * Draws a request for a choice as a sheet at the bottom of the screen, with a scrolling list and
 * the cancel option fixed below it. A press on an option, the back button and a touch on the
 * backdrop all go through one function, which closes the sheet and then reports an index. Indexes
 * are those of the request's options throughout, although the cancel option is drawn apart.
 */
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { HorizontalDivider } from '@/ui/kit/loading/HorizontalDivider';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { LARGEST_SHARE, ModalLayer } from './ModalLayer';
import type { ActionSheetRequest } from './types';

interface ActionSheetProps {
  readonly sheet: ActionSheetRequest;
  readonly onClose: () => void;
}

const OPTION_HEIGHT = 52;
const PADDING = 8;

/** A list that is too long ends in the middle of an option, which shows that it goes on. */
function getLargestHeight(optionCount: number, windowHeight: number): number | undefined {
  // The way out and its divider lie below the list.
  const shownOptions = (windowHeight * LARGEST_SHARE - 2 * PADDING - 1) / OPTION_HEIGHT - 1;
  // Undefined sets no limit, as the list fits with the cancel option below it.
  if (optionCount <= shownOptions) return undefined;
  // Goes down to the nearest half option. With room for 7.3 the list shows 6.5, so its height is
  // 6.5 * 52 + 8 = 346. The padding above the first option has to be added, or the cut would miss
  // the middle.
  return (Math.floor(shownOptions - 0.5) + 0.5) * OPTION_HEIGHT + PADDING;
}

export function ActionSheet({ sheet, onClose }: ActionSheetProps) {
  const { palette, typography } = useTheme();
  const { options, cancelButtonIndex, destructiveButtonIndex, title, message } = sheet;

  const choose = (index: number) => {
    // The sheet closes before the answer is reported, so what the callback opens comes after the
    // closing.
    onClose();
    sheet.onClose(index);
  };
  const { height } = useWindowDimensions();
  // The height of a title or message isn't known here, so with either the list gets no computed
  // limit and just shrinks to the room there is. The cancel option isn't in the list, hence one
  // option less.
  const maxHeight = title || message ? undefined : getLargestHeight(options.length - 1, height);
  const dismiss = () => choose(cancelButtonIndex);

  // The destructive colour is checked first and wins if both indexes are the same.
  const getColor = (index: number) => {
    if (index === destructiveButtonIndex) return palette.supportRed.main;
    return index === cancelButtonIndex ? palette.neutralShare5.main : palette.neutralShare1.main;
  };

  const drawOption = (index: number) => (
    <TouchableWrapper key={index} role="button" style={styles.option} onPress={() => choose(index)}>
      <Text style={[typography.normal16px, { color: getColor(index) }]}>{options[index]}</Text>
    </TouchableWrapper>
  );

  // The list maps over all options and skips the cancel one instead of filtering it out, which
  // keeps the indexes right. If cancel is the only option, the divider above it is hidden.
  return (
    <ModalLayer
      label={title ?? 'Options'}
      placement="bottom"
      onBackButton={dismiss}
      onTouchBackdrop={dismiss}
    >
      <ScrollView style={[styles.list, { maxHeight }]} contentContainerStyle={styles.content}>
        {title || message ? (
          <View style={styles.texts}>
            {title ? (
              <Text role="heading" style={[typography.semiBold14px, { color: palette.neutralShare3.main }]}>
                {title}
              </Text>
            ) : null}
            {message ? (
              <Text style={[typography.normal13px, { color: palette.neutralShare5.main }]}>{message}</Text>
            ) : null}
          </View>
        ) : null}
        {options.map((_, index) => index !== cancelButtonIndex && drawOption(index))}
      </ScrollView>
      {/* The way out stays in sight, however long the list is. */}
      {options[cancelButtonIndex] !== undefined && (
        <View style={styles.footer}>
          <HorizontalDivider isHidden={options.length === 1} />
          {drawOption(cancelButtonIndex)}
        </View>
      )}
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1 },
  content: { paddingTop: PADDING },
  footer: { paddingBottom: PADDING },
  texts: { paddingHorizontal: 24, paddingVertical: 12, gap: 4 },
  option: { minHeight: OPTION_HEIGHT, paddingHorizontal: 24, paddingVertical: 12, justifyContent: 'center' },
});
