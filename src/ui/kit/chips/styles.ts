import type { ViewStyle } from 'react-native';
import type { Theme } from '@/ui/kit/theme';

/** Margins of the plan rows and the details views. */
export const MARGIN_BOTTOM = 14;
export const MARGIN_LEFT = 48;
export const MARGIN_RIGHT = 24;
export const EXTRA_MARGIN_LEFT = 12;

/** The frame of the chips in the add, edit and details views, which place themselves. */
export function getAddEditTaskChipStyle({ palette }: Theme): ViewStyle {
  return {
    paddingLeft: 12,
    paddingRight: 12,
    minHeight: 34,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: palette.neutralShare9.main,
    borderRadius: 5,
  };
}
