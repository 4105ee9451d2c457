import type { Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { isObject } from '@/core/utils';
import { type ChangeSet, FirestoreOperation, type UpdateObject } from '@/model/changes/changes';
import type { DocumentPath, Documents } from '@/platform/documents/types';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import type { SentBatch } from './batches';
import { type Change, getPath, listChanges, toChangeSet } from './changeSets';
import type { Fields } from './fields';
import { getNewParents } from './gone';
import type { Command, Journal } from './journal';
import { isLoaded } from './unconfirmed';
import type { Write } from './writes';

interface Context {
  readonly getState: () => RootState;
  readonly documents: Documents;
  readonly journal: Journal;
  readonly command: Command;
}

export interface SecondAttempt {
  /** No value where the set and later changes contradict each other, so that the refusal stands. */
  readonly rest: ChangeSet | undefined;
  /** The changes that were left out because their document, or its task, is gone. */
  readonly gone: ReadonlySet<DocumentPath>;
  readonly isParentGone: boolean;
}

/** What later commands wrote to the documents of a refused change set. */
function getLaterBatches(refused: ChangeSet, { journal, command }: Context): readonly SentBatch[] {
  const paths = new Set(listChanges(refused).map(({ path }) => path));
  return journal.getBatchesAfter(command).filter(({ writes }) => writes.some(({ path }) => paths.has(path)));
}

/** The documents that a refused change set needs and the database lacks, once it has answered the later commands. */
export async function findGone(refused: ChangeSet, context: Context): Promise<ReadonlySet<DocumentPath>> {
  await Promise.all(getLaterBatches(refused, context).map(({ whenAnswered }) => whenAnswered));
  return findMissing(refused, context.documents, context.getState());
}

/**
 * What is left to write of a refused change set: nothing of documents that are gone, and nothing that later
 * changes have settled. No value where another command has come meanwhile, and is to be answered first. To be written
 * in the same step, or one comes in between and is undone.
 */
export function getSecondAttempt(
  refused: ChangeSet,
  missing: ReadonlySet<DocumentPath>,
  context: Context,
): SecondAttempt | undefined {
  const laterBatches = getLaterBatches(refused, context);
  if (laterBatches.some(({ answer }) => answer === 'waiting')) return undefined;
  const later = laterBatches.flatMap(({ writes }) => writes);
  const state = context.getState();
  const taskPaths = getTaskPaths(refused);
  const gone = new Set(
    listChanges(refused)
      .map(({ path }) => path)
      .filter((path) => missing.has(path) || missing.has(taskPaths.get(path) ?? '')),
  );
  const rest = layUnder(toChangeSet(listChanges(refused).filter(({ path }) => !gone.has(path))), later);
  return {
    rest: rest && agreeOnPlans(refused, rest, state),
    gone,
    isParentGone: [...getNewParents(refused, state).values()].some((path) => missing.has(path)),
  };
}

/** From the path of each plan and event to that of its task. */
function getTaskPaths({ plans = {}, events = {} }: ChangeSet): ReadonlyMap<DocumentPath, DocumentPath> {
  const paths = new Map<DocumentPath, DocumentPath>();
  for (const [kind, updates] of Object.entries({ plans, events })) {
    for (const [id, { original, changes }] of Object.entries(updates)) {
      const { taskId } = { ...original, ...changes };
      if (taskId) paths.set(`${kind}/${id}`, getPath('tasks', taskId));
    }
  }
  return paths;
}

/** Asking about more documents would take too long. */
const mostQuestions = 250;

/** The database knows best: the store lacks what no screen needs, and may hold what has just gone. */
async function findMissing(
  changes: ChangeSet,
  documents: Documents,
  state: RootState,
): Promise<ReadonlySet<DocumentPath>> {
  const needed = new Set([...getTaskPaths(changes).values(), ...getNewParents(changes, state).values()]);
  for (const { path } of listChanges(changes)) needed.add(path);
  for (const { path, update } of listChanges(changes)) {
    if (update.method === FirestoreOperation.ADD) needed.delete(path);
  }
  const open = [...needed].filter((path) => needed.size <= mostQuestions || !isLoaded(path, state));
  const found = await Promise.all(open.map((path) => exists(path, documents)));
  return new Set(open.filter((_path, place) => !found[place]));
}

async function exists(path: DocumentPath, documents: Documents): Promise<boolean> {
  try {
    return (await documents.readDocument(path)).data !== undefined;
  } catch (error) {
    // What may not be read may not be written either. Offline nobody knows, so the server has to say.
    return !(isObject(error) && 'code' in error && error.code === 'permission-denied');
  }
}

/** The changes as if the later writes had come after them. */
function layUnder(changes: ChangeSet, later: readonly Write[]): ChangeSet | undefined {
  const rest: Change[] = [];
  for (const change of listChanges(changes)) {
    const writes = later.filter(({ path }) => path === change.path);
    // Since then the document was deleted, or written as a whole.
    if (writes.some(({ type }) => type !== 'update')) continue;
    const { update } = change;
    // Somebody went on working with a document that was to be deleted.
    if (writes.length > 0 && update.method === FirestoreOperation.DELETE) return undefined;
    const left = writes.reduce((fields, write) => withoutWritten(fields, write.fields), update.changes);
    rest.push({ ...change, update: { ...update, changes: left } });
  }
  return toChangeSet(rest);
}

function withoutWritten<Record extends object>(record: Record, written: Fields, prefix = ''): Record {
  const rest = { ...record };
  for (const [name, value] of Object.entries(record)) {
    const path = `${prefix}${name}`;
    if (path in written) Reflect.deleteProperty(rest, name);
    else if (isObject(value) && Object.keys(written).some((key) => key.startsWith(`${path}.`))) {
      Reflect.set(rest, name, withoutWritten(value, written, `${path}.`));
    }
  }
  return rest;
}

/**
 * Plans come and go together with their names in the list of their task. The list was made when other changes
 * were visible, and some of those may have failed for good: what they brought is left out, and where they kept
 * a plan that the list no longer names, the two contradict each other.
 */
function agreeOnPlans(refused: ChangeSet, rest: ChangeSet, state: RootState): ChangeSet | undefined {
  const isAdded = (id: string) => rest.plans?.[id]?.method === FirestoreOperation.ADD;
  const isDropped = (id: string) => refused.plans?.[id]?.method === FirestoreOperation.DELETE;
  const tasks: Record<string, UpdateObject<Task>> = {};
  for (const [id, update] of Object.entries(rest.tasks ?? {})) {
    tasks[id] = update;
    const isDeleted = update.method === FirestoreOperation.DELETE;
    const isAboutPlans = isDeleted || refused.tasks?.[id]?.changes.zentConfig?.plans;
    if (!isAboutPlans || update.method === FirestoreOperation.ADD) continue;

    const stored = (find(id, state)?.zentConfig?.plans ?? []).filter((planId) => findPlan(planId, state));
    // A later change may have settled the list already. The plans that come or go need it all the same.
    const added = (refused.tasks?.[id]?.changes.zentConfig?.plans ?? []).filter(isAdded);
    const { plans: asked = [...new Set([...stored, ...added])] } = { ...update.changes.zentConfig };
    const plans = isDeleted ? [] : asked.filter((planId) => findPlan(planId, state) || isAdded(planId));
    if (stored.some((planId) => !plans.includes(planId) && !isDropped(planId))) return undefined;
    const zentConfig = { ...update.changes.zentConfig, plans };
    if (!isDeleted) tasks[id] = { ...update, changes: { ...update.changes, zentConfig } };
  }
  return { ...rest, tasks };
}
