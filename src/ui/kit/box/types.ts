import type { ReactNode } from 'react';

/** What phones and browsers write alike. */
export interface BoxStyle {
  readonly flexDirection?: 'row';
  readonly alignItems?: 'center' | 'flex-start';
  readonly justifyContent?: 'center';
  readonly width?: number;
  readonly height?: number;
  readonly minHeight?: number;
  readonly maxHeight?: number;
  readonly marginLeft?: number;
  readonly marginRight?: number;
  readonly marginTop?: number;
  readonly marginBottom?: number;
  readonly borderRadius?: number;
  readonly backgroundColor?: string;
  readonly opacity?: number;
  readonly pointerEvents?: 'none';
}

export interface BoxProps {
  /** Keep its identity where you can: the same object costs nothing when the box is drawn again. */
  readonly style: BoxStyle;
  readonly role?: 'img';
  readonly 'aria-label'?: string;
  readonly children?: ReactNode;
}
