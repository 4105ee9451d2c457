import { useCallback, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

export interface ListHeaderHandle {
  collapseHeader(): void;
  expandHeader(): void;
}

/** Ties a list's scrolling to its header: scrolling down closes it, and nothing here opens it. */
export function useCollapseHeaderOnScroll() {
  const headerRef = useRef<ListHeaderHandle>(null);
  const lastOffset = useRef<number>(undefined);
  const onScroll = useCallback(({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { y } = nativeEvent.contentOffset;
    if (lastOffset.current !== undefined && y - lastOffset.current > 5) headerRef.current?.collapseHeader();
    lastOffset.current = y;
  }, []);
  return { onScroll, headerRef };
}
