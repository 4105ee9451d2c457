import type { LegendListRef } from '@legendapp/list/react-native';
import type { ListRow } from '@/core/store/state';

export type ListHandle = LegendListRef;

export interface DraggableRow extends ListRow {
  readonly indent?: number;
  /** False keeps the row from being picked up. */
  readonly draggable?: boolean;
}

/** A drag that has ended. Its indices count in the rows as they are at that moment. */
export interface Drop {
  readonly fromIndex: number;
  /** The row above the drop line. */
  readonly toIndex: number;
  /** From 0 to one more than that row's indent. */
  readonly dropIndent: number;
  /** The line lies above the first row. */
  readonly isDropAtFirst: boolean;
}

/** A swipe to the right selects, one to the left zooms. */
export type SwipeAction = 'select' | 'zoom';
