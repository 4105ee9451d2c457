import { weakMapMemoize } from '@reduxjs/toolkit';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { getFirestoreDataByCollection, getFirestoreOrderedByCollection } from '@/core/selectors';
import { findTask } from '@/core/selectors/findTask';
import type { FirestoreState, RootState, StoredDocuments } from '@/core/store/state';
import { isActiveTask } from '@/queries/taskPredicates';
import type { Source, Sources } from './changes';
import { createIndexer, type DocumentIndex } from './documentIndex';
import { eventGroupings, planGroupings, taskGroupings } from './groupings';

interface Lookup<Document> {
  readonly get: (id: string) => Document | undefined;
}

export interface PriorityRange {
  readonly smallest: number;
  readonly largest: number;
}

/**
 * What can be asked about the loaded documents without a scan. The lists are never changed afterwards, and are
 * the same object for as long as nothing in them changed.
 */
export interface SharedIndex {
  /** On equal ids the active task. */
  readonly tasks: Lookup<Task>;
  /** Each loaded task once: the active ones, then the completed ones. */
  readonly taskList: readonly Task[];
  readonly plans: Lookup<Plan>;
  /** Events in the trash as well. */
  readonly events: Lookup<CalendarEvent>;
  /** Sorted by `order`. */
  readonly childrenOf: (taskId: string) => readonly Task[];
  /** The tasks that name it among their `ancestors`, parents before their children. */
  readonly descendantsOf: (taskId: string) => readonly Task[];
  readonly hasActiveDescendant: (taskId: string) => boolean;
  readonly plansOf: (taskId: string) => readonly Plan[];
  /** The task's events that are not in the trash. */
  readonly eventsOf: (taskId: string) => readonly CalendarEvent[];
  /** Those that went to the trash because of the task. */
  readonly trashedEventsOf: (taskId: string) => readonly CalendarEvent[];
  /** The tasks that have the plan themselves. */
  readonly holdersOf: (planId: string) => readonly Task[];
  /** The tasks that take the plan over from an ancestor. */
  readonly inheritorsOf: (planId: string) => readonly Task[];
  /** The smallest and the largest priority number in use on a level. */
  readonly priorityRangeOf: (level: number) => PriorityRange | undefined;
}

/** The indexes behind the shared one, collection by collection. */
export interface Indexes {
  readonly tasks: DocumentIndex<Task, keyof typeof taskGroupings>;
  readonly plans: DocumentIndex<Plan, keyof typeof planGroupings>;
  readonly events: DocumentIndex<CalendarEvent, keyof typeof eventGroupings>;
}

interface Version {
  readonly rootAndInboxList: readonly Task[];
  readonly indexes: Indexes;
  readonly shared: SharedIndex;
}

const versions = new WeakMap<FirestoreState, Version>();

export const indexOf = (state: RootState): SharedIndex => versionOf(state).shared;

export const indexesOf = (state: RootState): Indexes => versionOf(state).indexes;

function versionOf(state: RootState): Version {
  const known = versions.get(state.firestore);
  if (known && known.rootAndInboxList === state.taskReducer.rootAndInboxList) return known;
  return keepIndexes(state, {
    tasks: indexTasks(taskSourcesOf(state)),
    plans: indexPlans([resultOf(state, 'plans')]),
    events: indexEvents([resultOf(state, 'events')]),
  });
}

/** Makes the indexes those of the state. */
export function keepIndexes(state: RootState, indexes: Indexes): Version {
  const version = {
    rootAndInboxList: state.taskReducer.rootAndInboxList,
    indexes,
    shared: createSharedIndex(state, indexes),
  };
  versions.set(state.firestore, version);
  return version;
}

export const resultOf = <Key extends keyof StoredDocuments>(
  state: RootState,
  storeKey: Key,
): Source<StoredDocuments[Key]> => ({
  data: getFirestoreDataByCollection(state, storeKey),
  ordered: getFirestoreOrderedByCollection(state, storeKey),
});

/** The root and the inbox come last: they are only fetched in case no listener delivers them. */
export const taskSourcesOf = (state: RootState): Sources<Task> => {
  const { rootAndInboxList } = state.taskReducer;
  const rootAndInbox = Object.fromEntries(rootAndInboxList.map((task) => [task.id, task]));
  return [
    resultOf(state, 'tasks'),
    resultOf(state, 'completedTasks'),
    { data: rootAndInbox, ordered: rootAndInboxList },
  ];
};

const indexTasks = createIndexer(taskGroupings);
const indexPlans = createIndexer(planGroupings);
const indexEvents = createIndexer(eventGroupings);

/** The answer holds for as long as the list does. */
const hasActive = weakMapMemoize((descendants: readonly Task[]) => descendants.some(isActiveTask));

function createSharedIndex(
  { firestore, taskReducer }: RootState,
  { tasks, plans, events }: Indexes,
): SharedIndex {
  return {
    tasks: { get: (id) => findTask({ firestore, taskReducer }, id) },
    get taskList() {
      return tasks.documents;
    },
    plans: { get: (id) => firestore.data.plans?.[id] },
    events: { get: (id) => firestore.data.events?.[id] },
    childrenOf: (taskId) => tasks.by('parent').get(taskId),
    descendantsOf: (taskId) => tasks.by('ancestor').get(taskId),
    hasActiveDescendant: (taskId) => hasActive(tasks.by('ancestor').get(taskId)),
    plansOf: (taskId) => plans.by('task').get(taskId),
    eventsOf: (taskId) => events.by('task').get(taskId),
    trashedEventsOf: (taskId) => events.by('trashedTask').get(taskId),
    holdersOf: (planId) => tasks.by('plan').get(planId),
    inheritorsOf: (planId) => tasks.by('inheritedPlan').get(planId),
    priorityRangeOf(level) {
      const onLevel = tasks.by('priorityLevel').get(String(level));
      const smallest = onLevel[0]?.priority;
      const largest = onLevel.at(-1)?.priority;
      return smallest && largest ? { smallest, largest } : undefined;
    },
  };
}
