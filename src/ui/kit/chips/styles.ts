import type { ViewStyle } from 'react-native';
import type { Theme } from '@/ui/kit/theme';

/** Margins of the plan rows and the details views. */
export const MARGIN_BOTTOM = 14;
export const MARGIN_LEFT = 48;
export const MARGIN_RIGHT = 24;
export const EXTRA_MARGIN_LEFT = 12;

const frames = new WeakMap<Theme, ViewStyle>();

/** The frame of the chips in the add, edit and details views, which place themselves. */
export function getAddEditTaskChipStyle(theme: Theme): ViewStyle {
  const frame = frames.get(theme) ?? {
    paddingLeft: 12,
    paddingRight: 12,
    minHeight: 34,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: theme.palette.neutralShare9.main,
    borderRadius: 5,
  };
  frames.set(theme, frame);
  return frame;
}
