import type { ReactNode } from 'react';
import type { View, ViewStyle } from 'react-native';
import type { RowOfHeight } from './rowOfHeight';

interface DrawnRow {
  readonly ref?: { current: View | null };
  readonly style?: ViewStyle;
  readonly content: ReactNode;
}

/** What to draw for a row of a long list whose height is known before. A phone draws it at once. */
export const useRowOfHeight = ({ children }: RowOfHeight): DrawnRow => ({ content: children });
