import { type ReactNode, useEffect, useRef } from 'react';

/**
 * Above everything else on the page, open dialogs included, and out of the way of every touch. The
 * browser's own top layer is the one place that no dialog can cover.
 */
export function TopLayer({ children }: { readonly children: ReactNode }) {
  const ref = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Older browsers lack it and show the layer where it stands.
    ref.current?.showPopover?.();
  }, []);
  return (
    <div ref={ref} popover="manual" style={style}>
      {children}
    </div>
  );
}

const style = {
  position: 'fixed',
  inset: 0,
  width: '100%',
  height: '100%',
  boxSizing: 'border-box',
  margin: 0,
  padding: 0,
  border: 0,
  background: 'none',
  overflow: 'hidden',
  pointerEvents: 'none',
} as const;
