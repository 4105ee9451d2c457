import type { Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { type Changes, mergeChanges } from '@/model/changes/changes';
import { find } from '@/queries/tasks';

/** A completed task can leave the open ones before it turns up among the completed. Until then it is found here. */
export function keepLastCompleted(changes: Changes<Task>, state: RootState): void {
  for (const [id, { method, changes: fields }] of Object.entries(changes)) {
    const isCompleted = method === 'DELETE' ? false : fields.zentConfig?.completed;
    if (isCompleted === undefined) continue;
    const task = find(id, state);
    if (isCompleted) ShareCodeValues.lastCompletedTask = task ? mergeChanges(task, fields) : null;
    else if (ShareCodeValues.lastCompletedTask?.id === id) ShareCodeValues.lastCompletedTask = null;
  }
}
