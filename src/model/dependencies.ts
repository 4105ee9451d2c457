import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import type { DependencyRow } from '@/core/store/viewModels';
import { DependencyStatus } from '@/core/vocabulary';
import { findEvent } from '@/queries/events';
import { inTrashTask, isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';

/** What the task depends on, in stored order. */
export function getDependentTasks(state: RootState, task: Task): readonly DependencyRow[] {
  return (task.dependencies ?? []).flatMap(({ entityType, entityId = '', ...row }): DependencyRow | [] => {
    if (entityType === 'TASK') {
      const found = find(entityId, state);
      const isThere = found !== undefined && !inTrashTask(found);
      return { ...row, task: found ?? { id: entityId }, ...getStatus(isThere, isCompleteTask(found)) };
    }
    if (entityType === 'EVENT') {
      const found = findEvent(entityId, state);
      const event = found?.temp ? undefined : found;
      return { ...row, event: event ?? { id: entityId }, ...getStatus(Boolean(event), event?.completed) };
    }
    return [];
  });
}

function getStatus(isThere: boolean, isCompleted = false): Pick<DependencyRow, 'dependencyStatus'> {
  if (!isThere) return { dependencyStatus: DependencyStatus.NOT_FOUND };
  return isCompleted ? { dependencyStatus: DependencyStatus.COMPLETED } : {};
}
