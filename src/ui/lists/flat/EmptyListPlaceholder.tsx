/*
 * Fills an empty list with a centred heading and a line of text, below an icon where the chosen
 * variant has one. The caller decides through `show` whether anything appears, and two optional
 * flags pick the wording; with neither set it is that of Today.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { TodayEmptyPlaceHolderIcon, TreeEmptyPlaceHolderIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';

const variants = {
  today: {
    Icon: TodayEmptyPlaceHolderIcon,
    heading: 'End of your day?',
    text: 'If not, let’s get busy to knockout some tasks',
  },
  tree: {
    Icon: TreeEmptyPlaceHolderIcon,
    heading: 'Empty Your Mind',
    text: 'and add the next steps to move the needle',
  },
  rootError: {
    Icon: null,
    heading: 'Oops! We can’t find any items',
    text: 'Please reload the page or select  a list from the left menu',
  },
};

interface EmptyListPlaceholderProps {
  readonly show: boolean;
  readonly isTree?: boolean;
  /** The task that the list starts from is missing. */
  readonly isRootError?: boolean;
}

export const EmptyListPlaceholder = memo(function EmptyListPlaceholder({
  show,
  isTree = false,
  isRootError = false,
}: EmptyListPlaceholderProps) {
  const { palette, typography } = useTheme();
  // Stays below the theme hook, since hooks must run in the same order on every render, hidden or
  // not.
  if (!show) return null;
  // The tree goes first: with both flags set the variant is `tree`, and `rootError` needs
  // `isRootError` without `isTree`.
  const { Icon, heading, text } = variants[isTree ? 'tree' : isRootError ? 'rootError' : 'today'];
  const textStyle = [typography.normal16px, styles.text, { color: palette.neutralShare5.main }];
  return (
    <View style={styles.area}>
      {Icon && (
        <View style={styles.icon}>
          <Icon />
        </View>
      )}
      <Text role="heading" style={[textStyle, styles.heading]}>
        {heading}
      </Text>
      <Text style={textStyle}>{text}</Text>
    </View>
  );
});

/**
 * The bottom padding lifts the centred content above the middle of the area.
 */
const styles = StyleSheet.create({
  area: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    marginHorizontal: 40,
    paddingBottom: 120,
  },
  icon: { marginBottom: 25 },
  heading: { marginBottom: 10 },
  text: { textAlign: 'center' },
});
