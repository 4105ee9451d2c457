import type { User } from '@/core/documents';
import { getUser } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { OnBoardingStep } from '@/core/vocabulary';
import { createUpdateObject } from '@/model/changes/changes';
import { writeChanges } from '@/operations/frame';

type MaybeUser = User | null | undefined;

export const getUserId = (user: MaybeUser): string | undefined => user?.id;
export const getInboxNode = (user: MaybeUser): string | undefined => user?.inboxNode;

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

/** Does nothing for a step that the tour doesn't have. */
export const updateOnBoardingStep =
  (step: string): Operation =>
  (dispatch, getState) => {
    const user = getUser(getState());
    if (!user || !Object.hasOwn(OnBoardingStep, step)) return;
    dispatch(updateUser({ onBoardingInfo: { ...user.onBoardingInfo, onBoardingStep: step } }));
  };
