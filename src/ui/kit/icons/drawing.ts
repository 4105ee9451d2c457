import type { IconColorValue } from '@/core/vocabulary';
import type { PaletteSlot } from '@/ui/kit/theme';

/** Everything a caller can say to an icon. Each drawing lists the ones it listens to. */
export interface IconInputs {
  /** An empty text counts as none here and in `hexColor`. */
  readonly color?: string;
  readonly hexColor?: string;
  readonly iconColorValue?: IconColorValue;
  readonly useRedColor?: boolean;
  readonly isFilterActive?: boolean;
  /** The colour of the area behind the drawing. */
  readonly fill?: string;
  readonly size?: number;
  readonly width?: number;
  readonly height?: number;
}

interface Looks {
  /** A colour of the shape's own, the name of a gradient, or `given` for the input `fill`. */
  readonly fill?: string;
  readonly opacity?: number;
  readonly evenOdd?: true;
  /** The line's width; a shape with one is outlined instead of filled. */
  readonly stroke?: number;
  readonly round?: true;
}

/** One painted form; a bare text is a filled path. What has no `fill` is painted in the icon's colour. */
export type Shape =
  | string
  | (Looks & { readonly path: string })
  | (Looks & {
      readonly rect: readonly [x: number, y: number, width: number | '100%', height: number, radius?: number];
    })
  | (Looks & { readonly circle: readonly [x: number, y: number, radius: number] });

type Point = readonly [x: number, y: number];

export type Gradient = {
  readonly stops: readonly (readonly [offset: number, color: string, opacity?: number])[];
} & ({ readonly from: Point; readonly to: Point } | { readonly center: Point; readonly radius: number });

export interface Drawing {
  readonly size: readonly [width: number, height: number];
  /** Only where it differs from `size`. */
  readonly viewBox?: readonly [width: number, height: number];
  /** The theme colour when the caller gives none; `status` asks `getPlanStatusIconColor`. */
  readonly slot?: PaletteSlot | 'status';
  /** In place of `slot`, a colour that no theme changes. */
  readonly color?: string;
  readonly inputs?: readonly (keyof IconInputs)[];
  /** A size of 0 means the usual size instead of an invisible icon. */
  readonly zeroIsUsualSize?: true;
  /** The view box grows with the width, so that the drawing keeps its height. */
  readonly stretches?: true;
  readonly gradients?: Readonly<Record<string, Gradient>>;
  readonly shapes: readonly Shape[];
}
