import { getInboxNodeId, getRootNodeId } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { type ChangeSet, FirestoreOperation } from '@/model/changes/changes';
import type { DocumentPath } from '@/platform/documents/types';
import { idOf } from './batches';
import { getPath, listChanges } from './changeSets';
import type { WaitingWrite } from './journal';
import { isLoaded } from './unconfirmed';
import type { Write } from './writes';

/**
 * The ids of the documents that a command is about, as against those that it changes by the way. Without the
 * list, a command has failed only where nothing at all is left of it.
 */
export type Subjects = readonly string[] | undefined;

/** How much of what the command is about lies among the documents that can't be written. */
export function getLoss(
  changes: ChangeSet,
  about: Subjects,
  isLeftOut: (path: DocumentPath) => boolean,
): 'none' | 'part' | 'all' {
  const all = listChanges(changes);
  // Whoever deletes what is gone has got what they wanted.
  const isDeletion = ({ update }: (typeof all)[number]) => update.method === FirestoreOperation.DELETE;
  if (!about) {
    const isAboutDeleting =
      all.every(isDeletion) || all.some((each) => each.kind === 'tasks' && isDeletion(each));
    return !isAboutDeleting && all.every(({ path }) => isLeftOut(path)) ? 'all' : 'none';
  }
  const ids = new Set(about);
  const subjects = all.filter(({ id }) => ids.has(id));
  const lost = subjects.filter((each) => !isDeletion(each) && isLeftOut(each.path));
  if (lost.length === 0) return 'none';
  return lost.length === subjects.length ? 'all' : 'part';
}

/**
 * By the id of each task that is added or moved, the stored task that it comes to hang from. The root and the
 * inbox are left out: they never go.
 */
export function getNewParents(
  { tasks = {} }: ChangeSet,
  state: RootState,
): ReadonlyMap<string, DocumentPath> {
  const lasting = [getRootNodeId(state), getInboxNodeId(state)];
  const parents = new Map<string, DocumentPath>();
  for (const [id, { method, original, changes }] of Object.entries(tasks)) {
    const isNew = method === FirestoreOperation.ADD;
    if (!isNew && (method === FirestoreOperation.DELETE || changes.parent === original.parent)) continue;
    let parent = isNew ? (changes.parent ?? original.parent) : changes.parent;
    const passed = new Set<string>();
    while (parent && !passed.has(parent)) {
      const update = tasks[parent];
      if (update?.method !== FirestoreOperation.ADD) break;
      passed.add(parent);
      parent = update.changes.parent ?? update.original.parent;
    }
    if (parent && !passed.has(parent) && !lasting.includes(parent)) parents.set(id, getPath('tasks', parent));
  }
  return parents;
}

/** The server refuses the update of a missing parent, and with it the batch that would leave an orphan. */
export const getFootholdsOnParents = (
  parents: ReadonlyMap<string, DocumentPath>,
  updatedAt: number,
): readonly Write[] =>
  [...parents].map(([group, path]) => ({
    type: 'update',
    path,
    fields: { updatedAt },
    group,
    isFoothold: true,
  }));

/** Of those that others have deleted, only the server knows for sure. */
export function isAnyDeletedHere(
  paths: Iterable<DocumentPath>,
  waiting: readonly WaitingWrite[],
  state: RootState,
): boolean {
  const isWaiting = (path: DocumentPath) =>
    waiting.some(({ write }) => write.type === 'delete' && write.path === path);
  const deletedIds = new Set(ShareCodeValues.deletedItemIds);
  return [...paths].some((path) => deletedIds.has(idOf(path)) && (!isLoaded(path, state) || isWaiting(path)));
}
