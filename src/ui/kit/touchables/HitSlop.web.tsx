import { memo } from 'react';
import type { Insets } from 'react-native';

/** Browsers know no hit slop: touches on this invisible child count as touches on its parent. */
export const HitSlop = memo(function HitSlop({ value }: { readonly value: number | Insets }) {
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof value === 'number' ? { top: value, right: value, bottom: value, left: value } : value;
  return (
    <div
      style={{ position: 'absolute', top: -top, right: -right, bottom: -bottom, left: -left, zIndex: 0 }}
    />
  );
});
