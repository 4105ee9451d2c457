import { useEffect } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { hasSlippedOff } from '@/ui/kit/mouse';

/** How soon, in milliseconds, and how near, in points, a second press belongs to the first. */
const LONGEST_PAUSE = 300;
const LONGEST_WAY = 24;

/** How often a popup has opened or closed. */
let changes = 0;
let last = { time: 0, x: 0, y: 0, changes };

/** For the frame of each popup. */
export function usePopUpChange(isOpen = true): void {
  useEffect(() => {
    if (!isOpen) return;
    const count = () => {
      changes += 1;
    };
    count();
    return count;
  }, [isOpen]);
}

/**
 * Whoever presses twice in quick succession means what the first press met, not what that has opened or uncovered.
 * Whoever lets the mouse go elsewhere means nothing.
 */
export function isMeant({ timeStamp: time, nativeEvent }: GestureResponderEvent): boolean {
  // A key presses at no place, and sends the browser's own event where it presses a row.
  const { pageX: x, pageY: y } = (nativeEvent as typeof nativeEvent | undefined) ?? { pageX: 0, pageY: 0 };
  if (!x && !y) return true;
  if (hasSlippedOff()) return false;
  const isSecond = time - last.time < LONGEST_PAUSE && Math.hypot(x - last.x, y - last.y) < LONGEST_WAY;
  if (isSecond && changes !== last.changes) return false;
  last = { time, x, y, changes };
  return true;
}
