/*
 * Works out the background, text and `sb` colours of calendar events from the event, the theme,
 * the selection and the colour mode. `getNormalizeColor` decides between the sources and falls
 * back to `getSafeColor`. Shades are made by turning a hex colour into hue, saturation and
 * lightness, changing the lightness alone and turning it back. Missing colours are filled from the
 * theme's palette.
 */
import type { CalendarEvent, ColorObject } from '@/core/documents';
import { gettersOf } from '@/core/getters/field';
import { HeatMapType, SlackColor } from '@/core/vocabulary';
import { hasBundleEventStyle, isImported } from './kinds';

type Slot =
  | 'neutralShare1'
  | 'neutralShare3'
  | 'neutralShare8'
  | 'neutralShare9'
  | 'primaryShade1'
  | 'primaryShade4'
  | 'supportRed'
  | 'supportYellow'
  | 'supportGreen';

/** The part of the screens' theme that events are coloured with. */
export interface EventTheme {
  readonly palette: Readonly<Record<Slot, { readonly main: string }>>;
}

type MaybeEvent = CalendarEvent | null | undefined;

/** A calendar entry; that of a bundle carries its members. */
export type CalendarEntry = CalendarEvent & { readonly subEvents?: readonly CalendarEvent[] };

interface Hsl {
  /** Degrees. */
  readonly hue: number;
  /** The other two are percentages. */
  readonly saturation: number;
  readonly lightness: number;
}

const hexColor = /^#(?:[\da-f]{3}|[\da-f]{6})$/i;

