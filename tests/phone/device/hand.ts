import type { Clock } from './clock';
import { createFinger } from './finger';
import type { Gestures, Point } from './gestures';
import type { PhonePlatform } from './measures';
import { getLabel, isAway, isButton, isField, isText, type Node, walk } from './nodes';
import type { Screen } from './screen';
import type { System } from './system';
import { findTouchTarget } from './touchTarget';

type Name = string | RegExp;
type Kind = (node: Node) => boolean;

const PATIENCE = 15_000;
const LONG_PRESS = 600;
const fits = (text: string, name: Name) => (typeof name === 'string' ? text === name : name.test(text));

interface Parts {
  readonly platform: PhonePlatform;
  readonly screen: Screen;
  readonly clock: Clock;
  readonly gestures: Gestures;
  readonly system: System;
}

/** A user's hand: it touches what can be seen, where it lies, and waits for what is not there yet. */
export function createHand({ platform, screen, clock, gestures, system }: Parts) {
  const findTarget = (point: Point) => findTouchTarget(platform, screen, point);
  const touch = createFinger(screen, clock, gestures, findTarget);
  /** All that is drawn in the uppermost window. */
  const front = () => [...walk(screen.getWindows().at(-1) ?? [], isAway)];

  function getCenter(node: Node): Point {
    const { x, y, width, height } = screen.getFrame(node);
    return { x: x + width / 2, y: y + height / 2 };
  }

  /** Whether a touch in its middle reaches it. */
  function isReachable(node: Node): boolean {
    screen.reveal(node);
    let target = findTarget(getCenter(node));
    while (target && target.tag !== node.tag) target = screen.getParent(target);
    return target !== undefined;
  }

  /** As they are read: from the top down. */
  const getTexts = () =>
    front()
      .filter(isText)
      .map((node) => ({ text: getLabel(node), ...screen.getFrame(node) }))
      .filter(({ text, height }) => text && height > 0)
      .sort((one, other) => one.y - other.y || one.x - other.x)
      .map(({ text }) => text);

  async function until<Result>(complaint: string, check: () => Result | undefined | false): Promise<Result> {
    const end = clock.now() + PATIENCE;
    for (;;) {
      const result = check();
      if (result) return result;
      if (clock.now() > end) throw new Error(`${complaint}. On the screen: ${getTexts().join(' | ')}`);
      await clock.wait(50);
    }
  }

  const look = (name: Name, isOfKind: Kind) =>
    front().findLast((node) => isOfKind(node) && fits(getLabel(node), name) && isReachable(node));
  const find = (name: Name, isOfKind: Kind) =>
    until(`"${name}" is not within reach`, () => look(name, isOfKind));
  const centerOf = async (text: Name) => getCenter(await find(text, isText));

  async function type(field: Node, text: string): Promise<void> {
    await touch({ start: getCenter(field) });
    screen.emit(field, 'topChange', { text, eventCount: 1 });
    await clock.wait(50);
  }

  return {
    touch,
    type,
    until,
    front,
    getCenter,
    getTexts,
    isReachable,
    findText: (name: Name) => find(name, isText),
    findButton: (name: Name) => find(name, isButton),
    /** Also a button of the phone's own dialogs, which let nothing else be touched. */
    async press(name: Name): Promise<void> {
      const button = await until(`"${name}" is not within reach`, () => {
        const dialog = system.dialogs.at(-1);
        return dialog
          ? [...dialog.answers.keys()].find((answer) => fits(answer, name))
          : look(name, isButton);
      });
      if (typeof button !== 'string') return touch({ start: getCenter(button) });
      system.dialogs.at(-1)?.answers.get(button)?.();
      await clock.wait(50);
    },
    pressText: async (text: Name) => touch({ start: await centerOf(text) }),
    swipe: async (text: Name, x: number) => touch({ start: await centerOf(text), holdTime: 20, x }),
    drag: async (text: Name, y: number) => touch({ start: await centerOf(text), holdTime: LONG_PRESS, y }),
    fill: async (label: string, text: string) => type(await find(label, isField), text),
  };
}
