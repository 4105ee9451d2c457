import type { Operation } from '@/core/store/operation';
import { setTrash } from '@/operations/tasks';
import { announce } from '@/ui/kit/dialogs';

/** For the controls whose only answer is that rows come or go. */
export const setTrashAloud =
  (taskIds: readonly string[], isTrashing: boolean): Operation<boolean> =>
  (dispatch) => {
    const hasPassed = dispatch(setTrash(taskIds, isTrashing));
    if (hasPassed) announce(isTrashing ? 'Deleted.' : 'Restored.');
    return hasPassed;
  };
