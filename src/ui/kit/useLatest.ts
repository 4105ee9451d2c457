import { useLayoutEffect, useRef } from 'react';

/** The value as last drawn, for a callback that must keep its identity and is handed to others. */
export function useLatest<Value>(value: Value): { readonly current: Value } {
  const ref = useRef(value);
  useLayoutEffect(() => {
    ref.current = value;
  });
  return ref;
}
