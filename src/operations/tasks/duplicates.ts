import type { Operation } from '@/core/store/operation';
import { toggleShowFullPageSpinner } from '@/core/uiState/actions';
import { duplicateTasksWithNotes, loadNotesToCopy } from '@/model/tasks/duplicates';
import { afterLoading, findTasks, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';

/** With a name, every copy is named after that and not after its task. */
export const duplicateTasks =
  (taskIds: readonly string[], name?: string | null): Operation<Promise<boolean>> =>
  async (dispatch) => {
    dispatch(toggleShowFullPageSpinner(true, false));
    try {
      return await dispatch(duplicate(taskIds, name));
    } finally {
      dispatch(toggleShowFullPageSpinner(false, false));
    }
  };

const duplicate = (taskIds: readonly string[], name: string | null | undefined) =>
  afterLoading(
    'DUPLICATE_ACTION_ERROR',
    (state, documents) => loadNotesToCopy(state, documents, findTasks(taskIds, state)),
    (notes) =>
      (dispatch, getState, { getFirestore }) => {
        const tasks = findTasks(taskIds, getState()).map((task) => (name ? { ...task, name } : task));
        const changes = duplicateTasksWithNotes(getState(), getFirestore(), tasks, notes);
        return dispatch(writeChanges(changes, reportAs('DUPLICATE_ACTION'))) && changes.tasks !== undefined;
      },
  );
