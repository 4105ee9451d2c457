import { useEffect, useRef } from 'react';
import type { View } from 'react-native';

/** For a view that stays mounted behind others: while it is inert, a browser's Tab key passes it by. */
export function useInert(isInert: boolean) {
  const ref = useRef<View>(null);
  useEffect(() => {
    const element = ref.current;
    if (typeof HTMLElement !== 'undefined' && element instanceof HTMLElement) element.inert = isInert;
  }, [isInert]);
  return ref;
}
