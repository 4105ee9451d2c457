import { useState } from 'react';
import { useSelector } from 'react-redux';
import type { RootState } from '@/core/store/state';
import { find } from '@/queries/tasks';

/** An editor's task as it is stored and as it is shown: one that is deleted meanwhile stays on screen as it was. */
export function useShownTask(taskId: string | null) {
  const stored = useSelector((state: RootState) => find(taskId, state));
  const [shown, setShown] = useState(stored);
  if (stored && stored !== shown) setShown(stored);
  return { stored, shown };
}
