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

/** The two records of a task of which `changes` may hold only a part. */
type Settings = Pick<Task, 'zentConfig' | 'inheritedConfigs'>;

/** The document as it is after the write. */
export function mergeChanges<Document extends object>(
  document: Document & Settings,
  changes: Partial<Document> & Settings,
): Document {
  return {
    ...document,
    ...changes,
    ...(changes.zentConfig && { zentConfig: { ...document.zentConfig, ...changes.zentConfig } }),
    ...(changes.inheritedConfigs && {
      inheritedConfigs: { ...document.inheritedConfigs, ...changes.inheritedConfigs },
    }),
  };
}

/** Null where nothing is planned for the document. */
export function applyChanges<Document extends { readonly id: string }>(
  changes: Changes<Document>,
  document: Document,
): Document | null {
  const update = changes[document.id];
  return update ? mergeChanges(document, update.changes) : null;
}

export const applyChangesOnList = <Document extends { readonly id: string }>(
  changes: Changes<Document>,
  documents: readonly Document[],
): Document[] => documents.map((document) => applyChanges(changes, document) ?? document);

/** Both together. Where both change a task, the later changes are laid over the earlier ones. */
export function addChanges(earlier: Changes<Task>, later: Changes<Task>): Changes<Task> {
  const all: Record<string, UpdateObject<Task>> = { ...earlier };
  for (const [id, update] of Object.entries(later)) {
    const planned = all[id];
    if (!planned || update.method === 'DELETE') all[id] = update;
    else if (planned.method !== 'DELETE') {
      all[id] = { ...planned, changes: mergeChanges<Partial<Task>>(planned.changes, update.changes) };
    }
  }
  return all;
}
