import { type RefObject, useRef } from 'react';
import type { View } from 'react-native';
import type { CriteriaType } from '@/data/filters/criterionKinds';
import { listKinds } from '@/data/filters/validity';
import { interactionScheduler } from '@/ui/kit/interactions';
import { rowControls } from './controls';

const rowOrder: readonly CriteriaType[] = [...listKinds, ...rowControls.map(({ type }) => type)];

/** Where the focus goes when rows come and go. */
export function useRowFocus(awaitedRow: RefObject<CriteriaType | null>) {
  const rows = useRef(new Map<CriteriaType, View>());
  // The dialog that is closing hands the focus back first.
  const focus = (type: CriteriaType | undefined) =>
    interactionScheduler.runAfterInteractions(() => type && rows.current.get(type)?.focus());
  return {
    keepRow: (type: CriteriaType) => (row: View | null) => {
      if (!row) {
        rows.current.delete(type);
        return;
      }
      rows.current.set(type, row);
      if (awaitedRow.current !== type) return;
      awaitedRow.current = null;
      focus(type);
    },
    /** The row that takes the place of a deleted one, or else the one before. */
    focusNeighbour(type: CriteriaType) {
      const place = rowOrder.indexOf(type);
      const others = [...rowOrder.slice(place + 1), ...rowOrder.slice(0, place).reverse()];
      focus(others.find((other) => rows.current.has(other)));
    },
  };
}
