/*
 * Puts together the five themes and finds one by its stored name. Each theme is a button scale, a
 * grey scale and the colours of the left pane, passed through `createPalette`; the typography is
 * the same object in all. `themeList` ties the themes to their display names, and `themeLookUp`
 * searches that list.
 */
import { createPalette, type Palette, type Shades } from './palette';
import { type Typography, typography } from './typography';

export interface Theme {
  readonly palette: Palette;
  readonly typography: Typography;
}

/**
 * Runs from dark to light, as do the other button scales and the greys for `neutral`. Components
 * pick a shade by its number, so a scale in another order would swap dark and light.
 */
const blueButtons: Shades = [
  '#003E6B',
  '#0A558C',
  '#0F609B',
  '#186FAF',
  '#2680C2',
  '#4098D7',
  '#62B0E8',
  '#84C5F4',
  '#B6E0FE',
  '#DCEEFB',
];

const redButtons: Shades = [
  '#610404',
  '#780A0A',
  '#911111',
  '#A61B1B',
  '#BA2525',
  '#D64545',
  '#E66A6A',
  '#F29B9B',
  '#FACDCD',
  '#FFEEEE',
];

const cyanButtons: Shades = [
  '#044E54',
  '#0A6C74',
  '#0E7C86',
  '#14919B',
  '#2CB1BC',
  '#38BEC9',
  '#54D1DB',
  '#87EAF2',
  '#BEF8FD',
  '#E0FCFF',
];

const tealButtons: Shades = [
  '#014D40',
  '#0C6B58',
  '#147D64',
  '#199473',
  '#27AB83',
  '#3EBD93',
  '#65D6AD',
  '#8EEDC7',
  '#C6F7E2',
  '#EFFCF6',
];

const lightButtons: Shades = [
  '#002159',
  '#01337D',
  '#03449E',
  '#0552B5',
  '#0967D2',
  '#2186EB',
  '#47A3F3',
  '#7CC4FA',
  '#BAE3FF',
  '#E6F6FF',
];

const blueGrey: Shades = [
  '#102A43',
  '#243B53',
  '#334E68',
  '#486581',
  '#627D98',
  '#829AB1',
  '#9FB3C8',
  '#BCCCDC',
  '#D9E2EC',
  '#F0F4F8',
];

const warmGrey: Shades = [
  '#27241D',
  '#423D33',
  '#504A40',
  '#625D52',
  '#857F72',
  '#A39E93',
  '#B8B2A7',
  '#D3CEC4',
  '#E8E6E1',
  '#FAF9F7',
];

const coolGrey: Shades = [
  '#1F2933',
  '#323F4B',
  '#3E4C59',
  '#52606D',
  '#616E7C',
  '#7B8794',
  '#9AA5B1',
  '#CBD2D9',
  '#E4E7EB',
  '#F5F7FA',
];

/**
 * `coolGrey` turned round, for a light left pane. Shade 10 is nearly white in `blueGrey` and dark
 * here, so the same `leftpaneShare10` stands out against either pane's background.
 */
const coolGreyFromLightToDark: Shades = [
  '#F5F7FA',
  '#E4E7EB',
  '#CBD2D9',
  '#9AA5B1',
  '#7B8794',
  '#616E7C',
  '#52606D',
  '#3E4C59',
  '#323F4B',
  '#1F2933',
];

// In every theme but the light one the left pane stays dark, and stays blue grey.
const darkLeftPane = { leftPane: blueGrey, leftPanelBackground: '#334E68' };

/**
 * Takes its parameter type from `createPalette`, so the scales are described in one place only.
 */
const createTheme = (scales: Parameters<typeof createPalette>[0]): Theme => ({
  palette: createPalette(scales),
  typography,
});

/**
 * `darkLeftPane` brings both the pane's shades and its background, which belong together.
 */
export const blueTheme = createTheme({ primary: blueButtons, neutral: blueGrey, ...darkLeftPane });
export const redTheme = createTheme({ primary: redButtons, neutral: warmGrey, ...darkLeftPane });
export const cyanTheme = createTheme({ primary: cyanButtons, neutral: blueGrey, ...darkLeftPane });
export const tealTheme = createTheme({ primary: tealButtons, neutral: blueGrey, ...darkLeftPane });
/**
 * Sets its own pane colours. The background is the same as shade 1 of the pane's scale, so that
 * shade can't be seen on it.
 */
export const lightTheme = createTheme({
  primary: lightButtons,
  neutral: coolGrey,
  leftPane: coolGreyFromLightToDark,
  leftPanelBackground: '#F5F7FA',
});

/** The names under which the user's document refers to a theme. */
export const ThemeName = {
  blue: 'Blue grey text with blue buttons',
  red: 'Warm grey text with red buttons',
  cyan: 'Blue grey text with cyan buttons',
  teal: 'Blue grey text with teal buttons',
  light: 'Light',
  dark: 'Dark (coming soon)',
} as const;

/**
 * `disabled` is only a mark for whoever shows the list; the look-up doesn't regard it.
 */
interface ThemeListEntry {
  readonly name: string;
  readonly theme: Theme;
  readonly thumbnail: null;
  readonly disabled?: true;
}

/**
 * Two entries share `tealTheme`, so a theme object doesn't tell which name was chosen. The names
 * must differ, as the look-up takes the first match.
 */
export const themeList: readonly ThemeListEntry[] = [
  { name: ThemeName.blue, theme: blueTheme, thumbnail: null },
  { name: ThemeName.red, theme: redTheme, thumbnail: null },
  { name: ThemeName.cyan, theme: cyanTheme, thumbnail: null },
  { name: ThemeName.teal, theme: tealTheme, thumbnail: null },
  { name: ThemeName.light, theme: lightTheme, thumbnail: null },
  { name: ThemeName.dark, theme: tealTheme, thumbnail: null, disabled: true },
];

/** Another client may have stored a name that this one doesn't know: then the first theme serves. */
export function themeLookUp(name?: string | null): Theme {
  // The comparison is exact, capitals included. `null`, `undefined` and unknown names match no
  // entry and get `blueTheme`, which is named here and doesn't depend on the list's order.
  return themeList.find((entry) => entry.name === name)?.theme ?? blueTheme;
}
