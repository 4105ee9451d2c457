import Yoga, { type Node as Box, Edge, Gutter } from 'yoga-layout';
import type { Node } from './nodes';

/** The styles whose values are words, with what the layout engine calls their kinds. */
const kinds: Readonly<Record<string, string>> = {
  alignContent: 'ALIGN',
  alignItems: 'ALIGN',
  alignSelf: 'ALIGN',
  display: 'DISPLAY',
  flexDirection: 'FLEX_DIRECTION',
  justifyContent: 'JUSTIFY',
  overflow: 'OVERFLOW',
  position: 'POSITION_TYPE',
};
const lengths = new Set([
  ...['width', 'height', 'minWidth', 'minHeight', 'maxWidth', 'maxHeight'],
  ...['flex', 'flexGrow', 'flexShrink', 'flexBasis', 'aspectRatio'],
]);
const gaps: Readonly<Record<string, Gutter>> = {
  gap: Gutter.All,
  rowGap: Gutter.Row,
  columnGap: Gutter.Column,
};
const edges: Readonly<Record<string, Edge>> = {
  left: Edge.Left,
  top: Edge.Top,
  right: Edge.Right,
  bottom: Edge.Bottom,
  start: Edge.Start,
  end: Edge.End,
  horizontal: Edge.Horizontal,
  vertical: Edge.Vertical,
  '': Edge.All,
};
const edgeStyle = new RegExp(`^(margin|padding|border)(${Object.keys(edges).join('|')})(?:Width)?$`, 'i');

function set(box: Box, name: string, ...values: readonly unknown[]): void {
  Reflect.get(box, `set${name[0]?.toUpperCase()}${name.slice(1)}`).call(box, ...values);
}

/** Gives a box of the layout engine the styles of a node. */
export function applyStyles(box: Box, { props }: Node): void {
  for (const [name, value] of Object.entries(props)) {
    if (value === null || value === undefined) continue;
    const kind = kinds[name];
    if (kind) {
      const word = `${kind}_${String(value).toUpperCase().replace('-', '_')}`;
      set(box, name === 'position' ? 'positionType' : name, Reflect.get(Yoga, word));
    } else if (name === 'flexWrap') box.setFlexWrap(value === 'wrap' ? Yoga.WRAP_WRAP : Yoga.WRAP_NO_WRAP);
    else if (lengths.has(name)) set(box, name, value);
    else if (gaps[name] !== undefined) set(box, 'gap', gaps[name], value);
    else if (edges[name] !== undefined && typeof value !== 'boolean')
      set(box, 'position', edges[name], value);
    else {
      const [, side, edge = ''] = edgeStyle.exec(name) ?? [];
      if (side) set(box, side, edges[edge.toLowerCase()], value);
    }
  }
}
