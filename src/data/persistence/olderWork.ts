import type { Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import type { RootState } from '@/core/store/state';
import {
  addChangeSets,
  type ChangeSet,
  createUpdateObject,
  type UpdateObject,
} from '@/model/changes/changes';
import { deleteTasks } from '@/model/tasks/trash';
import { type ChangedTask, passDown, passTo } from '@/model/tree/cascade';
import type { Documents } from '@/platform/documents/types';
import { findOlderSubtasks, readOlderSubtasks, withTasks } from '@/queries/unloaded';

/*
 * What was completed long ago is not in the store, and so not in the change set of a command that moves, renames,
 * trashes, restores or deletes a task above it. It follows in writes of its own, one for each level. Where the device
 * has all documents, they go together with the command's, so that the app can't end in between.
 */

type TaskUpdate = UpdateObject<Task>;

/** What of a task can mean something for its subtasks. */
const passedFields: readonly (keyof Task)[] = [
  'name',
  'parent',
  'ancestors',
  'order',
  'parentTreeOrder',
  'color',
  'inTrash',
  'zentConfig',
  'inheritedConfigs',
];

/** The changed tasks whose older subtasks have to be looked for, if there are any. */
const listParents = ({ tasks = noEntries }: ChangeSet): readonly TaskUpdate[] =>
  Object.values(tasks).filter(({ method, original, changes }) => {
    if (method !== 'UPDATE') return method === 'DELETE';
    const isConcerned = changes.isParent === false || passedFields.some((name) => name in changes);
    return original.isParent && isConcerned;
  });

interface Below {
  readonly tasks: Record<string, TaskUpdate>;
  /** Those of which the parent was deleted. */
  readonly orphans: readonly Task[];
}

/** What the changes mean for the level below them, as far as the state from which they were made didn't hold it. */
function getChangesBelow(
  state: RootState,
  changed: ChangeSet,
  parents: readonly TaskUpdate[],
  subtasks: readonly Task[],
): Below {
  const tasks: Record<string, TaskUpdate> = {};
  const orphans: Task[] = [];
  const followers: ChangedTask[] = [];
  const byParent = new Map<string | null | undefined, Task[]>();
  for (const task of subtasks) {
    if (changed.tasks?.[task.id]) continue;
    const others = byParent.get(task.parent);
    if (others) others.push(task);
    else byParent.set(task.parent, [task]);
  }
  for (const { original, changes, method } of parents) {
    const own = byParent.get(original.id) ?? noItems;
    if (method === 'DELETE') {
      orphans.push(...own);
      continue;
    }
    for (const follower of passTo(own, { task: original, changes })) {
      tasks[follower.task.id] = createUpdateObject(follower.task, follower.changes, 'UPDATE');
      followers.push(follower);
    }
    if (changes.isParent === false && own.some(({ inTrash }) => !inTrash)) {
      tasks[original.id] = createUpdateObject<Task>(original, { isParent: true }, 'UPDATE');
    }
  }
  // What lies in the trash is loaded, and the command could not reach it below a task that isn't.
  passDown(state, followers, tasks);
  return { tasks, orphans };
}

/** By database, the end of the latest. Each works on what the ones before it have written. */
const following = new WeakMap<Documents, Promise<void>>();

/**
 * Resolves once all has been handed to the database: within the call, where that can tell at once what there is.
 * `state` is the one from which the changes were made.
 */
export function letOlderWorkFollow(
  state: RootState,
  documents: Documents,
  changed: ChangeSet,
  write: (changes: ChangeSet) => void,
): Promise<void> {
  const follow = async () => {
    let latest = changed;
    for (let parents = listParents(latest); parents.length > 0; parents = listParents(latest)) {
      const ids = parents.map(({ original }) => original.id);
      const subtasks =
        findOlderSubtasks(state, documents, ids) ?? (await readOlderSubtasks(state, documents, ids));
      const { tasks, orphans } = getChangesBelow(state, latest, parents, subtasks);
      latest = { tasks };
      if (orphans.length > 0) {
        const working = withTasks(state, orphans);
        latest = addChangeSets(latest, await deleteTasks(working, documents, orphans));
      }
      if (Object.keys(latest.tasks ?? {}).length > 0) write(latest);
    }
  };
  if (listParents(changed).length === 0) return Promise.resolve();
  if (documents.findAtOnce) return follow();
  const latest = (following.get(documents) ?? Promise.resolve()).then(follow);
  following.set(
    documents,
    latest.catch(() => {}),
  );
  return latest;
}
