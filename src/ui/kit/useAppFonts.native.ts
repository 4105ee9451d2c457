import { OpenSans_400Regular_Italic } from '@expo-google-fonts/open-sans/400Regular_Italic';
import { OpenSans_700Bold } from '@expo-google-fonts/open-sans/700Bold';
import { useFonts } from 'expo-font';
import { fonts } from './fonts';

const faces = { ...fonts, 'SegoeUI-Bold': OpenSans_700Bold, 'SegoeUI-Italic': OpenSans_400Regular_Italic };

/** A phone does not draw a text again when its font arrives, so the app waits for the fonts it ships. */
export function useAppFonts(): boolean {
  const [isLoaded, error] = useFonts(faces);
  return isLoaded || error !== null;
}
