import type { Clock } from './clock';
import type { Engine } from './engine';
import { type Frame, layOut } from './layout';
import { insets, size } from './measures';
import { isModal, type Node, walk } from './nodes';

export type EventHandler = (instance: unknown, type: string, event: object) => void;

const nowhere: Frame = { x: 0, y: 0, width: 0, height: 0 };
const isScroller = ({ name }: Node) => name === 'RCTScrollView';

/** What React Native has drawn: where it lies, and how it is told of what happens to it. */
export function createScreen(clock: Clock, { give }: Engine) {
  let tree: readonly Node[] = [];
  let nodes = new Map<number, Node>();
  let parents = new Map<number, Node>();
  let frames: ReadonlyMap<number, Frame> | undefined;
  /** In the order in which they were opened. */
  let modals: readonly number[] = [];
  let told = new Map<number, Frame>();
  const scrolls = new Map<number, number>();
  let handler: EventHandler = () => {};

  const getScroll = ({ tag }: Node) => scrolls.get(tag) ?? 0;
  const getParent = ({ tag }: Node) => parents.get(tag);

  function getFrame({ tag }: Node): Frame {
    frames ??= layOut(tree, getScroll);
    return frames.get(tag) ?? nowhere;
  }

  /** What has gone meanwhile hears nothing. */
  function emit({ tag }: Node, type: string, event: object = {}): void {
    const node = nodes.get(tag);
    if (node) handler(node.instance, type, give({ target: tag, ...event }));
  }

  function tellFrames(): void {
    const before = told;
    told = new Map();
    for (const node of walk(tree)) {
      const { tag, name, props } = node;
      const frame = getFrame(node);
      const old = before.get(tag);
      told.set(tag, frame);
      if (props.onLayout && !(old?.width === frame.width && old.height === frame.height)) {
        const parent = getParent(node);
        const origin = parent ? getFrame(parent) : nowhere;
        emit(node, 'topLayout', { layout: { ...frame, x: frame.x - origin.x, y: frame.y - origin.y } });
      }
      if (old) continue;
      if (name === 'RNCSafeAreaProvider')
        emit(node, 'topInsetsChange', { insets, frame: { x: 0, y: 0, ...size } });
      if (isModal(node)) emit(node, 'topShow');
    }
  }

  function draw(next: readonly Node[]): void {
    if (frames || tree.length === 0) clock.add(tellFrames, 0);
    tree = next;
    frames = undefined;
    nodes = new Map();
    parents = new Map();
    for (const node of walk(tree)) {
      nodes.set(node.tag, node);
      for (const child of node.children) parents.set(child.tag, node);
    }
    const open = [...nodes.values()].filter(isModal).map(({ tag }) => tag);
    modals = [...modals.filter((tag) => open.includes(tag)), ...open.filter((tag) => !modals.includes(tag))];
  }

  function scroll(node: Node, offset: number): void {
    const { height } = getFrame(node);
    const contentHeight = node.children[0] ? getFrame(node.children[0]).height : 0;
    const y = Math.max(Math.min(offset, contentHeight - height), 0);
    if (y === getScroll(node)) return;
    scrolls.set(node.tag, y);
    frames = undefined;
    emit(node, 'topScroll', {
      contentOffset: { x: 0, y },
      contentSize: { width: size.width, height: contentHeight },
      layoutMeasurement: { width: size.width, height },
      zoomScale: 1,
    });
  }

  return {
    draw,
    emit,
    getFrame,
    getParent,
    scroll,
    listen(next: EventHandler) {
      handler = next;
    },
    /** From the lowest up: the app's own window, and one for each open modal. */
    getWindows: (): readonly (readonly Node[])[] => [
      tree,
      ...modals.map((tag) => nodes.get(tag)?.children ?? []),
    ],
    getNode: (tag = -1) => nodes.get(tag),
    getTopModal: () => nodes.get(modals.at(-1) ?? -1),
    /** Scrolls what holds the node until it can be seen. */
    reveal(node: Node): void {
      for (let holder = getParent(node); holder; holder = getParent(holder)) {
        if (!isScroller(holder)) continue;
        const [frame, seen] = [getFrame(node), getFrame(holder)];
        const below = frame.y + frame.height - (seen.y + seen.height);
        const above = seen.y - frame.y;
        if (above > 0 || below > 0) scroll(holder, getScroll(holder) + (above > 0 ? -above : below));
      }
    },
  };
}

export type Screen = ReturnType<typeof createScreen>;
