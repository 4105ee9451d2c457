import { Logger } from '@/core/logging/logger';
import type { Operation } from '@/core/store/operation';
import { isArray } from '@/core/utils';
import { addChangeSets } from '@/model/changes/changes';
import { duplicateTasksWithNotes, loadNotesToCopy, type NotesToCopy } from '@/model/tasks/duplicates';
import { afterLoading, findTasks } from '@/operations/commands';
import { withChanges } from '@/queries/index/workingState';
import { getInsertionChanges, insertTasksInTree, type MaybeTask, writeInsertion } from './insertion';

/** Without a sibling above or below, the tasks go to the end. */
type Target = [parent: MaybeTask, beforeItem?: MaybeTask, afterItem?: MaybeTask];

function isList(taskIds: readonly string[], command: 'move' | 'paste', target: Target): boolean {
  if (isArray(taskIds)) return true;
  const [parent, beforeItem, afterItem] = target.map((task) => task?.id);
  const name = `data_integrity_error:_taskIds_is_not_an_array_in_${command}_task`;
  Logger.logError('moveTasks', parent ?? null, name, { parent, beforeItem, afterItem, taskIds });
  return false;
}

/** Subtasks go along. */
export const moveTasks =
  (taskIds: readonly string[], ...target: Target): Operation<boolean> =>
  (dispatch, getState) => {
    if (!isList(taskIds, 'move', target)) return false;
    const [parent, beforeItem, afterItem] = target;
    return dispatch(
      insertTasksInTree({ tasks: findTasks(taskIds, getState()), parent, beforeItem, afterItem }),
    );
  };

/** The copies keep the names. */
export const pasteCopiedTasks =
  (taskIds: readonly string[], ...target: Target): Operation<Promise<boolean>> =>
  async (dispatch) =>
    isList(taskIds, 'paste', target) &&
    dispatch(
      afterLoading(
        'INSERT_TASK_ERROR',
        (state, documents) => loadNotesToCopy(state, documents, findTasks(taskIds, state)),
        (notes) => pasteWithNotes(taskIds, notes, target),
      ),
    );

const pasteWithNotes =
  (
    taskIds: readonly string[],
    notes: NotesToCopy,
    [parent, beforeItem, afterItem]: Target,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const copies = duplicateTasksWithNotes(state, getFirestore(), findTasks(taskIds, state), notes, true);
    if (copies.error) return dispatch(writeInsertion(copies, []));
    const working = withChanges(state, copies);
    const topIds = Object.values(copies.tasks ?? {}).flatMap(({ oldId, original }) =>
      oldId ? original.id : [],
    );
    const tasks = findTasks(topIds, working);
    if (tasks.length === 0) return false;
    const placed = getInsertionChanges(working, getFirestore(), { tasks, parent, beforeItem, afterItem });
    // Copies that get no place would stand beside what they copy.
    return dispatch(writeInsertion(placed.tasks ? addChangeSets(copies, placed) : placed, tasks));
  };
