import type { SessionId } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { writeChanges } from '@/operations/frame';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { dismissFromSuggestion } from '@/services/suggestions/actions';

/** Takes a suggestion off the list without following it. */
export const dismiss =
  (taskId: string, planId?: string | null, sessionId?: SessionId | null): Operation =>
  (dispatch, getState) => {
    const state = getState();
    const task = find(taskId, state);
    if (!task) return;
    const changes = dismissFromSuggestion(state, task, findPlan(planId, state), sessionId);
    dispatch(writeChanges(changes, { successType: 'UPDATE_TASK_SUCCESS', errorType: 'UPDATE_TASK_ERROR' }));
  };
