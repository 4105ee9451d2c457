import type { PhonePlatform } from './measures';
import { isAway, isDrawer, isText, type Node } from './nodes';
import type { Screen } from './screen';

interface Point {
  readonly x: number;
  readonly y: number;
}

const getZIndex = (node: Node) =>
  isDrawer(node) ? Number.POSITIVE_INFINITY : Number(node.props.zIndex ?? 0);

/** The element that a touch there reaches, found as the platform finds it. */
export function findTouchTarget(platform: PhonePlatform, screen: Screen, point: Point): Node | undefined {
  function isWithin(node: Node): boolean {
    const { x, y, width, height } = screen.getFrame(node);
    const slop = (node.props.hitSlop ?? {}) as Readonly<Record<string, number>>;
    const { left = 0, top = 0, right = 0, bottom = 0 } = slop;
    const [dx, dy] = [point.x - x, point.y - y];
    return dx >= -left && dy >= -top && dx < width + right && dy < height + bottom;
  }

  function findIn(node: Node): Node | undefined {
    const { props, name } = node;
    // Android's view of the gesture package has no such property.
    const isRoot = platform === 'android' && name === 'RNGestureHandlerRootView';
    const mode = isRoot ? 'auto' : (props.pointerEvents ?? 'auto');
    if (mode === 'none' || isAway(node)) return undefined;
    if (isText(node)) return isWithin(node) ? node : undefined;
    const isInside = isWithin(node);
    if (!isInside && (props.overflow === 'hidden' || name === 'RCTScrollView')) return undefined;
    const found = mode === 'box-only' ? undefined : findAmong(node.children);
    return found ?? (isInside && mode !== 'box-none' ? node : undefined);
  }

  function findAmong(nodes: readonly Node[]): Node | undefined {
    for (const node of nodes.toSorted((one, other) => getZIndex(one) - getZIndex(other)).reverse()) {
      const found = findIn(node);
      if (found) return found;
    }
    return undefined;
  }

  return findAmong(screen.getWindows().at(-1) ?? []);
}
