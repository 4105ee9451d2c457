import { getSelectedData, getSelectedTaskIds } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { hasChanges, reportRefusal } from '@/operations/commands';
import { writeTrashing } from '@/operations/tasks/trash';
import { deleteSelected } from '@/services/events/deletion';

/** Moves to the trash what the selected rows stand for. Answers whether any of it went. */
export const trashSelectedItems =
  (): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const { error, ...changes } = deleteSelected(state, getFirestore(), getSelectedData(state));
    const hasPassed = hasChanges(changes) && dispatch(writeTrashing(changes, getSelectedTaskIds(state)));
    if (error) dispatch(reportRefusal(error));
    return hasPassed;
  };
