import { getDefaultPriorityLevel, getSelectedTaskIds } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { updateSelectedData } from '@/core/uiState/actions';
import { Collector } from '@/model/changes/collector';
import { findTasks, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { changeCards } from '@/operations/priorities/cards';
import { withSpinner } from '@/operations/priorities/spinner';
import { removeTaskCards } from '@/priorities/board/moves';
import * as reset from '@/priorities/reset';
import type { PriorityItem } from '@/queries/priorities/items';
import { sortWithLevelSorting } from '@/queries/taskPredicates';

export const removeDirectPriorityFromSelectedItems =
  (): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const taskIds = getSelectedTaskIds(state);
    const collector = new Collector(state);
    for (const task of findTasks(taskIds, state).sort(sortWithLevelSorting)) {
      collector.add({ tasks: reset.getRemoval(collector.stateFor(task), getFirestore(), task) });
    }
    const tasks = reset.handlePriority(state, collector.changes, getDefaultPriorityLevel(state));
    dispatch(changeCards((board) => removeTaskCards(board, taskIds)));
    dispatch(updateSelectedData([]));
    return dispatch(writeChanges({ tasks }, reportAs('UPDATE_TASK')));
  };

/** All tasks below the item follow its number from now on. */
export const cascadePriority =
  (item: PriorityItem): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const { needToRefreshKanbanBoard, ...changes } = reset.cascadePriority(getState(), getFirestore(), item);
    const outcome = reportAs('UPDATE_TASK');
    if (!needToRefreshKanbanBoard) return dispatch(writeChanges(changes, outcome));
    const successType = ActionType.UPDATE_PRIORITY_MASTER_LIST_SUCCESS;
    return dispatch(withSpinner(writeChanges(changes, { ...outcome, successType })));
  };
