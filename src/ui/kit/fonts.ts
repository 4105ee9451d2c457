// Each weight from its own folder: the package's index would bundle all twelve.
import { OpenSans_400Regular } from '@expo-google-fonts/open-sans/400Regular';
import { OpenSans_600SemiBold } from '@expo-google-fonts/open-sans/600SemiBold';

/** The font files behind the family names of the text styles, as `useFonts` takes them. */
export const fonts = {
  'Segoe UI': OpenSans_400Regular,
  'SegoeUI-SemiBold': OpenSans_600SemiBold,
};
