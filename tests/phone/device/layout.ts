import Yoga, { type Node as Box, Direction, Edge, MeasureMode } from 'yoga-layout';
import { insets, size } from './measures';
import { getText, isDrawer, isField, isModal, isText, type Node } from './nodes';
import { applyStyles } from './styles';

export interface Frame {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Letters are half as wide as they are high, and lines break anywhere. */
function measureText(node: Node, largestWidth: number) {
  const text = isText(node) ? getText(node) : String(node.props.text || node.props.placeholder || ' ');
  const { fontSize, lineHeight, numberOfLines } = node.props;
  const letter = Number(fontSize ?? 14);
  const widths = text.split('\n').map((line) => (line.length * letter) / 2);
  const lines = widths.reduce(
    (sum, width) => sum + Math.max(Math.ceil(width / Math.max(largestWidth, 1)), 1),
    0,
  );
  return {
    width: Math.min(Math.max(...widths), largestWidth),
    height: Math.min(lines, Number(numberOfLines) || lines) * Number(lineHeight ?? letter * 1.35),
  };
}

/** What the native half of an element adds to its styles. */
function applyKind(box: Box, node: Node): void {
  if (isDrawer(node)) box.setDisplay(Yoga.DISPLAY_FLEX);
  if (node.name === 'RCTScrollView') box.setOverflow(Yoga.OVERFLOW_SCROLL);
  if (isModal(node)) {
    box.setPositionType(Yoga.POSITION_TYPE_ABSOLUTE);
    box.setWidth(size.width);
    box.setHeight(size.height);
  }
  if (node.name === 'RNCSafeAreaView') {
    const { top, bottom } = node.props.edges as Readonly<Record<'top' | 'bottom', string>>;
    if (top !== 'off') box.setPadding(Edge.Top, insets.top);
    if (bottom !== 'off') box.setPadding(Edge.Bottom, insets.bottom);
  }
}

function createBox(node: Node): Box {
  const box = Yoga.Node.create();
  applyStyles(box, node);
  applyKind(box, node);
  if (isText(node) || isField(node)) {
    box.setMeasureFunc((width, mode) =>
      measureText(node, mode === MeasureMode.Undefined ? Number.POSITIVE_INFINITY : width),
    );
  } else if (!node.name.startsWith('RNSVG')) {
    for (const [index, child] of node.children.entries()) box.insertChild(createBox(child), index);
  }
  return box;
}

/** Where each node lies on the screen, by tag. */
export function layOut(
  nodes: readonly Node[],
  getScroll: (node: Node) => number,
): ReadonlyMap<number, Frame> {
  const frames = new Map<number, Frame>();

  function place(node: Node, box: Box, left: number, top: number): void {
    const { transform } = node.props;
    const moves: readonly Readonly<Record<string, unknown>>[] = Array.isArray(transform) ? transform : [];
    const move = (name: string) => moves.reduce((sum, each) => sum + (Number(each[name]) || 0), 0);
    // A modal has a window of its own.
    const x = isModal(node) ? 0 : left + box.getComputedLeft() + move('translateX');
    const y = isModal(node) ? 0 : top + box.getComputedTop() + move('translateY');
    frames.set(node.tag, { x, y, width: box.getComputedWidth(), height: box.getComputedHeight() });
    for (let index = 0; index < box.getChildCount(); index++) {
      const child = node.children[index];
      if (child) place(child, box.getChild(index), x, y - getScroll(node));
    }
  }

  const root = Yoga.Node.create();
  for (const [index, node] of nodes.entries()) root.insertChild(createBox(node), index);
  root.calculateLayout(size.width, size.height, Direction.LTR);
  for (const [index, node] of nodes.entries()) place(node, root.getChild(index), 0, 0);
  root.freeRecursive();
  return frames;
}
