import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { Animated } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { useBackButton } from '@/ui/kit/backButton';
import { INDENT_PADDING } from '@/ui/lists/layout/rowLayout';
import type { GestureTarget } from './gestureTarget';
import { getNextHover, getScrollStep, getValuesOfYPos, type Hover } from './positions';
import type { DraggableRow } from './types';

export const DROP_LINE_HEIGHT = 5;
const LONG_PRESS = 500;

interface Finger {
  readonly x: number;
  readonly y: number;
}

/** Rows are remembered by key: a delivery in the middle of a drag moves them to other indices. */
interface Drag {
  readonly key: string;
  readonly start: Finger;
  finger: Finger;
  hover: Hover;
  isDropAtFirst: boolean;
  frame?: number;
}

/** The list's one drag gesture. Only its start and its end draw anything; in between, values move. */
export function useDrag<Row extends DraggableRow>(target: GestureTarget<Row>, isEnabled: boolean) {
  const [dragged, setDragged] = useState<{
    readonly key: string;
    readonly row: Row;
    readonly index: number;
  }>();
  const [values] = useState(() => ({
    copyY: new Animated.Value(0),
    lineX: new Animated.Value(0),
    lineY: new Animated.Value(0),
  }));
  const current = useRef<Drag>(undefined);
  useEffect(() => () => cancelAnimationFrame(current.current?.frame ?? 0), []);

  /** Without a drop, the rows stay as they are. */
  const stop = useCallback(() => {
    const drag = current.current;
    if (!drag) return undefined;
    current.current = undefined;
    cancelAnimationFrame(drag.frame ?? 0);
    target.surface.release();
    setDragged(undefined);
    return drag;
  }, [target]);
  useBackButton(dragged ? () => stop() !== undefined : null);

  const gesture = useMemo(() => {
    const { list, latest, surface } = target;

    function follow(drag: Drag) {
      const positions = list.current?.getState();
      if (!positions) return;
      const { x, y } = drag.finger;
      values.copyY.setValue(y);
      const found = getValuesOfYPos(positions, Math.min(Math.max(y, 0), positions.scrollLength));
      const row = found && latest.current.items[found.index];
      if (!found || !row) return;
      drag.hover = getNextHover(drag.hover, latest.current.keyOf(row), row.indent ?? 0, x);
      drag.isDropAtFirst = found.isDropAtFirst;
      const lowest = positions.scrollLength - DROP_LINE_HEIGHT;
      values.lineY.setValue(found.isDropAtFirst ? 1 : Math.min(found.top + found.height, lowest));
      values.lineX.setValue(((latest.current.isFlatList ? 0 : drag.hover.dropIndent) + 1) * INDENT_PADDING);
    }

    function autoScroll(drag: Drag) {
      drag.frame = undefined;
      const positions = list.current?.getState();
      if (!positions) return;
      const { scroll, scrollLength, contentLength } = positions;
      const step = getScrollStep(drag.finger.y, drag.finger.y - drag.start.y, scrollLength);
      if (step === 0) return;
      const offset = Math.max(Math.min(scroll + step, contentLength - scrollLength), 0);
      if (offset !== scroll) list.current?.scrollToOffset({ offset, animated: false });
      drag.frame = requestAnimationFrame(() => {
        follow(drag);
        autoScroll(drag);
      });
    }

    function start(finger: Finger) {
      const found = target.findRow(finger.y);
      if (!found || found.row.draggable === false) return;
      const { key, row } = found;
      const hover = { key, dropIndent: row.indent ?? 0, anchorX: finger.x };
      current.current = { key, start: finger, finger, hover, isDropAtFirst: false };
      surface.hold();
      follow(current.current);
      target.movedKey.current = key;
      setDragged(found);
    }

    function move(finger: Finger) {
      const drag = current.current;
      if (!drag) return;
      drag.finger = finger;
      follow(drag);
      if (drag.frame === undefined) autoScroll(drag);
    }

    function end() {
      const drag = stop();
      if (!drag) return;
      const { items, keyOf, handleDrop } = latest.current;
      const fromIndex = items.findIndex((row) => keyOf(row) === drag.key);
      const toIndex = items.findIndex((row) => keyOf(row) === drag.hover.key);
      if (fromIndex < 0 || toIndex < 0) return;
      const dropIndent = Math.min(drag.hover.dropIndent, (items[toIndex]?.indent ?? 0) + 1);
      handleDrop?.({ fromIndex, toIndex, dropIndent, isDropAtFirst: drag.isDropAtFirst && toIndex === 0 });
    }

    return Gesture.Pan()
      .enabled(isEnabled)
      .runOnJS(true)
      .maxPointers(1)
      .activateAfterLongPress(LONG_PRESS)
      .onStart(start)
      .onUpdate(move)
      .onEnd(end);
  }, [target, values, stop, isEnabled]);

  return { gesture, dragged, ...values };
}
