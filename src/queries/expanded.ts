/*
 * Opens or closes tasks in a copy of the expanded map, in which an open task has its id as both
 * key and value.
 */
import type { Task } from '@/core/documents';
import type { ExpandedMap } from '@/core/store/state';
import { ExpandCollapseAction } from '@/core/vocabulary';

/** A new map in which the tasks are open or closed. */
export function getUpdatedExpanded(
  tasks: readonly (Pick<Task, 'id'> | null | undefined)[],
  expanded: ExpandedMap = {},
  action?: ExpandCollapseAction,
): ExpandedMap {
  // The map passed in stays untouched; without an action the copy equals it.
  const result: Record<string, string> = { ...expanded };
  for (const task of tasks) {
    if (!task) continue;
    if (action === ExpandCollapseAction.ADD) result[task.id] = task.id;
    if (action === ExpandCollapseAction.REMOVE) delete result[task.id];
  }
  return result;
}
