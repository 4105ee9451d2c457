/*
 * Draws the logo from the shared shapes in `logoShapes`, in three arrangements. `LargeLogo` and
 * `SmallLogo` only hand measures to `LightLogo`, which places the dial and the name in its own
 * view box. `ZentimoLogo` has fixed measures and other colours, and doesn't go through
 * `LightLogo`.
 */
import { G, Path, Svg } from 'react-native-svg';
import { LOGO_BG_COLOR_2022 } from '@/core/colors';
import { dialHands, dialHours, dialPivot, nameLetters, nameWidth } from './logoShapes';

const HAND_COLOR = '#7FD9E4';

/**
 * The shape itself is the key, so one list must not hold the same shape twice.
 */
const paths = (shapes: readonly string[], fill: string) =>
  shapes.map((shape) => <Path key={shape} d={shape} fill={fill} />);

/** The logo above the name, in light colours for the dark pages around signing in. */
export function LargeLogo({ maxHeight }: { readonly maxHeight: number }) {
  // Dial and name are both centred: (280 - 192) / 2 = 44 and (280 - 248) / 2 = 16.
  return (
    <LightLogo
      maxHeight={maxHeight}
      width={280}
      height={339}
      dial={{ x: 44, y: 20, size: 192 }}
      name={{ x: 16, y: 306, width: 248 }}
    />
  );
}

/** The same, side by side. */
export function SmallLogo() {
  // Without a `maxHeight` the logo keeps its full size.
  return (
    <LightLogo
      width={280}
      height={76}
      dial={{ x: 4, y: 4, size: 68 }}
      name={{ x: 86, y: 53.5, width: 190 }}
    />
  );
}

/**
 * `dial` and `name` are measured in the units of `width` and `height`, before any shrinking for
 * `maxHeight`.
 */
interface LightLogoProps {
  readonly width: number;
  readonly height: number;
  readonly maxHeight?: number;
  readonly dial: { readonly x: number; readonly y: number; readonly size: number };
  /** `y` is the line on which the letters stand. */
  readonly name: { readonly x: number; readonly y: number; readonly width: number };
}

/**
 * The view box keeps the full measures while the outer size shrinks, so all parts shrink together.
 */
function LightLogo({ width, height, maxHeight = height, dial, name }: LightLogoProps) {
  const nameScale = name.width / nameWidth;
  // Only ever shrinks: a `maxHeight` of 200 for a height of 339 gives 0.59, and one of 500 gives
  // 1.
  const scale = Math.min(1, maxHeight / height);
  return (
    <Svg
      width={width * scale}
      height={height * scale}
      viewBox={`0 0 ${width} ${height}`}
      role="img"
      aria-label="Zentimo"
    >
      <G transform={`translate(${dial.x}, ${dial.y}) scale(${dial.size / 100})`}>
        {paths(dialHours, '#fff')}
        {paths(dialHands, HAND_COLOR)}
        <Path d={dialPivot} fill={LOGO_BG_COLOR_2022} />
      </G>
      <G transform={`translate(${name.x}, ${name.y - 60 * nameScale}) scale(${nameScale})`}>
        {paths(nameLetters, '#fff')}
      </G>
    </Svg>
  );
}

/** The logo for light backgrounds. */
export function ZentimoLogo() {
  // The dial, 27 units wide at this scale, sits in the middle of the 32 wide circle with 2.5 on
  // each side.
  return (
    <Svg width={159} height={32} viewBox="0 0 159 32" role="img" aria-label="Zentimo">
      <Path d="M0 16a16 16 0 1 1 32 0 16 16 0 0 1-32 0z" fill="#0E98AD" />
      <Path d="M6 16a10 10 0 1 1 20 0 10 10 0 0 1-20 0z" fill="#1097AC" />
      <G transform="translate(2.5, 2.5) scale(0.27)">
        {paths(dialHours, '#FEFEFE')}
        {paths(dialHands, '#FEFEFE')}
        <Path d={dialPivot} fill="#0E98AD" />
      </G>
      <G transform={`translate(39, ${24.5 - 60 * (119 / nameWidth)}) scale(${119 / nameWidth})`}>
        {paths(nameLetters, '#9C9B9D')}
      </G>
    </Svg>
  );
}
