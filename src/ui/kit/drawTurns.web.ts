import { type ReactNode, useLayoutEffect, useReducer, useRef } from 'react';
import { flushSync } from 'react-dom';
import type { ViewStyle } from 'react-native';

/** So many rows are drawn at once. A fast flick brings some twenty, for which a slow phone would stand still. */
const ROWS_AT_ONCE = 5;

type Draw = () => void;

/** For a row that still has the content of the one before. */
const lateStyle: ViewStyle & { visibility: string } = { visibility: 'hidden' };

const inSight = new Set<Draw>();
const ahead = new Set<Draw>();
const { port1, port2 } = new MessageChannel();
let left = ROWS_AT_ONCE;
let isNextTurnDue = false;

/** Between two turns the browser takes touches and paints. */
function askForNextTurn() {
  if (isNextTurnDue) return;
  isNextTurnDue = true;
  port2.postMessage(null);
}

port1.onmessage = () => {
  isNextTurnDue = false;
  left = ROWS_AT_ONCE;
  const turn = [...inSight, ...ahead].slice(0, left);
  if (turn.length === 0) return;
  for (const draw of turn) {
    inSight.delete(draw);
    ahead.delete(draw);
  }
  flushSync(() => {
    for (const draw of turn) draw();
  });
  askForNextTurn();
};

function takeTurn(): boolean {
  if (left === 0) return false;
  left -= 1;
  askForNextTurn();
  return true;
}

/**
 * Spreads the drawing of a list's new rows over several tasks, those in sight first. Only for rows whose height is
 * known before.
 */
export function useDrawTurn(rowKey: string, isInSight: () => boolean, content: ReactNode) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const drawnKey = useRef<string>(undefined);
  const drawn = useRef<ReactNode>(null);
  if (drawnKey.current !== rowKey && isInSight() && takeTurn()) drawnKey.current = rowKey;
  const isLate = drawnKey.current !== rowKey;
  if (!isLate) drawn.current = content;

  useLayoutEffect(() => {
    if (!isLate) return;
    const draw = () => {
      drawnKey.current = rowKey;
      redraw();
    };
    const waiting = isInSight() ? inSight : ahead;
    waiting.add(draw);
    askForNextTurn();
    return () => {
      waiting.delete(draw);
    };
  }, [isLate, rowKey, isInSight]);
  return { content: drawn.current, style: isLate ? lateStyle : undefined };
}
