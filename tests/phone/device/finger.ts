import type { Clock } from './clock';
import type { Gestures, Point } from './gestures';
import type { Node } from './nodes';
import type { Screen } from './screen';

const FRAME = 16;
const STEPS = 5;
/** The app takes a second touch at the same place for a part of the first when it comes sooner. */
const REST = 320;

interface Touch {
  readonly start: Point;
  /** Milliseconds before it moves or is lifted. */
  readonly holdTime?: number;
  /** How far it moves. */
  readonly x?: number;
  readonly y?: number;
}

/** One finger: what it touches hears of it, until a gesture takes it over. */
export function createFinger(
  screen: Screen,
  clock: Clock,
  gestures: Gestures,
  findTarget: (point: Point) => Node | undefined,
) {
  return async function touch({ start, holdTime = 60, x = 0, y = 0 }: Touch): Promise<void> {
    const target = findTarget(start);
    if (!target) return;
    let isTaken = false;
    let point = start;
    const send = (type: string) => {
      if (isTaken) return;
      const frame = screen.getFrame(target);
      const finger = {
        identifier: 0,
        target: target.tag,
        timestamp: clock.now(),
        pageX: point.x,
        pageY: point.y,
        locationX: point.x - frame.x,
        locationY: point.y - frame.y,
      };
      const isDown = type === 'topTouchStart' || type === 'topTouchMove';
      screen.emit(target, type, { ...finger, touches: isDown ? [finger] : [], changedTouches: [finger] });
    };

    send('topTouchStart');
    const gesture = gestures.begin(target, start, () => {
      send('topTouchCancel');
      isTaken = true;
    });
    await clock.wait(holdTime);
    for (let step = 1; step <= STEPS && (x || y); step++) {
      point = { x: start.x + (x * step) / STEPS, y: start.y + (y * step) / STEPS };
      gesture.move(point, FRAME);
      send('topTouchMove');
      await clock.wait(FRAME);
    }
    gesture.end();
    send('topTouchEnd');
    await clock.wait(REST);
  };
}
