import type { ReactNode } from 'react';
import type { ViewStyle } from 'react-native';

interface Drawn {
  readonly content: ReactNode;
  readonly style?: ViewStyle;
}

/** A phone draws the rows of a list as they come. */
export const useDrawTurn = (_rowKey: string, _isInSight: () => boolean, content: ReactNode): Drawn => ({
  content,
});
