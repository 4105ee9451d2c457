import { INDENT_PADDING } from '@/ui/lists/layout/rowLayout';

/** Where a list's rows lie, as far as they are drawn. */
export interface RowPositions {
  readonly scroll: number;
  readonly startBuffered: number;
  readonly endBuffered: number;
  positionAtIndex(index: number): number;
  sizeAtIndex(index: number): number;
}

export interface RowAtFinger {
  readonly index: number;
  /** From the list's upper edge. */
  readonly top: number;
  readonly height: number;
  readonly isDropAtFirst: boolean;
}

/** The row at a distance from the list's upper edge; no value below the last one. */
export function getValuesOfYPos(rows: RowPositions, y: number): RowAtFinger | undefined {
  const target = y + rows.scroll;
  let low = rows.startBuffered;
  let high = rows.endBuffered;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (rows.positionAtIndex(middle + 1) >= target) high = middle;
    else low = middle + 1;
  }
  const top = rows.positionAtIndex(low) - rows.scroll;
  const height = rows.sizeAtIndex(low);
  if (!(y <= top + height)) return undefined;
  return { index: low, top, height, isDropAtFirst: low === 0 && rows.scroll <= 0 && y < height / 2 };
}

export interface Hover {
  readonly key: string;
  readonly dropIndent: number;
  /** Where the finger was when the row or the indent last changed. */
  readonly anchorX: number;
}

/** Entering a row takes its indent; within it, each level's width sideways is one step in or out. */
export function getNextHover(hover: Hover, key: string, indent: number, x: number): Hover {
  if (key !== hover.key) return { key, dropIndent: indent, anchorX: x };
  const distance = x - hover.anchorX;
  const dropIndent = hover.dropIndent + (Math.abs(distance) > INDENT_PADDING ? Math.sign(distance) : 0);
  const isStep = dropIndent !== hover.dropIndent && dropIndent >= 0 && dropIndent <= indent + 1;
  return isStep ? { key, dropIndent, anchorX: x } : hover;
}

/** The height of a small row. */
const EDGE_HEIGHT = 56;
/** Points for each frame when the finger is on the list's very edge. */
const SPEED_AT_EDGE = 6;

/**
 * Points for each frame while the finger is near the edge that it moves towards. It begins slowly, so that a row near
 * the edge can be hit, and grows up to an edge's height outside of the list.
 */
export function getScrollStep(y: number, dy: number, listHeight: number): number {
  const depth = dy > 0 ? y - (listHeight - EDGE_HEIGHT) : dy < 0 ? EDGE_HEIGHT - y : 0;
  const share = Math.min(Math.max(depth / EDGE_HEIGHT, 0), 2);
  return Math.sign(dy) * share ** 2 * SPEED_AT_EDGE;
}
