import type {
  AdvancedFilter,
  Budget,
  CalendarEvent,
  Plan,
  Tag,
  Task,
  TaskDetails,
  TimeMap,
  User,
} from '@/core/documents';
import { namesOf } from '@/core/vocabulary';
import { mergeChanges } from '@/queries/mergeChanges';

export { mergeChanges };

export const FirestoreOperation = namesOf('ADD', 'UPDATE', 'DELETE');
export type FirestoreOperation = keyof typeof FirestoreOperation;

/** A stored document, or for a new one at least its id. */
export type Original<Document> = Partial<Document> & { readonly id: string };

/** One planned write of one document. */
export interface UpdateObject<Document extends { readonly id: string } = { readonly id: string }> {
  readonly original: Original<Document>;
  /**
   * "ADD": the new document's fields. "UPDATE": the fields that change, each with its whole new value; of a
   * task's `zentConfig` and `inheritedConfigs` only the keys that change. Null clears a field.
   */
  readonly changes: Partial<Document>;
  readonly method: FirestoreOperation;
  /** The id of the task that a duplicated task copies. */
  readonly oldId: string | null;
}

/** Planned writes by document id, in the order in which they are written. */
export type Changes<Document extends { readonly id: string }> = Readonly<
  Record<string, UpdateObject<Document>>
>;

/** What one command writes, in the order in which the persistence path takes it. */
export interface ChangeSet {
  readonly tasks?: Changes<Task>;
  readonly plans?: Changes<Plan>;
  readonly events?: Changes<CalendarEvent>;
  readonly taskDetails?: Changes<TaskDetails>;
  readonly tags?: Changes<Tag>;
  readonly timeMaps?: Changes<TimeMap>;
  readonly budgets?: Changes<Budget>;
  readonly users?: Changes<User>;
  readonly filters?: Changes<AdvancedFilter>;
}

/** What a service returns beside its changes: why it refused, or what the user should know. */
export interface ServiceTexts {
  readonly error?: string;
  readonly warning?: string;
  readonly info?: string;
  /** How many suggested plans the operation removed. */
  readonly reducedFromSuggestion?: number;
}

export function createUpdateObject<Document extends { readonly id: string }>(
  original: Original<Document>,
  changes: Partial<Document>,
  method: FirestoreOperation,
  oldId?: string | null,
): UpdateObject<Document> {
  return { original, changes, method, oldId: oldId || null };
}

/** Null where nothing is planned for the document. */
export function applyChanges<Document extends { readonly id: string }>(
  changes: Changes<Document>,
  document: Document,
): Document | null {
  const update = changes[document.id];
  return update ? mergeChanges(document, update.changes) : null;
}

/** The document as it will be. No value where it is deleted, or neither stored nor made. */
export const getAfter = <Document extends { readonly id: string }>(
  update: UpdateObject<Document> | undefined,
  before: Document | undefined,
): Document | undefined =>
  update?.method === 'DELETE'
    ? undefined
    : update
      ? mergeChanges({ ...(before ?? (update.original as Document)) }, update.changes)
      : before;

export const applyChangesOnList = <Document extends { readonly id: string }>(
  changes: Changes<Document>,
  documents: readonly Document[],
): Document[] => documents.map((document) => applyChanges(changes, document) ?? document);

/**
 * All together. Where several change a document, the later changes are laid over the earlier ones. `original`
 * stays what it was before the first of them.
 */
export function addChanges<Document extends { readonly id: string }>(
  ...steps: readonly Changes<Document>[]
): Changes<Document> {
  const all: Record<string, UpdateObject<Document>> = {};
  for (const step of steps) addInto(all, step);
  return all;
}

/** The same for a loop, which fills one map instead of copying it for each item. */
export function addInto<Document extends { readonly id: string }>(
  all: Record<string, UpdateObject<Document>>,
  step: Changes<Document>,
): void {
  for (const [id, update] of Object.entries(step)) {
    const planned = all[id];
    const sum = planned ? addUpdate(planned, update) : update;
    if (sum) all[id] = sum;
    else delete all[id];
  }
}

/** Nothing where a document would be made only to be deleted. */
function addUpdate<Document extends { readonly id: string }>(
  planned: UpdateObject<Document>,
  update: UpdateObject<Document>,
): UpdateObject<Document> | undefined {
  if (update.method === 'DELETE') {
    return planned.method === 'ADD' ? undefined : { ...update, original: planned.original };
  }
  // A deleted document can only be made anew.
  if (planned.method === 'DELETE') return update.method === 'ADD' ? update : planned;
  return { ...planned, changes: mergeChanges<Partial<Document>>(planned.changes, update.changes) };
}

type Kind = keyof ChangeSet;

const kinds = Object.values(
  namesOf(
    'tasks',
    'plans',
    'events',
    'taskDetails',
    'tags',
    'timeMaps',
    'budgets',
    'users',
    'filters',
  ) satisfies Record<Kind, Kind>,
);

/** All together, collection by collection. Of the texts beside the changes, the caller keeps what it wants. */
export const addChangeSets = (...steps: readonly ChangeSet[]): ChangeSet => sumOf(steps);

/** The same for more steps than a call can have arguments. */
export function sumOf(steps: readonly ChangeSet[]): ChangeSet {
  const sum: OpenChangeSet = {};
  for (const step of steps) addSetInto(sum, step);
  return sum;
}

/** A change set that is still being filled. */
export type OpenChangeSet = { [Name in Kind]?: Record<string, UpdateObject> };

export function addSetInto(sum: OpenChangeSet, step: ChangeSet): void {
  for (const kind of kinds) {
    const changes: Changes<{ readonly id: string }> | undefined = step[kind];
    if (!changes) continue;
    sum[kind] ??= {};
    addInto(sum[kind], changes);
  }
}
