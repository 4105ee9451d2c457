import { useFonts } from 'expo-font';
import { fonts } from './fonts';

/** The browser draws at once, and changes to the app's own font when it has arrived. */
export function useAppFonts(): boolean {
  useFonts(fonts);
  return true;
}
