import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { inTrashTask, isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';

/*
 * Open work can't lie below finished work. It would take the completion over, get no time and soon be in no list.
 */

/** Whether the place would finish work that is open. What is done already can lie there. */
export const wouldFinish = (parent: Task | null | undefined, tasks: readonly Task[]): boolean =>
  isCompleteTask(parent) && tasks.some((task) => !isCompleteTask(task));

/** The task itself, or the nearest one above it that open work can lie below. */
export function getNearestOpen(task: Task | null | undefined, state: RootState): Task | undefined {
  const current = find(task?.id, state) ?? task ?? undefined;
  if (!isCompleteTask(current)) return current;
  // What was completed long ago isn't loaded.
  const above = (current?.ancestors ?? []).flatMap((id) => find(id, state) ?? []);
  return above.findLast((each) => !isCompleteTask(each) && !inTrashTask(each));
}
