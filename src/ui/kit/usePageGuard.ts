import { useEffect } from 'react';
import { guardPage } from './pageGuard';
import { useEvent } from './useEvent';

/** For as long as the component is there. What `TypedText` knows of is guarded by it. */
export function usePageGuard(wouldLose: () => boolean): void {
  const isNeeded = useEvent(wouldLose);
  useEffect(() => guardPage(isNeeded), []);
}
