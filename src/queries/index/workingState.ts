import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { findTask } from '@/core/selectors/findTask';
import type { FirestoreState, RootState, StoredRecord } from '@/core/store/state';
import { mergeChanges } from '@/queries/mergeChanges';
import { isCompleteTask } from '@/queries/taskPredicates';
import { type Change, documentsOf, type IndexChanges } from './changes';
import type { DocumentIndex } from './documentIndex';
import { overlay } from './overlay';
import { type Indexes, indexesOf, keepIndexes, resultOf, taskSourcesOf } from './sharedIndex';
import { VersionedMap } from './versionedMap';

type Original<Document> = Partial<Document> & StoredRecord;

/** What is read of a planned write. */
interface Write<Document> {
  readonly original: Original<Document>;
  readonly changes: Partial<Document>;
  readonly method: 'ADD' | 'UPDATE' | 'DELETE';
}

type Writes<Document> = Readonly<Record<string, Write<Document>>>;

/** The part of a change set that the rules read back. */
export interface CollectedWrites {
  readonly tasks?: Writes<Task>;
  readonly plans?: Writes<Plan>;
  readonly events?: Writes<CalendarEvent>;
}

/** What became of a collection's documents. */
interface Layer<Document> {
  /** With the writes taken in last. */
  readonly latest: IndexChanges<Document>;
  /** Since the store's state. */
  readonly all: VersionedMap<Change<Document>>;
}

interface WorkingState {
  /** The store's state that everything started from. */
  readonly base: RootState;
  readonly tasks: Layer<Task>;
  readonly plans: Layer<Plan>;
  readonly events: Layer<CalendarEvent>;
}

const workingStates = new WeakMap<FirestoreState, WorkingState>();

/**
 * The state as it will be once the writes have arrived, so that a rule which works through several items sees
 * what it did to the earlier ones. The given state stays as it is. The result can take in further writes.
 */
export function withChanges(state: RootState, writes: CollectedWrites): RootState {
  const { data } = state.firestore;
  const former = workingStates.get(state.firestore);
  const base = former?.base ?? state;
  const working: WorkingState = {
    base,
    tasks: addLayer(former?.tasks, writes.tasks, (id) => findTask(state, id), mergeChanges<Task>),
    plans: addLayer(
      former?.plans,
      writes.plans,
      (id) => data.plans?.[id],
      (plan, changes) => ({ ...plan, ...changes }),
    ),
    events: addLayer(
      former?.events,
      writes.events,
      (id) => data.events?.[id],
      (event, changes) => ({ ...event, ...changes }),
    ),
  };
  const result = { ...state, firestore: createFirestore(working) };
  workingStates.set(result.firestore, working);

  indexWorkingState(result, working, indexesOf(state));
  return result;
}

/** Keeps no hold of the former state, so that a long row of them doesn't add up. */
function indexWorkingState(state: RootState, { base, ...layers }: WorkingState, former: Indexes): void {
  const origin = indexesOf(base);
  keepIndexes(state, {
    tasks: carryOn(former.tasks, origin.tasks, layers.tasks, () => documentsOf(taskSourcesOf(state))),
    plans: carryOn(former.plans, origin.plans, layers.plans, () => resultOf(state, 'plans').ordered),
    events: carryOn(former.events, origin.events, layers.events, () => resultOf(state, 'events').ordered),
  });
}

function addLayer<Document extends StoredRecord>(
  former: Layer<Document> | undefined,
  writes: Writes<Document> | undefined,
  find: (id: string) => Document | undefined,
  lay: (document: Original<Document>, changes: Partial<Document>) => Document,
): Layer<Document> {
  const latest = new Map<string, Change<Document>>();
  for (const [id, { original, changes, method }] of Object.entries(writes ?? noEntries)) {
    const before = find(id);
    const after =
      method === 'DELETE' ? undefined : lay(method === 'ADD' ? original : (before ?? original), changes);
    latest.set(id, { before, after });
  }
  if (!former) return { latest, all: VersionedMap.of(latest) };
  const changed = new Map<string, Change<Document>>();
  for (const [id, change] of latest) {
    const earlier = former.all.get(id);
    changed.set(id, earlier ? { before: earlier.before, after: change.after } : change);
  }
  return { latest, all: former.all.with(changed) };
}

function createFirestore({ base, ...layers }: WorkingState): FirestoreState {
  const tasks = overlay(resultOf(base, 'tasks'), layers.tasks.all, (task) => !isCompleteTask(task));
  const completedTasks = overlay(resultOf(base, 'completedTasks'), layers.tasks.all, isCompleteTask);
  const plans = overlay(resultOf(base, 'plans'), layers.plans.all);
  const events = overlay(resultOf(base, 'events'), layers.events.all);
  return {
    data: {
      ...base.firestore.data,
      tasks: tasks.data,
      completedTasks: completedTasks.data,
      plans: plans.data,
      events: events.data,
    },
    ordered: {
      ...base.firestore.ordered,
      get tasks() {
        return tasks.ordered;
      },
      get completedTasks() {
        return completedTasks.ordered;
      },
      get plans() {
        return plans.ordered;
      },
      get events() {
        return events.ordered;
      },
    },
  };
}

/** A grouping that is asked for late is worked out for the store's state, where the next rule finds it again. */
function carryOn<Document, Name extends string>(
  index: DocumentIndex<Document, Name>,
  origin: DocumentIndex<Document, Name>,
  { latest, all }: Layer<Document>,
  list: () => readonly Document[],
): DocumentIndex<Document, Name> {
  const group = (name: Name) => origin.by(name).with(all.entries().values());
  return index.withLater(latest, { list, group });
}
