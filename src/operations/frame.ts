import type { Offered } from '@/core/store/actions';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { TaskState, TaskTreeState } from '@/core/store/state';
import { handleResponse, type Outcome } from '@/data/persistence/outcome';
import { startWrite } from '@/data/persistence/persist';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';

/**
 * The last step of every command that writes: starts the write of what a service returned and has its outcome
 * told to the user. It waits for neither, as both can take hours while the device is offline.
 * Answers whether the command's own checks passed, those of the persistence path included.
 */
export const writeChanges =
  (result: ChangeSet & ServiceTexts, outcome: Outcome): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const { error, warning, info } = result;
    const told = { error, warning, info, ...outcome };
    const { hasPassed, whenEnded } = startWrite(getState, getFirestore(), result, outcome.about);
    dispatch(handleResponse(whenEnded, told));
    return hasPassed && !told.error;
  };

/** The dependency cycles that the server found. */
export const setCycles = (cycles: TaskState['cycles']) => ({
  type: ActionType.SET_CYCLES,
  payload: { cycles },
});

export const updateTrees = (payload: Offered<TaskTreeState, 'trees' | 'expanded'>) => ({
  type: ActionType.UPDATE_TREES,
  payload,
});
