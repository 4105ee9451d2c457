import type { Task } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isArray } from '@/core/utils';
import type { Changes } from '@/model/changes/changes';
import { addToTrash, deleteAfterLoading, loadNotesToDelete, removeFromTrash } from '@/model/tasks/trash';
import { afterLoading, findTasks, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { handleTaskChangesForBoardItem } from '@/operations/priorities/cards';
import { handleTaskChangesAndManageSuggestionCount } from '@/operations/suggestions/counts';
import { sortWithLevelSorting } from '@/queries/taskPredicates';
import { getTaskList, isVoidTask } from '@/queries/tasks';

/** Moves the tasks to the trash, or back from it. */
export const setTrash =
  (taskIds: readonly string[], isTrashing: boolean): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const tasks = isArray(taskIds) ? findTasks(taskIds, state).sort(sortWithLevelSorting) : [];
    if (tasks.length === 0) return false;
    const changes = isTrashing
      ? addToTrash(state, getFirestore(), tasks, { withEvents: true })
      : removeFromTrash(state, getFirestore(), tasks);
    if (!dispatch(writeChanges(changes, reportAs('TRASH_ACTION', taskIds)))) return false;
    if (isTrashing) {
      const trashed = selectTrashed(changes.tasks);
      dispatch(handleTaskChangesForBoardItem(trashed, true));
      dispatch(handleTaskChangesAndManageSuggestionCount(trashed));
    }
    return true;
  };

/** A parent that loses its last child changes too, but keeps its card and its suggestions. */
const selectTrashed = (tasks: Changes<Task> = {}): Changes<Task> =>
  Object.fromEntries(
    Object.entries(tasks).filter(([, { changes }]) => changes.inTrash || changes.inheritedConfigs?.inTrash),
  );

/** For good, with all that is below them, their plans and their notes. */
export const deleteTasks =
  (taskIds: readonly string[]): Operation<Promise<boolean>> =>
  async (dispatch) =>
    isArray(taskIds) && dispatch(deleteSelected((state) => findTasks(taskIds, state)));

/** Spares what is restored, or is thrown away, while the notes are loaded, and drafts: the trash doesn't list them. */
export const emptyTrash = (): Operation<Promise<boolean>> => (dispatch, getState) => {
  const state = getState();
  const taskIds = getTaskList(state).flatMap((task) =>
    task.inTrash && !isVoidTask(task, state) ? task.id : [],
  );
  return dispatch(deleteSelected((state) => findTasks(taskIds, state).filter(({ inTrash }) => inTrash)));
};

const deleteSelected = (select: (state: RootState) => readonly Task[]) =>
  afterLoading(
    'TRASH_ACTION_ERROR',
    (state, documents) => loadNotesToDelete(state, documents, select(state)),
    (notes) => (dispatch, getState) => {
      const selected = select(getState());
      if (selected.length === 0) return false;
      const changes = deleteAfterLoading(getState(), selected, notes);
      return dispatch(writeChanges(changes, reportAs('TRASH_ACTION')));
    },
  );
