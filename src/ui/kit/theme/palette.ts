/*
 * Builds a theme's full set of named colours from three scales of ten shades and one background.
 * `scale` turns each scale into numbered slots, and `createPalette` adds the colours that are the
 * same in all themes. `primary` is among those: it is the logo's colour whatever scale is given,
 * and only the `primaryShade` slots follow the theme.
 */
import { AppColors } from '@/core/colors';

type Shade = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10;

/** The ten colours of a scale, shade 1 first. */
export type Shades = readonly [
  string,
  string,
  string,
  string,
  string,
  string,
  string,
  string,
  string,
  string,
];

interface PaletteEntry {
  readonly main: string;
  readonly dark?: string;
  readonly contrastText?: string;
}

/**
 * `Palette` needs an entry for each of these names, so a new one doesn't compile until
 * `createPalette` fills it.
 */
export type PaletteSlot =
  | 'primary'
  | 'secondary'
  | `primaryShade${Shade}`
  | `neutralShare${Shade}`
  | `leftpaneShare${Shade}`
  | 'supportRed'
  | 'supportYellow'
  | 'supportGreen'
  | 'supportRedLight'
  | 'supportYellowLight'
  | 'supportGreenLight'
  | 'appLayerBackground'
  | 'appLayerBackground2'
  | 'appLayerLeftPanelBackground'
  | 'appLayerSettingsLeftPanelBackground';

/**
 * Intersected with the record, because these three values are not colour entries.
 */
export type Palette = Readonly<Record<PaletteSlot, PaletteEntry>> & {
  readonly type: 'light';
  readonly contrastThreshold: number;
  readonly tonalOffset: number;
};

/**
 * Positions count from 0 and shades from 1: with the stem `neutralShare`, the first colour becomes
 * `neutralShare1`. The stem must match the spelling in `PaletteSlot`.
 */
function scale<Stem extends string>(stem: Stem, shades: Shades): Record<`${Stem}${Shade}`, PaletteEntry> {
  const entries = shades.map((main, position) => [`${stem}${position + 1}`, { main }]);
  // Ten shades make exactly the ten names, which `fromEntries` can't tell.
  return Object.fromEntries(entries) as Record<`${Stem}${Shade}`, PaletteEntry>;
}

interface PaletteScales {
  readonly primary: Shades;
  readonly neutral: Shades;
  readonly leftPane: Shades;
  readonly leftPanelBackground: string;
}

/**
 * The three spreads have different stems, so none overwrites another's slots and their order
 * doesn't matter.
 */
export function createPalette(scales: PaletteScales): Palette {
  return {
    type: 'light',
    contrastThreshold: 3,
    tonalOffset: 0.2,
    primary: { main: AppColors.logoColor, dark: AppColors.logoColor, contrastText: '#fff' },
    secondary: { main: '#66bb6a', contrastText: '#fff' },
    ...scale('primaryShade', scales.primary),
    ...scale('neutralShare', scales.neutral),
    ...scale('leftpaneShare', scales.leftPane),
    supportRed: { main: '#D64545' },
    supportYellow: { main: '#E67635' },
    supportGreen: { main: '#7ABE8F' },
    supportRedLight: { main: '#E89797' },
    supportYellowLight: { main: '#FFCC80' },
    supportGreenLight: { main: '#ADD7BA' },
    appLayerBackground: { main: '#F8FAFC' },
    appLayerBackground2: { main: '#FFFFFF' },
    appLayerLeftPanelBackground: { main: scales.leftPanelBackground },
    appLayerSettingsLeftPanelBackground: { main: '#F0F4F8' },
  };
}
