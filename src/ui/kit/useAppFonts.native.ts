import { useFonts } from 'expo-font';
import { fonts } from './fonts';

/** A phone does not draw a text again when its font arrives, so the app waits for the fonts it ships. */
export function useAppFonts(): boolean {
  const [isLoaded, error] = useFonts(fonts);
  return isLoaded || error !== null;
}
