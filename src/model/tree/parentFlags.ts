import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { UserAction } from '@/core/vocabulary';
import {
  addChanges,
  applyChanges,
  type Changes,
  createUpdateObject,
  type UpdateObject,
} from '@/model/changes/changes';
import { find, getChildren } from '@/queries/tasks';

/**
 * Adds to the changes what becomes of the `isParent` flags of the parents that tasks leave, or return to from the
 * trash. Children in the trash don't count, unless they are there only together with their parent.
 */
export function handleParentInOldPosition(
  state: RootState,
  tasks: readonly Task[],
  changes: Changes<Task> = {},
  action?: UserAction,
): Changes<Task> {
  const leaving = new Set(tasks.map(({ id }) => id));
  const staysParent = (parentId: string) =>
    getChildren(parentId, state).some(({ id, inTrash }) => !inTrash && !leaving.has(id));
  const parents = [...new Set(tasks.map(({ parent }) => parent))].flatMap((id) => find(id, state) ?? []);
  return flagParents(
    changes,
    parents.map((parent) => [parent, action === UserAction.REMOVE_FROM_TRASH || staysParent(parent.id)]),
  );
}

/** The root and the inbox are never flagged. */
export function flagParents(
  changes: Changes<Task>,
  flags: readonly (readonly [parent: Task, isParent: boolean])[],
): Changes<Task> {
  const updates: Record<string, UpdateObject<Task>> = {};
  for (const [parent, isParent] of flags) {
    const { isParent: isFlagged = false } = applyChanges(changes, parent) ?? parent;
    if (isFlagged === isParent || (isParent && (parent.isRoot || parent.isInbox))) continue;
    updates[parent.id] = createUpdateObject<Task>(parent, { isParent }, 'UPDATE');
  }
  return addChanges(changes, updates);
}
