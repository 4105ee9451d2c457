/*
 * Builds the style of a bordered chip from the theme's frame and the chip's margins.
 */
import type { ViewStyle } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { getAddEditTaskChipStyle } from './styles';

export interface ChipMargins {
  readonly marginLeft?: number;
  readonly marginRight?: number;
  readonly marginTop?: number;
  readonly marginBottom?: number;
}

/**
 * Picks out the four margins, so a chip can hand over all its props without the others landing in
 * the style.
 */
export const getMargins = ({
  marginLeft,
  marginRight,
  marginTop,
  marginBottom,
}: ChipMargins): ChipMargins => ({
  marginLeft,
  marginRight,
  marginTop,
  marginBottom,
});

/** The bordered frame of the editor's chips. */
export function useChipFrame(margins: ChipMargins): ViewStyle {
  return { ...getAddEditTaskChipStyle(useTheme()), flexShrink: 1, ...getMargins(margins) };
}
