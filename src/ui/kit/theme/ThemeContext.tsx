/*
 * Hands a theme to the components below a `ThemeProvider`. Without one, `useTheme` answers
 * `blueTheme` instead of throwing.
 */
import { createContext, type ReactNode, useContext } from 'react';
import { blueTheme, type Theme } from './themes';

const ThemeContext = createContext<Theme>(blueTheme);

export function ThemeProvider({ theme, children }: { readonly theme: Theme; readonly children: ReactNode }) {
  return <ThemeContext value={theme}>{children}</ThemeContext>;
}

export const useTheme = (): Theme => useContext(ThemeContext);
