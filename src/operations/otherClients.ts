import type { Task } from '@/core/documents';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { SelectedTask } from '@/core/store/state';

/** Keeps one task for each reason. */
export const selectTask = (taskSelectReason: string, task: Task) => ({
  type: ActionType.SELECT_TASK,
  payload: { taskSelectReason, task } satisfies SelectedTask,
});

export const clearSelectedTask = (taskSelectReason: string) => ({
  type: ActionType.CLEAR_SELECTED_TASK,
  payload: { taskSelectReason },
});

/** Drops the tasks of all reasons that contain the text. */
export const clearSelectedTaskIncluding =
  (text: string): Operation =>
  (dispatch, getState) => {
    const { selectedTasks = [] } = getState().taskReducer;
    const payload = selectedTasks.filter(({ taskSelectReason }) => !taskSelectReason.includes(text));
    dispatch({ type: ActionType.CLEAR_SELECTED_TASK_INCLUDING, payload });
  };
