import type { Task } from '@/core/documents';
import { getInboxNodeId, getSelectedData, getSelectedTaskIds } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { isObjectEmpty } from '@/core/utils';
import { addChangeSets, createUpdateObject } from '@/model/changes/changes';
import { getNewItem } from '@/model/changes/documents';
import { batchUpdateTasks } from '@/model/tasks/bulkUpdates';
import { deleteTasksWithNotes } from '@/model/tasks/trash';
import { getPlaceOfSubtasks } from '@/model/tree/cascade';
import {
  getDetailSnippetDataInMultiSelect as getCommonSettings,
  type MultiSelectDetail,
} from '@/model/views/multiSelect';
import { getTaskPropsForDetailSnippet } from '@/model/views/taskDetail';
import { type MaybeId, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { handleTaskChangesForBoardItem } from '@/operations/priorities/cards';
import { showTaskDetail } from '@/operations/tasks/details';
import { getInsertionChanges, writeInsertion } from '@/operations/tasks/insertion';
import { getLargeValueOfPriorityInSpecialLevel } from '@/queries/priorities/tasks';
import { find } from '@/queries/tasks';

/*
 * Several tasks are edited through one that stands for them all. It lies in the trash below the inbox and starts
 * with what they have in common. The commands for a single task change it, and applying copies its settings.
 */

/** Makes the task that stands for the selection and opens its detail. Answers its id. */
export const getDetailSnippetDataInMultiSelect =
  (): Operation<string> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const documents = getFirestore();
    const parent = find(getInboxNodeId(state), state);
    const common = getCommonSettings(getSelectedData(state), state);
    const fields = { name: '', inTrash: true, ...(common && getSharedFields(state, common)) };
    const task: Task = {
      ...getNewItem(fields, state.firebase.auth.uid, documents.now()),
      id: documents.newId(),
      ...(parent && { parent: parent.id, ancestors: getPlaceOfSubtasks(parent).ancestors }),
    };
    ShareCodeValues.taskIdOfFakeTaskInMultiSelect = task.id;

    const placed = getInsertionChanges(state, documents, { tasks: [task], parent, isNew: true });
    // Placing it clears what the inbox doesn't pass down, but here that shows what the selected tasks take over.
    const { inheritedConfigs } = task;
    const shown = { tasks: { [task.id]: createUpdateObject<Task>(task, { inheritedConfigs }, 'UPDATE') } };
    dispatch(
      writeInsertion(placed.tasks && inheritedConfigs ? addChangeSets(placed, shown) : placed, [task]),
    );
    dispatch(showTaskDetail(getTaskPropsForDetailSnippet(task.id, state, task, null, true)));
    return task.id;
  };

function getSharedFields(state: RootState, common: MultiSelectDetail): Partial<Task> {
  const { timeMapIds, budgetZoneId, timeBlocked, priorityLevel, tagIds, multiSelectDuration: time } = common;
  const priority = getLargeValueOfPriorityInSpecialLevel(state, priorityLevel?.value);
  const getSettings = (inherited: boolean) => ({
    ...(timeMapIds?.inherited === inherited && { timeMapIds: timeMapIds.value }),
    ...(budgetZoneId?.inherited === inherited && { budgetZoneId: budgetZoneId.value }),
    ...(timeBlocked?.inherited === inherited && { timeBlocked: timeBlocked.value }),
    ...(priorityLevel?.inherited === inherited && priority && { priority }),
  });
  const zentConfig = getSettings(false);
  const inheritedConfigs = getSettings(true);
  return {
    ...(!isObjectEmpty(zentConfig) && { zentConfig }),
    ...(!isObjectEmpty(inheritedConfigs) && { inheritedConfigs }),
    ...(tagIds && { tagIds }),
    ...(time?.remainingTime && !time.inherited && { duration: { remainingTime: time.remainingTime } }),
  };
}

/** Each task keeps its plans, with the flags that follow from them, and its place among the priorities. */
function getCopiedFields({ tagIds, zentConfig: own = {}, duration }: Task): Partial<Task> {
  const { plans, hasFixedPlan, recurringTask, schedulingCandidate, priority, ...zentConfig } = own;
  return {
    ...(tagIds && { tagIds }),
    ...(!isObjectEmpty(zentConfig) && { zentConfig }),
    ...(duration && 'remainingTime' in duration && { duration }),
  };
}

/** Gives all selected tasks the settings of the one that stands for them, which then goes, or else the changes. */
export const batchUpdateSelectedItems =
  (sharedTaskId: MaybeId, changes?: Partial<Task> | null): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const taskIds = getSelectedTaskIds(state);
    const shared = find(sharedTaskId, state);
    const fields = shared ? getCopiedFields(shared) : changes;
    if (!fields) return false;
    const updated = batchUpdateTasks(state, getFirestore(), taskIds, fields, !shared);
    // A smart tag can have given it a plan.
    const removed = shared ? deleteTasksWithNotes(state, [shared], {}) : {};
    const result = { ...addChangeSets(removed, updated), error: updated.error };
    if (!dispatch(writeChanges(result, reportAs('UPDATE_TASK', taskIds)))) return false;
    dispatch(handleTaskChangesForBoardItem(result.tasks));
    return true;
  };
