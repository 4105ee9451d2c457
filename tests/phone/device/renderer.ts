import type { Clock } from './clock';
import type { Engine } from './engine';
import { isField, type Node } from './nodes';
import type { Screen } from './screen';

type Props = Node['props'];
type Answer = (...values: number[]) => void;

/** The native half of React Native's renderer, as far as the app and its packages ask for it. */
export function createRenderer(screen: Screen, clock: Clock, { give }: Engine) {
  const { emit, getFrame } = screen;

  function command(node: Node, name: string, values: readonly unknown[]): void {
    if (name === 'scrollTo') clock.add(() => screen.scroll(node, Number(values[1])), 0);
    if (!isField(node) || !['focus', 'blur'].includes(name)) return;
    clock.add(() => emit(node, name === 'focus' ? 'topFocus' : 'topBlur'), 0);
  }

  const measures = {
    measure(node: Node, answer: Answer) {
      const { x, y, width, height } = getFrame(node);
      answer(0, 0, width, height, x, y);
    },
    measureInWindow(node: Node, answer: Answer) {
      const { x, y, width, height } = getFrame(node);
      answer(x, y, width, height);
    },
    measureLayout(node: Node, other: Node, _fail: unknown, answer: Answer) {
      const { x, y, width, height } = getFrame(node);
      const origin = getFrame(other);
      answer(x - origin.x, y - origin.y, width, height);
    },
    getBoundingClientRect(node: Node) {
      const { x, y, width, height } = getFrame(node);
      return give([x, y, width, height]);
    },
    compareDocumentPosition: () => 0,
    setNativeProps() {},
  };

  return {
    /** What the renderer in JavaScript calls to draw. */
    drawing: {
      ...measures,
      createNode: (tag: number, name: string, _root: number, props: Props, instance: unknown): Node => ({
        tag,
        name,
        props: { ...props },
        children: [],
        instance,
      }),
      cloneNode: (node: Node): Node => ({ ...node, children: [...node.children] }),
      cloneNodeWithNewProps: (node: Node, props: Props): Node => ({
        ...node,
        props: { ...node.props, ...props },
        children: [...node.children],
      }),
      // The new children are added one by one.
      cloneNodeWithNewChildren: (node: Node): Node => ({ ...node, children: [] }),
      cloneNodeWithNewChildrenAndProps: (node: Node, props: Props): Node => ({
        ...node,
        props: { ...node.props, ...props },
        children: [],
      }),
      appendChild(parent: Node, child: Node) {
        parent.children.push(child);
        return parent;
      },
      createChildSet: (): Node[] => [],
      appendChildToSet: (set: Node[], child: Node) => void set.push(child),
      completeRoot: (_root: number, set: readonly Node[]) => screen.draw(set),
      registerEventHandler: screen.listen,
      dispatchCommand: command,
      sendAccessibilityEvent() {},
      setIsJSResponder() {},
      configureNextLayoutAnimation() {},
      findShadowNodeByTag_DEPRECATED: () => null,
      unstable_getCurrentEventPriority: () => 32,
      unstable_DefaultEventPriority: 32,
      unstable_DiscreteEventPriority: 2,
      unstable_ContinuousEventPriority: 8,
      unstable_IdleEventPriority: 536870912,
    },
    /** What each ref to a view can be asked. */
    nodes: {
      ...measures,
      isConnected: () => true,
      getTagName: (node: Node) => `RN:${node.name}`,
    },
  };
}
