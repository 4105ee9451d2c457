import type { Store } from '@reduxjs/toolkit';
import type { RootState } from '@/core/store/state';
import { find } from '@/queries/tasks';

const LONGEST_WAIT = 5000;

/**
 * A draft has its id a moment before the listener delivers it, and no command finds it until then. For a task
 * that never comes the action still runs in the end, so that its command can say what is wrong.
 */
export function whenTaskHasArrived(store: Store<RootState>, taskId: string, action: () => void): void {
  const hasArrived = () => find(taskId, store.getState()) !== undefined;
  if (hasArrived()) {
    action();
    return;
  }
  const timer = setTimeout(run, LONGEST_WAIT);
  const unsubscribe = store.subscribe(() => hasArrived() && run());
  function run() {
    clearTimeout(timer);
    unsubscribe();
    // Not in the middle of the delivery.
    setTimeout(action, 0);
  }
}
