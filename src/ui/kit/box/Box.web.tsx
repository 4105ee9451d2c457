import { type CSSProperties, useMemo } from 'react';
import type { BoxProps } from './types';

/** What each view of the app begins with. */
const viewStyle: CSSProperties = {
  boxSizing: 'border-box',
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  minHeight: 0,
  minWidth: 0,
  position: 'relative',
  zIndex: 0,
};

/** A plain element. A view would look for gestures, layout listeners and directions of writing at each drawing. */
export function Box({ style, children, ...names }: BoxProps) {
  const css = useMemo(() => ({ ...viewStyle, ...style }), [style]);
  return (
    <div {...names} style={css}>
      {children}
    </div>
  );
}
