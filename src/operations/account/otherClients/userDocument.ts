/*
 * Reads single fields from a user that may be missing and records the step reached in the
 * onboarding tour.
 */
import type { User } from '@/core/documents';
import { getUser } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { OnBoardingStep } from '@/core/vocabulary';
import { updateUser } from '@/operations/account/userDocument';

type MaybeUser = User | null | undefined;

export const getUserId = (user: MaybeUser): string | undefined => user?.id;
export const getInboxNode = (user: MaybeUser): string | undefined => user?.inboxNode;

/** Does nothing for a step that the tour doesn't have. */
export const updateOnBoardingStep =
  (step: string): Operation =>
  (dispatch, getState) => {
    const user = getUser(getState());
    if (!user || !Object.hasOwn(OnBoardingStep, step)) return;
    // The spread keeps the other onboarding fields in the object that is passed on; if there are
    // none yet, it holds just the step.
    dispatch(updateUser({ onBoardingInfo: { ...user.onBoardingInfo, onBoardingStep: step } }));
  };
