import type { Task } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isArray } from '@/core/utils';
import type { ChangeSet, Changes, ServiceTexts } from '@/model/changes/changes';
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
    return isTrashing
      ? dispatch(writeTrashing(changes, taskIds))
      : dispatch(writeChanges(changes, reportAs('TRASH_ACTION', taskIds)));
  };

/** Writes what goes to the trash. Its cards and its suggestions go as well. */
export const writeTrashing =
  (result: ChangeSet & ServiceTexts, taskIds: readonly string[]): Operation<boolean> =>
  (dispatch) => {
    if (!dispatch(writeChanges(result, reportAs('TRASH_ACTION', taskIds)))) return false;
    const trashed = selectTasks(result.tasks, isTrashed);
    dispatch(handleTaskChangesForBoardItem(trashed, true));
    const sessions = selectTasks(result.tasks, ({ recurrenceInfo }) => Boolean(recurrenceInfo));
    dispatch(handleTaskChangesAndManageSuggestionCount({ ...sessions, ...trashed }));
    return true;
  };

/** A parent that loses its last child changes too, but keeps its card and its suggestions. */
const isTrashed = ({ inTrash, inheritedConfigs }: Partial<Task>): boolean =>
  Boolean(inTrash || inheritedConfigs?.inTrash);

const selectTasks = (
  tasks: Changes<Task> = {},
  isSelected: (changes: Partial<Task>) => boolean,
): Changes<Task> =>
  Object.fromEntries(Object.entries(tasks).filter(([, { changes }]) => isSelected(changes)));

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
    (notes) =>
      (dispatch, getState, { getFirestore }) => {
        const selected = select(getState());
        if (selected.length === 0) return false;
        const changes = deleteAfterLoading(getState(), getFirestore(), selected, notes);
        return dispatch(writeChanges(changes, reportAs('TRASH_ACTION')));
      },
  );
