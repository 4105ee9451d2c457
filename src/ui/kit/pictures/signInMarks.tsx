import { Path, Svg } from 'react-native-svg';
import { LOGO_BG_COLOR_2022 } from '@/core/colors';

/** A plain letter for signing in with Google. */
export function GoogleMark() {
  return (
    <Svg aria-hidden width={24} height={24} viewBox="0 0 24 24" fill="none">
      <Path
        d="M18.7 6.3A9 9 0 1 0 21 12H12.8"
        stroke={LOGO_BG_COLOR_2022}
        strokeWidth={3}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}

/** An envelope for signing in with an e-mail address. */
export function EmailMark() {
  return (
    <Svg aria-hidden width={24} height={24} viewBox="0 0 24 24" fill="none">
      <Path
        d="M4.5 4.5h15a2 2 0 0 1 2 2v11a2 2 0 0 1-2 2h-15a2 2 0 0 1-2-2v-11a2 2 0 0 1 2-2zM3 6.5l9 6.5 9-6.5"
        stroke="#fff"
        strokeWidth={2}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}
