import { collections } from '@/core/shared/collections';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { listen } from './listen';

/** Follows the note of one task under the store key, in place of the one that was followed there before. */
export const loadTaskDetails =
  (taskId: string, storeAs: 'taskDetails' | 'headerDetails'): Operation =>
  (dispatch) => {
    dispatch({ type: ActionType.UPDATE_REQUESTING, payload: storeAs });
    dispatch(listen(storeAs, { collection: collections.TASK_DETAILS }, [['taskId', '==', taskId]]));
  };
