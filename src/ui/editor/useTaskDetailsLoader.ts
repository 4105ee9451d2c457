import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { noEntries } from '@/core/getters/field';
import { getTaskPropsForDetailSnippet } from '@/core/selectors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import type { DetailSnippetProps } from '@/core/store/viewModels';
import { clearListenerFromRedux } from '@/data/listeners/registry';
import { loadTaskDetails } from '@/data/listeners/taskDetails';
import { closeTaskDetail, openTaskDetail } from '@/operations/tasks';
import { find } from '@/queries/tasks';

/** Follows a task's long note, and hands back the task's view model: an empty one until it is there. */
export function useTaskDetailsLoader(
  shouldLoadData: boolean | null,
  taskId: string | null,
): DetailSnippetProps {
  const dispatch = useDispatch<AppDispatch>();
  const loadedId = shouldLoadData ? taskId : null;
  const hasTask = useSelector((state: RootState) => find(taskId, state) !== undefined);
  const detail = useSelector((state: RootState) => {
    const shown = getTaskPropsForDetailSnippet(state);
    return taskId && shown.id === taskId ? shown : undefined;
  });
  const hasDetail = detail !== undefined;

  useEffect(() => {
    if (loadedId) dispatch(loadTaskDetails(loadedId, 'taskDetails'));
  }, [loadedId, dispatch]);
  useEffect(() => {
    if (loadedId && hasTask) dispatch(openTaskDetail(loadedId));
  }, [loadedId, hasTask, dispatch]);
  // The store has room for one view model, and the outline's header below the popup takes it for its own task.
  useEffect(() => {
    const isTaken: Operation<boolean> = (_dispatch, getState) =>
      getTaskPropsForDetailSnippet(getState()).id !== loadedId;
    if (loadedId && hasTask && !hasDetail && dispatch(isTaken)) dispatch(openTaskDetail(loadedId));
  }, [loadedId, hasTask, hasDetail, dispatch]);
  return detail ?? noEntries;
}

/** Ends what the loader has started. */
export const unloadTaskDetails =
  (taskId: string): Operation =>
  (dispatch) => {
    dispatch(closeTaskDetail(taskId));
    dispatch(clearListenerFromRedux('taskDetails'));
  };
