import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import type { AppDispatch, Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import type { DetailSnippetProps } from '@/core/store/viewModels';
import { clearListenerFromRedux } from '@/data/listeners/registry';
import { loadTaskDetails } from '@/data/listeners/taskDetails';
import { closeTaskDetail, openTaskDetail } from '@/operations/tasks';
import { find } from '@/queries/tasks';
import { useTaskDetail } from '@/ui/lists/useTaskDetail';

/** Follows a task's long note, and hands back what holds for the task. */
export function useTaskDetailsLoader(taskId: string | null): DetailSnippetProps {
  const dispatch = useDispatch<AppDispatch>();
  const hasTask = useSelector((state: RootState) => find(taskId, state) !== undefined);

  useEffect(() => {
    if (taskId) dispatch(loadTaskDetails(taskId, 'taskDetails'));
  }, [taskId, dispatch]);
  useEffect(() => {
    if (taskId && hasTask) dispatch(openTaskDetail(taskId));
  }, [taskId, hasTask, dispatch]);
  return useTaskDetail(taskId);
}

/** Ends what the loader has started. */
export const unloadTaskDetails =
  (taskId: string): Operation =>
  (dispatch) => {
    dispatch(closeTaskDetail(taskId));
    dispatch(clearListenerFromRedux('taskDetails'));
  };
