import { useRef, useState } from 'react';
import { useListSurface } from '@/ui/kit/gestures/useListSurface';
import { useLatest } from '@/ui/kit/useLatest';
import { getValuesOfYPos } from './positions';
import type { Drop, ListHandle, SwipeAction } from './types';

interface Shown<Row> {
  readonly items: readonly Row[];
  readonly keyOf: (row: Row) => string;
  readonly isFlatList: boolean;
  readonly handleDrop: ((drop: Drop) => void) | undefined;
  readonly onSwipe: ((row: Row, action: SwipeAction) => void) | undefined;
}

/** What the gestures of a list act on. It stays the same object, so that no redraw interrupts a gesture. */
export function useGestureTarget<Row>(shown: Shown<Row>) {
  const list = useRef<ListHandle>(null);
  /** The row that was dragged last. The list must not keep its place by that one. */
  const movedKey = useRef<string>(undefined);
  const latest = useLatest(shown);
  const surface = useListSurface();
  const [target] = useState(() => ({
    list,
    movedKey,
    latest,
    surface,
    findRow(y: number) {
      const found = list.current ? getValuesOfYPos(list.current.getState(), y) : undefined;
      const row = found && latest.current.items[found.index];
      return found && row ? { ...found, row, key: latest.current.keyOf(row) } : undefined;
    },
    swipe(key: string, action: SwipeAction) {
      const { items, keyOf, onSwipe } = latest.current;
      const row = items.find((item) => keyOf(item) === key);
      if (row) onSwipe?.(row, action);
    },
  }));
  return target;
}

export type GestureTarget<Row> = ReturnType<typeof useGestureTarget<Row>>;
