import type { CalendarEvent, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { collections } from '@/core/shared/collections';
import type { RootState } from '@/core/store/state';
import { removeEmpty } from '@/core/utils';
import { type ChangeSet, type Changes, FirestoreOperation, type UpdateObject } from '@/model/changes/changes';
import type { DocumentPath, Documents } from '@/platform/documents/types';
import { describeChange, getPath, type Kind } from './changeSets';
import { getTaskIdOfPlan } from './check';
import { getEventFields } from './eventFields';
import type { Fields } from './fields';
import { getPlanFields } from './planFields';
import { getPlanHistory } from './planHistory';
import { getTaskFields, manageScheduleCandidateAndCompleteFlags, type TaskWrite } from './taskFields';

/** One operation of a batch. */
export interface Write {
  readonly type: 'set' | 'update' | 'delete';
  readonly path: DocumentPath;
  readonly fields: Fields;
  /** Writes of one group go into one batch, as their documents name each other. */
  readonly group: string;
  /** Only makes sure that the document is there. One for a batch is enough. */
  readonly isFoothold?: boolean;
}

/** Whether the write is about which plans a task has. */
export const settlesPlans = ({ type, path, group, fields }: Write): boolean =>
  path === getPath('tasks', group) ? type === 'delete' || 'zentConfig.plans' in fields : false;

type Planned = Pick<UpdateObject, 'method' | 'original'> & { readonly changes: object };

/** A long note has a document of its own; a bundle's events are gathered for each screen anew. */
const neverStored: Readonly<Partial<Record<Kind, string>>> = { tasks: 'longNote', events: 'subEvents' };

const without = (fields: Fields, unstored: string | undefined): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => name !== 'id' && name !== unstored));

/** A checked change set as the database takes it, and the set itself with what has to change besides. */
export function planWrites(
  asked: ChangeSet,
  state: RootState,
  documents: Documents,
): { readonly changes: ChangeSet; readonly writes: readonly Write[] } {
  const now = documents.now().toMillis();
  const taskWrites = getTaskWrites(asked.tasks ?? {}, state);
  const changes: ChangeSet = { ...asked, events: layOver(asked.events, taskWrites) };
  const history = getPlanHistory(changes, state, now);

  function write<Update extends Planned>(
    kind: Kind,
    ofKind: Readonly<Record<string, Update>> | undefined,
    getFields: (update: Update) => object = (update) => update.changes,
    getGroup?: (update: Update, id: string) => string | undefined,
  ): readonly Write[] {
    const unstored = neverStored[kind];
    return Object.entries(ofKind ?? {}).map(([id, update]) => {
      const path = getPath(kind, id);
      const group = getGroup?.(update, id) || path;
      if (update.method === FirestoreOperation.DELETE) return { type: 'delete', path, fields: {}, group };
      const isNew = update.method === FirestoreOperation.ADD;
      const fields: Fields = Object.assign({}, isNew && update.original, getFields(update), {
        updatedAt: now,
      });
      const stored = 'id' in fields || (unstored && unstored in fields) ? without(fields, unstored) : fields;
      return isNew
        ? { type: 'set', path, fields: removeEmpty(stored), group }
        : { type: 'update', path, fields: stored, group };
    });
  }
  const historyWrites = [...history].flatMap(([taskId, records]) =>
    records.map((fields): Write => {
      const path = `${getPath('tasks', taskId)}/${collections.PLAN_HISTORY}/${documents.newId()}`;
      return { type: 'set', path, fields: { ...fields }, group: taskId };
    }),
  );

  const writes = [
    ...write('plans', changes.plans, getPlanFields, getTaskIdOfPlan),
    ...historyWrites,
    ...write('tasks', Object.fromEntries(taskWrites), getTaskFields, (_update, id) => id),
    ...write('events', changes.events, getEventFields),
    ...write('taskDetails', changes.taskDetails),
    ...write('tags', changes.tags),
    ...write('timeMaps', changes.timeMaps),
    ...write('budgets', changes.budgets),
    ...write('users', changes.users),
    ...write('filters', changes.filters),
  ];
  return { changes, writes };
}

/** Every task is looked at before anything is written: one that is refused keeps all else back. */
function getTaskWrites(tasks: Changes<Task>, state: RootState): ReadonlyMap<string, TaskWrite> {
  return new Map(
    Object.entries(tasks).map(([id, update]) => {
      const write = manageScheduleCandidateAndCompleteFlags(id, update, state);
      if (write.error === undefined) return [id, write];
      const details = { error: write.error, ...describeChange({ id, update }) };
      Logger.logError(
        'manageScheduleCandidateAndCompleteFlags',
        id,
        'data_inconsistency_in_calculate_scheduling_candidate',
        details,
      );
      throw write.error;
    }),
  );
}

/** What tasks ask of their events comes on top of what the command itself asks. */
function layOver(events: Changes<CalendarEvent> = {}, taskWrites: ReadonlyMap<string, TaskWrite>) {
  const result = { ...events };
  for (const write of taskWrites.values()) {
    for (const [id, update] of Object.entries(write.events)) {
      const asked = result[id];
      result[id] = asked ? { ...asked, changes: { ...asked.changes, ...update.changes } } : update;
    }
  }
  return result;
}
