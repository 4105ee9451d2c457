import { useEffect, useRef } from 'react';
import { hasFocus, isFocusGivenBack, moveFocusInto } from '@/ui/kit/focus';
import { useEvent } from '@/ui/kit/useEvent';
import type { GestureTarget } from './gestureTarget';
import type { DraggableRow } from './types';

/**
 * In a browser the focus belongs to a row, and not to the box around it, which the list may give to another one. When
 * the row goes, the focus is on the one that takes its place. Hands back what learns of the focus.
 */
export function useFocusedRow<Row extends DraggableRow>(target: GestureTarget<Row>, items: readonly Row[]) {
  const { list, latest, surface } = target;
  const focusedKey = useRef<string>(undefined);
  const isMoving = useRef(false);
  const formerItems = useRef(items);

  /** Once the list has put its boxes in order. */
  function follow(): void {
    requestAnimationFrame(() => {
      const index = latest.current.items.findIndex((row) => latest.current.keyOf(row) === focusedKey.current);
      isMoving.current = true;
      moveFocusInto(list.current?.getState().elementAtIndex(index));
      isMoving.current = false;
    });
  }

  function findHeir(key: string): Row | undefined {
    const { keyOf } = latest.current;
    const keys = new Set(items.map(keyOf));
    const place = formerItems.current.findIndex((row) => keyOf(row) === key);
    const neighbours = [
      ...formerItems.current.slice(place + 1),
      ...formerItems.current.slice(0, Math.max(place, 0)).reverse(),
    ];
    return [...neighbours.filter((row) => keys.has(keyOf(row))), ...items].find((row) => !row.isSection);
  }

  const keepRow = useEvent(() => {
    const { keyOf } = latest.current;
    const key = focusedKey.current;
    if (key !== undefined && !items.some((row) => keyOf(row) === key)) {
      const heir = findHeir(key);
      focusedKey.current = heir && keyOf(heir);
    }
    formerItems.current = items;
    if (key !== undefined && hasFocus(surface.ref.current)) follow();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows may have taken the boxes
  useEffect(keepRow, [items]);

  return useEvent((key: string) => {
    if (isMoving.current) return;
    // What a closing popup gives the focus back to may have become the box of another row.
    if (focusedKey.current !== undefined && isFocusGivenBack()) follow();
    else focusedKey.current = key;
  });
}
