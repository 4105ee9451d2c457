/// <reference lib="dom.iterable" />
import { OpenSans_700Bold } from '@expo-google-fonts/open-sans/700Bold';
import { useFonts } from 'expo-font';
import { fonts } from './fonts';

// Without a bold file the browser smears the regular one. In its bundle, a file stands for its address.
document.fonts.add(new FontFace('Segoe UI', `url(${OpenSans_700Bold})`, { weight: 'bold' }));

/** The browser draws at once, and changes to the app's own font when it has arrived. */
export function useAppFonts(): boolean {
  useFonts(fonts);
  return true;
}
