import type { Task } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { isDeepEqual } from '@/core/utils';
import { ServiceMessages } from '@/model/changes/messages';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import * as rules from '@/model/tasks/updateTask';
import { type MaybeId, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { handleTaskChangesForBoardItem } from '@/operations/priorities/cards';
import { updateSuggestionCountInReduxAndUser } from '@/operations/suggestions/counts';
import { find } from '@/queries/tasks';
import { checkForCycles } from './cycles';

/** Whether the document has these values already. */
export const holdsAll = (document: object, fields: object): boolean =>
  Object.entries(fields).every(([name, value]) => isDeepEqual(Reflect.get(document, name), value));

/**
 * Changes a task's fields and settings, and passes down what its subtasks take over. Of `zentConfig` the changes
 * need name only the settings that change. What was typed counts more than they do.
 */
export const updateTaskWithSubTree =
  (
    taskId: MaybeId,
    changes: Partial<Task> | null | undefined,
    parse?: InLineParsingObject | null,
    warnsOfDependents?: boolean,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const outcome = reportAs('UPDATE_TASK', [taskId]);
    const task = find(taskId, state);
    // Whoever has typed a name must hear that it is not saved.
    if (!task && (parse?.name || parse?.inTrash === false || changes?.name))
      return dispatch(writeChanges({ error: ServiceMessages.errorItemIsGone }, outcome));
    if (!task) return false;
    if (!parse && holdsAll(task, changes ?? {})) return true;

    const result = rules.updateTask(state, getFirestore(), task, { changes, parse, warnsOfDependents });
    const isNowSequential = changes?.zentConfig?.sequential && !task.zentConfig?.sequential;
    const followUp = isNowSequential ? checkForCycles('updateTaskWithSubTree', task.id) : undefined;
    if (!dispatch(writeChanges(result, { ...outcome, followUp }))) return false;
    dispatch(handleTaskChangesForBoardItem(result.tasks));
    const { reducedFromSuggestion } = result;
    if (reducedFromSuggestion) dispatch(updateSuggestionCountInReduxAndUser(null, reducedFromSuggestion));
    return true;
  };
