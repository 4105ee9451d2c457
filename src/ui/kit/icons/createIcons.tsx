import { type ComponentType, memo, useId } from 'react';
import { Circle, Defs, LinearGradient, Path, RadialGradient, Rect, Stop, Svg } from 'react-native-svg';
import { type Theme, useTheme } from '@/ui/kit/theme';
import type { Drawing, Gradient, IconInputs, Shape } from './drawing';
import { getPlanStatusIconColor } from './planStatusColor';

type InputsOf<Row> = Row extends { readonly inputs: readonly (infer Name extends keyof IconInputs)[] }
  ? Name
  : never;

type Icons<Table> = {
  readonly [Name in keyof Table]: ComponentType<Pick<IconInputs, InputsOf<Table[Name]>>>;
};

/** Makes a component of each drawing in a table. It takes just the inputs that its drawing lists. */
export function createIcons<const Table extends Readonly<Record<string, Drawing>>>(
  table: Table,
): Icons<Table> {
  const icons = Object.entries(table).map(([name, drawing]) => [name, createIcon(name, drawing)]);
  // Every row has become a component under its own name, which `fromEntries` can't tell.
  return Object.fromEntries(icons) as Icons<Table>;
}

function createIcon(name: string, drawing: Drawing) {
  const icon = memo((inputs: IconInputs) => <DrawingView drawing={drawing} inputs={inputs} />);
  icon.displayName = name;
  return icon;
}

function DrawingView({ drawing, inputs }: { readonly drawing: Drawing; readonly inputs: IconInputs }) {
  const color = colorOf(drawing, inputs, useTheme());
  // In a browser all drawings of a page share their gradient names.
  const id = useId();
  const { gradients = {}, shapes, stretches } = drawing;
  const { width, height } = sizeOf(drawing, inputs);
  const [boxWidth, boxHeight] = drawing.viewBox ?? drawing.size;

  const paintOf = (fill: string | undefined) => {
    if (fill === undefined) return color;
    if (fill === 'given') return inputs.fill ?? 'none';
    return fill in gradients ? `url(#${id}${fill})` : fill;
  };
  return (
    <Svg
      // What an icon says stands beside it, or is the name of its button.
      aria-hidden
      width={width}
      height={height}
      viewBox={`0 0 ${stretches ? width : boxWidth} ${boxHeight}`}
      fill="none"
    >
      {drawing.gradients && (
        <Defs>{Object.entries(gradients).map(([name, gradient]) => gradientView(id + name, gradient))}</Defs>
      )}
      {shapes.map((shape, position) => shapeView(shape, position, paintOf))}
    </Svg>
  );
}

function colorOf({ slot, color = 'none', inputs: taken }: Drawing, inputs: IconInputs, theme: Theme): string {
  const { palette } = theme;
  if (inputs.useRedColor) return palette.supportRed.main;
  if (inputs.isFilterActive) return palette.supportYellow.main;
  // A list may give all its icons a colour, which only some of them take.
  const given = inputs.hexColor || (taken?.includes('color') && inputs.color);
  if (given) return given;
  if (slot === 'status') return getPlanStatusIconColor(inputs.iconColorValue, theme);
  return slot ? palette[slot].main : color;
}

function sizeOf({ size, zeroIsUsualSize }: Drawing, inputs: IconInputs) {
  const pick = (given: number | undefined, usual: number) =>
    given === undefined || (given === 0 && zeroIsUsualSize) ? usual : given;
  return {
    width: pick(inputs.size ?? inputs.width, size[0]),
    height: pick(inputs.size ?? inputs.height, size[1]),
  };
}

function shapeView(shape: Shape, key: number, paintOf: (fill?: string) => string) {
  if (typeof shape === 'string') return <Path key={key} d={shape} fill={paintOf()} />;

  const { fill, opacity, evenOdd, stroke, round } = shape;
  const looks = {
    opacity,
    ...(stroke ? { stroke: paintOf(fill), strokeWidth: stroke } : { fill: paintOf(fill) }),
    ...(evenOdd && { fillRule: 'evenodd' as const }),
    ...(round && { strokeLinecap: 'round' as const, strokeLinejoin: 'round' as const }),
  };
  if ('path' in shape) return <Path key={key} d={shape.path} {...looks} />;
  if ('circle' in shape) {
    const [cx, cy, r] = shape.circle;
    return <Circle key={key} cx={cx} cy={cy} r={r} {...looks} />;
  }
  const [x, y, width, height, rx] = shape.rect;
  return <Rect key={key} x={x} y={y} width={width} height={height} rx={rx} {...looks} />;
}

function gradientView(id: string, gradient: Gradient) {
  const stops = gradient.stops.map(([offset, color, opacity]) => (
    <Stop key={offset} offset={offset} stopColor={color} stopOpacity={opacity} />
  ));
  if ('center' in gradient) {
    const { center, radius } = gradient;
    return (
      <RadialGradient
        key={id}
        id={id}
        gradientUnits="userSpaceOnUse"
        cx={center[0]}
        cy={center[1]}
        r={radius}
      >
        {stops}
      </RadialGradient>
    );
  }
  const [x1, y1] = gradient.from;
  const [x2, y2] = gradient.to;
  return (
    <LinearGradient key={id} id={id} gradientUnits="userSpaceOnUse" x1={x1} y1={y1} x2={x2} y2={y2}>
      {stops}
    </LinearGradient>
  );
}
