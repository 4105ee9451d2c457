/*
 * Resolves the colour name of a plan's status to a concrete colour of the current theme, by way of
 * a palette slot.
 */
import type { IconColorValue } from '@/core/vocabulary';
import type { PaletteSlot, Theme } from '@/ui/kit/theme';

/**
 * The `Record` type makes the compiler ask for a slot here as soon as `IconColorValue` gains a
 * member.
 */
const slots: Readonly<Record<IconColorValue, PaletteSlot>> = {
  LIGHT_GREY: 'neutralShare9',
  RED: 'supportRedLight',
  GREY: 'neutralShare7',
  GREEN: 'supportGreenLight',
  YELLOW: 'supportYellowLight',
};

export function getPlanStatusIconColor(iconColorValue: IconColorValue | undefined, theme: Theme): string {
  // An undefined value stays undefined here instead of being used as a key, and the `??` below
  // then picks `neutralShare1`. For example, 'RED' gives `supportRedLight`, and no value gives
  // `neutralShare1`.
  const slot = iconColorValue && slots[iconColorValue];
  return theme.palette[slot ?? 'neutralShare1'].main;
}
