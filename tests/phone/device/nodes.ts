/** A node of React Native's tree. It never changes: a new drawing is made of new nodes and of kept ones. */
export interface Node {
  readonly tag: number;
  readonly name: string;
  readonly props: Readonly<Record<string, unknown>>;
  readonly children: Node[];
  /** What events of the node are sent to. */
  readonly instance: unknown;
}

export function* walk(nodes: readonly Node[], isLeftOut = (_node: Node) => false): Generator<Node> {
  for (const node of nodes) {
    if (isLeftOut(node)) continue;
    yield node;
    yield* walk(node.children, isLeftOut);
  }
}

export const isModal = ({ name }: Node) => name === 'RCTModalHostView';
export const isText = ({ name }: Node) => name === 'RCTText' || name === 'RCTSelectableText';
export const isField = ({ name }: Node) => /TextInput/.test(name);

export const getText = (node: Node): string =>
  node.name === 'RCTRawText' ? String(node.props.text) : node.children.map(getText).join('');

/** What a screen reader says of it. */
export const getLabel = (node: Node): string =>
  String(node.props.accessibilityLabel ?? (isField(node) ? node.props.placeholder : getText(node))).trim();

export const isButton = ({ props: { accessible, onClick, accessibilityState } }: Node) =>
  accessible === true &&
  onClick === true &&
  (accessibilityState as { readonly disabled?: boolean } | undefined)?.disabled !== true;

/**
 * Worklets slide the screen away from over the drawer, and they don't run here. So the open drawer lies on top, from
 * when a screen reader is told of it.
 */
export const isDrawer = ({ children: [content] }: Node) => content?.props.role === 'navigation';
const isClosedDrawer = (node: Node) =>
  isDrawer(node) &&
  (node.children[0]?.props.importantForAccessibility === 'no-hide-descendants' ||
    node.children[0]?.props.accessibilityElementsHidden === true);
/** What lies over the screen while the drawer is open, and is let through by a worklet when it is closed. */
const isDrawerCover = ({ children: [content] }: Node) => content?.props.accessibilityLabel === 'Close drawer';

/** Drawn, but not on the screen: the native half of the navigation takes other screens out of the window. */
export const isAway = (node: Node) =>
  isClosedDrawer(node) ||
  isDrawerCover(node) ||
  isModal(node) ||
  (node.name === 'RNSScreen' && node.props.activityState === 0);
