import type { ReactNode } from 'react';

/** A row of a long list whose height is known before it is drawn. */
export interface RowOfHeight {
  readonly rowKey: string;
  readonly height: number;
  readonly isInSight: () => boolean;
  /** Its place in the list at the time of asking. */
  readonly getIndex: () => number;
  readonly children: ReactNode;
}
