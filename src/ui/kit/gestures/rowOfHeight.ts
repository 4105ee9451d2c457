import type { ReactNode } from 'react';

/** A row of a long list whose height is known before it is drawn. */
export interface RowOfHeight {
  readonly rowKey: string;
  readonly height: number;
  readonly isInSight: () => boolean;
  readonly children: ReactNode;
}
