import type { ReactNode } from 'react';
import type { View, ViewStyle } from 'react-native';

export interface RowOfHeight {
  readonly rowKey: string;
  readonly height: number;
  readonly isInSight: () => boolean;
  readonly children: ReactNode;
}

interface DrawnRow {
  readonly ref?: { current: View | null };
  readonly style?: ViewStyle;
  readonly content: ReactNode;
}

/** What to draw for a row of a long list whose height is known before. A phone draws it at once. */
export const useRowOfHeight = ({ children }: RowOfHeight): DrawnRow => ({ content: children });
