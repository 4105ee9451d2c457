import { useEffect, useRef } from 'react';

/** The value of the render before; none in the first. */
export function usePrevious<Value>(value: Value): Value | undefined {
  const previous = useRef<Value>(undefined);
  useEffect(() => {
    previous.current = value;
  });
  return previous.current;
}

/** False in the first render, true in all later ones. */
export const useIsMount = (): boolean => usePrevious(true) ?? false;