/** Red, green and blue from 0 to 255. A text that is no hex colour is black. */
export function readHexColor(hex: string): readonly [number, number, number] {
  if (!hexColor.test(hex)) return [0, 0, 0];
  // Short colours have each digit doubled, so `#1af` becomes `#11aaff`. The length of 4 includes
  // the `#`.
  const digits = hex.length === 4 ? hex.replace(/[^#]/g, '$&$&') : hex;
  const channel = (start: number) => Number.parseInt(digits.slice(start, start + 2), 16);
  return [channel(1), channel(3), channel(5)];
}

/**
 * `#ff8000` gives hue 30, saturation 100 and lightness 50.
 */
function toHsl(hex: string): Hsl {
  const [red, green, blue] = readHexColor(hex);
  const max = Math.max(red, green, blue) / 255;
  const min = Math.min(red, green, blue) / 255;
  const delta = max - min;
  const lightness = (max + min) / 2;
  // Greys have no saturation, and for black and white the divisor would be 0.
  const saturation = delta === 0 ? 0 : delta / (1 - Math.abs(2 * lightness - 1));
  const toPercent = (fraction: number) => Math.round(fraction * 1000) / 10;
  return {
    hue: getHue(red / 255, green / 255, blue / 255, max, delta),
    saturation: toPercent(saturation),
    lightness: toPercent(lightness),
  };
}

function getHue(red: number, green: number, blue: number, max: number, delta: number): number {
  if (delta === 0) return 0;
  // The exact comparison works because `max` and the channels come from the same division by 255.
  const sextant =
    max === red
      ? (green - blue) / delta
      : max === green
        ? (blue - red) / delta + 2
        : (red - green) / delta + 4;
  const hue = Math.round(sextant * 60);
  // With red the largest and more blue than green the angle is negative: `#ff0080` gives -30 and
  // so 330. The result stays below 360, as `toHex` needs it.
  return hue < 0 ? hue + 360 : hue;
}

function toHex({ hue, saturation, lightness }: Hsl): string {
  // The way back, traced for 30, 100 and 50: chroma is 1, `second` 0.5 and `base` 0. The first row
  // applies, and the channels 255, 128 and 0 give `#ff8000` again.
  const chroma = (1 - Math.abs(lightness / 50 - 1)) * (saturation / 100);
  const second = chroma * (1 - Math.abs(((hue / 60) % 2) - 1));
  const base = lightness / 100 - chroma / 2;
  // One row for each 60 degrees of hue. A hue outside of them would give a grey of the same
  // lightness.
  const channels = [
    [chroma, second, 0],
    [second, chroma, 0],
    [0, chroma, second],
    [0, second, chroma],
    [second, 0, chroma],
    [chroma, 0, second],
  ][Math.floor(hue / 60)] ?? [0, 0, 0];
  const write = (channel: number) =>
    Math.round(255 * (channel + base))
      .toString(16)
      .padStart(2, '0');
  return `#${channels.map(write).join('')}`;
}

export function getDefaultColor({ palette }: EventTheme): ColorObject {
  return {
    bg: palette.neutralShare9.main,
    fg: palette.primaryShade1.main,
    sb: palette.primaryShade4.main,
  };
}

/** Other calendars give a background, at most with a text colour: darker shades of it make up for the rest. */
function getImportedColor(
  color: Partial<ColorObject> | null | undefined,
  { palette }: EventTheme,
): ColorObject {
  // Without a background a given text colour is ignored too, so that all three colours come from
  // one set.
  if (!color?.bg) {
    return {
      bg: palette.neutralShare8.main,
      fg: palette.neutralShare1.main,
      sb: palette.neutralShare3.main,
    };
  }
  const hsl = toHsl(color.bg);
  // The amount is in percentage points and stops at black: a lightness of 50 becomes 30 for `sb`
  // and 20 for the text.
  const darker = (by: number) => toHex({ ...hsl, lightness: Math.max(hsl.lightness - by, 0) });
  return { bg: color.bg, fg: color.fg || darker(30), sb: darker(20) };
}

/** The colour that an event shows. What the scheduler placed without blocking the time looks alike. */
export function getSafeColor(event: MaybeEvent, theme: EventTheme): ColorObject {
  const color: Partial<ColorObject> | null | undefined = event?.color;
  if (isImported(event)) return getImportedColor(color, theme);
  const standard = getDefaultColor(theme);
  // A bundle shows the standard colours even if the event carries its own.
  if (!event || !color || hasBundleEventStyle(event)) return standard;
  // Filled in one by one, so an event may set just one of the three.
  return { bg: color.bg || standard.bg, fg: color.fg || standard.fg, sb: color.sb || standard.sb };
}

export const getSelectColor = ({ palette }: EventTheme): ColorObject => ({
  bg: '#194747',
  fg: '#ffffff',
  sb: palette.supportGreen.main,
});

const slackSlots: Readonly<Record<string, Slot>> = {
  [SlackColor.RED]: 'supportRed',
  [SlackColor.YELLOW]: 'supportYellow',
  [SlackColor.GREEN]: 'supportGreen',
};

/**
 * `sb` is the palette's colour itself; the light background and the dark text keep its hue and
 * saturation. An unknown or missing slack gives the default colours.
 */
export function getHeatMapColor(slack: string | null | undefined, theme: EventTheme): ColorObject {
  const slot = slackSlots[slack ?? ''];
  if (!slot) return getDefaultColor(theme);
  const sb = theme.palette[slot].main;
  const hsl = toHsl(sb);
  return { bg: toHex({ ...hsl, lightness: 80 }), fg: toHex({ ...hsl, lightness: 20 }), sb };
}

/** Whether the event or a member of the bundle is among the selected ones. */
export function isSelectedEvent(
  event: CalendarEntry,
  selected: readonly Pick<CalendarEvent, 'id'>[],
): boolean {
  // Selecting one member is enough to mark the whole bundle.
  const ids = new Set([event.id, ...(event.subEvents ?? []).map(({ id }) => id)]);
  return selected.some(({ id }) => ids.has(id));
}

/** The colour of an event in a view with a selection and a colour mode. */
export function getNormalizeColor(
  event: CalendarEntry,
  selected: readonly Pick<CalendarEvent, 'id'>[] | null | undefined,
  mode: HeatMapType | null | undefined,
  theme: EventTheme,
): ColorObject {
  // The order is the rule: selection wins over the mode, and the mode over the event's own colour.
  // An event without slack or zone colour falls through to the last line.
  if (isSelectedEvent(event, selected ?? [])) return getSelectColor(theme);
  if (mode === HeatMapType.HEAT_MAP && event.slack) return getHeatMapColor(event.slack, theme);
  if (mode === HeatMapType.ZONES && event.zoneColor) return event.zoneColor;
  return getSafeColor(event, theme);
}

export const getSbColor = gettersOf<MaybeEvent>()('color.sb');

const rgbColor = /^rgb\s*\((?:\s*[0-2]?\d{1,2}\s*,){2}\s*[0-2]?\d{1,2}\s*\)$/i;

/**
 * Accepts hex colours with three or six digits and `rgb(...)` with three whole numbers. Names such
 * as `red`, forms with transparency and empty texts are refused.
 */
export const isValidColor = (text: string | null | undefined): boolean =>
  Boolean(text && (hexColor.test(text) || rgbColor.test(text)));
