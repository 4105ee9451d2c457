/*
 * Draws a line one unit high across its parent, in a colour of the current theme, with optional
 * margins around it.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';

interface HorizontalDividerProps {
  readonly marginTop?: number;
  readonly marginBottom?: number;
  readonly marginLeft?: number;
  readonly marginRight?: number;
  /**
   * Takes away the margins along with the line, so a hidden divider leaves no space behind.
   */
  readonly isHidden?: boolean;
}

/**
 * The props are plain numbers and a boolean, so the shallow comparison of `memo` is enough to skip
 * a render when the parent renders again with equal values.
 */
export const HorizontalDivider = memo(function HorizontalDivider({
  marginTop = 0,
  marginBottom = 0,
  marginLeft = 0,
  marginRight = 0,
  isHidden = false,
}: HorizontalDividerProps) {
  // Stays above the early return, because React needs the same hooks in the same order on every
  // render, hidden or not.
  const { palette } = useTheme();
  if (isHidden) return null;
  const margins = { marginTop, marginBottom, marginLeft, marginRight };
  // `stretch` gives the line its width even where the parent centres its children; left and right
  // margins then shorten it.
  return (
    <View
      style={[margins, { height: 1, alignSelf: 'stretch', backgroundColor: palette.neutralShare8.main }]}
    />
  );
});
