/*
 * Checks that a theme is found by its display name alone, and that anything else gives the blue
 * one.
 */
import { expect, test } from 'vitest';
import { blueTheme, lightTheme, tealTheme, themeLookUp } from './themes';

// 'teal' is a key of `ThemeName`, not one of its values.
test.each([
  { name: 'Light', theme: lightTheme },
  { name: 'Dark (coming soon)', theme: tealTheme },
  { name: 'light', theme: blueTheme },
  { name: 'teal', theme: blueTheme },
  { name: '', theme: blueTheme },
  { name: null, theme: blueTheme },
])('the stored theme "$name" is found by its exact display name', ({ name, theme }) => {
  expect(themeLookUp(name)).toBe(theme);
});
