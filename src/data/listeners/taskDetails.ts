import { collections } from '@/core/shared/collections';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { listen } from './listen';

let followedTaskId: string | undefined;

/** Whether the listener behind the store's "taskDetails" runs, and for this task. */
export const isFollowingTaskDetails = (taskId: string): boolean =>
  followedTaskId === taskId && Boolean(ShareCodeValues.unsubscribe.taskDetails);

/** Follows the note of one task under the store key, in place of the one that was followed there before. */
export const loadTaskDetails =
  (taskId: string, storeAs: 'taskDetails' | 'headerDetails'): Operation =>
  (dispatch) => {
    if (storeAs === 'taskDetails') followedTaskId = taskId;
    dispatch({ type: ActionType.UPDATE_REQUESTING, payload: storeAs });
    const listener = { collection: collections.TASK_DETAILS, hearsConfirmation: true };
    dispatch(listen(storeAs, listener, [[['taskId', '==', taskId]]]));
  };
