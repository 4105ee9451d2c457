import { type ReactNode, useLayoutEffect, useReducer, useRef } from 'react';
import { flushSync } from 'react-dom';
import type { View, ViewStyle } from 'react-native';
import type { RowOfHeight } from './rowOfHeight';

/** A fast flick brings some twenty new rows. A slow phone would stand still for all of them in one task. */
const ROWS_AT_ONCE = 4;

type WebStyle = ViewStyle & { contain: string; visibility?: string };
/** What changes in a row then moves nothing outside it. */
const rowStyle: WebStyle = { contain: 'size layout style' };
/** For a row that still has the content of the one before. */
const lateStyle: WebStyle = { ...rowStyle, visibility: 'hidden' };

type Draw = () => void;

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
  const turn = [...inSight, ...ahead].slice(0, ROWS_AT_ONCE);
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

/** Never changes its size, so nobody who watches it is ever told anything. */
const still = document.createElement('div');

/**
 * The list measures the box around each row that it has drawn, and watches it. For that the browser would lay out
 * the page in the middle of each drawing, only to find the height that the list was told.
 */
function answerForBox(row: View | null, height: number): void {
  const box = row instanceof HTMLElement ? row.parentElement : null;
  if (!box) return;
  Object.assign(box, {
    getBoundingClientRect: () => new DOMRect(0, 0, 0, height),
    getScrollableNode: () => still,
  });
}

/** Draws new rows a few at a time, those in sight first. */
export function useRowOfHeight({ rowKey, height, isInSight, children }: RowOfHeight) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const ref = useRef<View>(null);
  const drawn = useRef<{ key?: string; content: ReactNode }>({ content: null }).current;
  let waiting = ahead;
  if (drawn.key !== rowKey && isInSight()) {
    waiting = inSight;
    if (takeTurn()) drawn.key = rowKey;
  }
  const isLate = drawn.key !== rowKey;
  if (!isLate) drawn.content = children;

  useLayoutEffect(() => answerForBox(ref.current, height), [height]);
  useLayoutEffect(() => {
    if (!isLate) return;
    const draw = () => {
      drawn.key = rowKey;
      redraw();
    };
    waiting.add(draw);
    askForNextTurn();
    return () => {
      waiting.delete(draw);
    };
  }, [isLate, rowKey, waiting, drawn]);
  return { ref, style: isLate ? lateStyle : rowStyle, content: drawn.content };
}
