import type { Task } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { collections } from '@/core/shared/collections';
import type { RootState } from '@/core/store/state';
import {
  addChangeSets,
  type ChangeSet,
  createUpdateObject,
  type UpdateObject,
} from '@/model/changes/changes';
import { deleteTasksWithNotes, loadNotesToDelete } from '@/model/tasks/trash';
import { type ChangedTask, passDown, passTo } from '@/model/tree/cascade';
import type { Condition, Documents } from '@/platform/documents/types';
import { withChanges } from '@/queries/index/workingState';
import { find } from '@/queries/tasks';
import { readRelated } from '@/queries/unloaded';

/*
 * What was completed long ago is not in the store, and so not in the change set of a command that moves, renames,
 * restores or deletes a task above it. It follows in writes of its own, one for each level.
 */

type TaskUpdate = UpdateObject<Task>;

const isCompleted: Condition = ['completed', '==', true];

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

/** What the changes mean for the level below them, as far as the state from which they were made didn't hold it. */
async function getChangesBelow(
  state: RootState,
  documents: Documents,
  changed: ChangeSet,
): Promise<ChangeSet> {
  const parents = listParents(changed);
  const parentIds = parents.map(({ original }) => original.id);
  const found = await readRelated(state, documents, collections.TASKS, 'parent', parentIds, isCompleted);
  const subtasks = found.filter(({ id }) => !find(id, state));
  const deleted: Task[] = [];
  const tasks: Record<string, TaskUpdate> = {};
  const followers: ChangedTask[] = [];
  for (const { original, changes, method } of subtasks.length > 0 ? parents : []) {
    const own = subtasks.filter(({ id, parent }) => parent === original.id && !changed.tasks?.[id]);
    if (method === 'DELETE') {
      deleted.push(...own);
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
  if (deleted.length === 0) return { tasks };
  const loaded = deleted.map((task) => [task.id, createUpdateObject(task, {}, 'ADD')] as const);
  const working = withChanges(state, { tasks: Object.fromEntries(loaded) });
  const notes = await loadNotesToDelete(working, documents, deleted);
  return addChangeSets({ tasks }, deleteTasksWithNotes(working, deleted, notes));
}

/** By database, the end of the latest. Each works on what the ones before it have written. */
const following = new WeakMap<Documents, Promise<void>>();

/** Resolves once all has been handed to the database. `state` is the one from which the changes were made. */
export function letOlderWorkFollow(
  state: RootState,
  documents: Documents,
  changed: ChangeSet,
  write: (changes: ChangeSet) => void,
): Promise<void> {
  const follow = async () => {
    let latest = changed;
    while (listParents(latest).length > 0) {
      latest = await getChangesBelow(state, documents, latest);
      if (Object.keys(latest.tasks ?? {}).length > 0) write(latest);
    }
  };
  if (listParents(changed).length === 0) return Promise.resolve();
  const latest = (following.get(documents) ?? Promise.resolve()).then(follow);
  following.set(
    documents,
    latest.catch(() => {}),
  );
  return latest;
}
