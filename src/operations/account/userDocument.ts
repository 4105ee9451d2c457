import type { User } from '@/core/documents';
import { getUser } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { createUpdateObject } from '@/model/changes/changes';
import { writeChanges } from '@/operations/frame';

/** Each field gets its whole new value. */
export const updateUser =
  (changes: Partial<User>): Operation =>
  (dispatch, getState) => {
    const user = getUser(getState());
    if (!user) return;
    dispatch(
      writeChanges(
        { users: { [user.id]: createUpdateObject(user, changes, 'UPDATE') } },
        { successType: ActionType.UPDATE_USER_SUCCESS, errorType: ActionType.UPDATE_USER_ERROR },
      ),
    );
  };
