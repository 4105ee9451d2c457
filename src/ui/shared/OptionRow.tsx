/*
 * Draws a pressable line of fixed height, with optional content on either side of a text of at
 * most two lines. Touch props pass through to the wrapper, and a disabled row is dimmed as well.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { type TextStyleName, useTheme } from '@/ui/kit/theme';
import { TouchableWrapper, type TouchableWrapperProps } from '@/ui/kit/touchables';

/**
 * Also sets the row's own height below, so code that computes with it agrees with what is drawn.
 */
export const OPTION_ROW_HEIGHT = 48;

/**
 * The row fills children and style itself, so callers cannot pass them. A passed role replaces
 * "button", because the spread comes after it.
 */
interface OptionRowProps extends Omit<TouchableWrapperProps, 'children' | 'style'> {
  readonly text: string | null | undefined;
  readonly textSize?: TextStyleName;
  readonly left?: ReactNode;
  readonly right?: ReactNode;
}

/** One line of a popup's list of choices. */
export function OptionRow({ text, textSize = 'normal14px', left, right, ...touch }: OptionRowProps) {
  const { palette, typography } = useTheme();
  return (
    <TouchableWrapper role="button" {...touch} style={[styles.row, touch.disabled && styles.dim]}>
      {left}
      <Text
        numberOfLines={2}
        style={[typography[textSize], styles.text, { color: palette.neutralShare1.main }]}
      >
        {text}
      </Text>
      {right}
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  row: {
    height: OPTION_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: 24,
  },
  text: { flex: 1 },
  dim: { opacity: 0.4 },
});
