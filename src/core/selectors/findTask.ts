import type { Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';

/** Looks where tasks can be, the listeners' documents first. No scan of all tasks. */
export function findTask(
  state: Pick<RootState, 'firestore' | 'taskReducer'>,
  id: string | null | undefined,
): Task | undefined {
  if (!id) return undefined;
  const data = state.firestore?.data;
  const { lastCompletedTask } = ShareCodeValues;
  return (
    data?.tasks?.[id] ??
    data?.completedTasks?.[id] ??
    state.taskReducer?.rootAndInboxList?.find((task) => task.id === id) ??
    (lastCompletedTask?.id === id ? lastCompletedTask : undefined)
  );
}
