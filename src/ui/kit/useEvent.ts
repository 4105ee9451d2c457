import { useCallback } from 'react';
import { useLatest } from './useLatest';

/**
 * A function that keeps its identity and acts on what was last drawn. In a component wrapped in `memo`, React's
 * own `useEffectEvent` goes on acting on what was drawn first.
 */
export function useEvent<Arguments extends readonly unknown[], Result>(
  act: (...values: Arguments) => Result,
): (...values: Arguments) => Result {
  const latest = useLatest(act);
  return useCallback((...values) => latest.current(...values), [latest]);
}
