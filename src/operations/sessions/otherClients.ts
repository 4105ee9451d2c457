import type { SessionId } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { type MaybeId, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { updateCompletedAndRemaining as getWorkChanges } from '@/services/partialCompletion/partialWork';

/** In minutes. With nothing remaining, the task or the session is completed. */
export const updateCompletedAndRemaining =
  (
    taskId: string,
    planId: MaybeId,
    sessionId: SessionId | null | undefined,
    remaining: number | null | undefined,
    completedToday?: number | null,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const work = { planId, sessionId, remaining, completedToday };
    const result = getWorkChanges(getState(), getFirestore(), taskId, work);
    return dispatch(writeChanges(result, reportAs('UPDATE_TASK', [taskId])));
  };
