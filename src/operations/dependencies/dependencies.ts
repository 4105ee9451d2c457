import type { Dependency } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { addDependency, removeDependency } from '@/model/tasks/dependencies';
import { searchForDependency as search } from '@/model/tasks/dependencySearch';
import { type MaybeId, query, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { checkForCycles } from '@/operations/tasks/cycles';

export const searchForDependency = (text: string | null | undefined, excludedTaskId?: MaybeId) =>
  query((state) => search(state, text, excludedTaskId));

/** The task is to be scheduled before or after another task, or else an event, with `gap` minutes in between. */
export const addDependentTask =
  (
    taskId: MaybeId,
    otherTaskId: MaybeId,
    eventId: MaybeId,
    gap?: number | null,
    type?: Dependency['type'] | null,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const changes = addDependency(getState(), getFirestore(), taskId, { otherTaskId, eventId, gap, type });
    // Asked before, the server would not know of this one yet.
    const followUp = checkForCycles('addDependentTask', taskId, 'Check_Cycle_Error');
    return dispatch(writeChanges(changes, { ...reportAs('UPDATE_TASK', [taskId]), followUp }));
  };

export const removeDependent =
  (taskId: MaybeId, otherTaskId: MaybeId, eventId?: MaybeId): Operation<boolean> =>
  (dispatch, getState) => {
    const changes = removeDependency(getState(), taskId, { otherTaskId, eventId });
    return dispatch(writeChanges(changes, reportAs('UPDATE_TASK', [taskId])));
  };
