export { faces } from './faces';
export type { PaletteSlot } from './palette';
export { ThemeProvider, useTheme } from './ThemeContext';
export {
  blueTheme,
  cyanTheme,
  lightTheme,
  redTheme,
  type Theme,
  ThemeName,
  tealTheme,
  themeList,
  themeLookUp,
} from './themes';
export type { TextStyleName } from './typography';
