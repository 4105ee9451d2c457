import type { Clock } from './clock';
import type { Node } from './nodes';
import type { Screen } from './screen';

const State = { UNDETERMINED: 0, FAILED: 1, BEGAN: 2, CANCELLED: 3, ACTIVE: 4, END: 5 } as const;
type State = (typeof State)[keyof typeof State];

/** Gestures whose callbacks run in JavaScript. Those of worklets stand still, as all animations there. */
const IN_JAVASCRIPT = 4;
/** How far a finger may tremble while it holds. */
const SLOP = 8;

interface Settings {
  readonly enabled?: boolean;
  readonly activateAfterLongPress?: number;
  readonly activeOffsetXStart?: number;
  readonly activeOffsetXEnd?: number;
  readonly failOffsetYStart?: number;
  readonly failOffsetYEnd?: number;
  readonly hitSlop?: { readonly left?: number };
}

interface Pan {
  readonly tag: number;
  settings: Settings;
  view?: number;
}

export interface Point {
  readonly x: number;
  readonly y: number;
}

const isBeyond = (value: number, start = Number.NEGATIVE_INFINITY, end = Number.POSITIVE_INFINITY) =>
  value < start || value > end;

/** The native half of the gesture package, for what the app pulls and swipes. */
export function createGestures(screen: Screen, clock: Clock, send: (event: string, value: object) => void) {
  const pans = new Map<number, Pan>();

  const module = {
    createGestureHandler(kind: string, tag: number, settings: Settings) {
      if (kind === 'PanGestureHandler') pans.set(tag, { tag, settings });
    },
    attachGestureHandler(tag: number, view: number, action: number) {
      const pan = pans.get(tag);
      if (pan && action === IN_JAVASCRIPT) pan.view = view;
    },
    updateGestureHandler(tag: number, settings: Settings) {
      const pan = pans.get(tag);
      if (pan) pan.settings = settings;
    },
    dropGestureHandler: (tag: number) => void pans.delete(tag),
    install: () => true,
  };

  /** Follows one touch. `onTaken` is called when a gesture takes it from whatever was pressed. */
  function begin(target: Node, start: Point, onTaken: () => void) {
    const views: number[] = [];
    for (let node: Node | undefined = target; node; node = screen.getParent(node)) views.push(node.tag);
    let finger = start;
    let pace = { x: 0, y: 0 };
    const states = new Map<Pan, State>();

    function describe(pan: Pan, state: State) {
      const view = screen.getNode(pan.view);
      const origin = view ? screen.getFrame(view) : start;
      return {
        handlerTag: pan.tag,
        state,
        numberOfPointers: 1,
        x: finger.x - origin.x,
        y: finger.y - origin.y,
        absoluteX: finger.x,
        absoluteY: finger.y,
        translationX: finger.x - start.x,
        translationY: finger.y - start.y,
        velocityX: pace.x,
        velocityY: pace.y,
      };
    }
    function enter(pan: Pan, state: State) {
      const oldState = states.get(pan) ?? State.UNDETERMINED;
      states.set(pan, state);
      send('onGestureHandlerStateChange', { ...describe(pan, state), oldState });
    }
    const isIn = (pan: Pan, state: State) => states.get(pan) === state;

    function activate(pan: Pan) {
      for (const other of states.keys())
        if (other !== pan && isIn(other, State.BEGAN)) enter(other, State.CANCELLED);
      enter(pan, State.ACTIVE);
      onTaken();
    }

    const reachable = [...pans.values()].filter(({ view, settings }) => {
      const node = view !== undefined && views.includes(view) ? screen.getNode(view) : undefined;
      const edge = -(settings.hitSlop?.left ?? 0);
      return node && settings.enabled !== false && start.x >= screen.getFrame(node).x + edge;
    });
    const timers = reachable.map((pan) => {
      enter(pan, State.BEGAN);
      const delay = pan.settings.activateAfterLongPress;
      return delay ? clock.add(() => isIn(pan, State.BEGAN) && activate(pan), delay) : 0;
    });

    return {
      move(next: Point, duration: number) {
        pace = { x: ((next.x - finger.x) / duration) * 1000, y: ((next.y - finger.y) / duration) * 1000 };
        finger = next;
        const [dx, dy] = [finger.x - start.x, finger.y - start.y];
        for (const pan of reachable) {
          const { settings } = pan;
          if (isIn(pan, State.ACTIVE)) send('onGestureHandlerEvent', describe(pan, State.ACTIVE));
          if (!isIn(pan, State.BEGAN)) continue;
          const isLost = settings.activateAfterLongPress
            ? Math.hypot(dx, dy) > SLOP
            : isBeyond(dy, settings.failOffsetYStart, settings.failOffsetYEnd);
          if (isLost) enter(pan, State.FAILED);
          else if (isBeyond(dx, settings.activeOffsetXStart, settings.activeOffsetXEnd)) activate(pan);
        }
      },
      end() {
        timers.forEach(clock.remove);
        for (const pan of reachable) {
          if (isIn(pan, State.ACTIVE)) enter(pan, State.END);
          else if (isIn(pan, State.BEGAN)) enter(pan, State.FAILED);
        }
      },
    };
  }
  return { module, begin };
}

export type Gestures = ReturnType<typeof createGestures>;
