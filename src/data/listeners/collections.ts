import { getDaysFromNow, getPreviousFourteenDays } from '@/core/dates';
import { collections } from '@/core/shared/collections';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { StoredDocuments } from '@/core/store/state';
import type { Condition } from '@/platform/documents/types';
import { deriveFromEvents } from './events';
import { type CollectionListener, listen } from './listen';
import { deriveFromPlans } from './plans';
import { deriveFromActiveTasks, deriveFromCompletedTasks, dropDeletedTasks } from './tasks';

type StoreKey = Exclude<keyof StoredDocuments, 'taskDetails' | 'headerDetails'>;
type CollectionOf<Key extends StoreKey> = Key extends 'completedTasks' ? 'tasks' : Key;
type Listeners = { readonly [Key in StoreKey]: CollectionListener<CollectionOf<Key>> };

/** By store key, where the documents come from and what the store takes over along with them. */
const listeners: Listeners = {
  tasks: { collection: collections.TASKS, derive: deriveFromActiveTasks, settle: dropDeletedTasks },
  completedTasks: {
    collection: collections.TASKS,
    derive: deriveFromCompletedTasks,
    settle: dropDeletedTasks,
  },
  plans: { collection: collections.PLANS, derive: deriveFromPlans },
  events: { collection: collections.EVENTS, derive: deriveFromEvents },
  timemaps: {
    collection: collections.TIME_MAPS,
    derive({ ordered }) {
      const defaultTimeMap = ordered.find((timeMap) => timeMap.defaultTimeMap);
      if (defaultTimeMap) ShareCodeValues.defaultTimeMapId = defaultTimeMap.id;
      return {};
    },
  },
  tags: { collection: collections.TAGS },
  budgets: { collection: collections.BUDGETS },
  filters: { collection: collections.ADVANCED_FILTERS },
};

const load = <Key extends StoreKey>(storeAs: Key, ...conditions: Condition[]) =>
  listen(storeAs, listeners[storeAs], conditions);

export const loadTasks = () => load('tasks', ['completed', '==', false]);

/** Those completed after the given time, in epoch milliseconds. */
export const loadCompletedTasks = (since: number) =>
  load('completedTasks', ['completed', '==', true], ['completedAt', '>', since]);

export const loadPlans = () => load('plans');

/** From two weeks ago to three weeks ahead, counted from the day on which the listener starts. */
export const loadEvents = () =>
  load('events', ['end', '>', getPreviousFourteenDays()], ['end', '<', getDaysFromNow(21)]);

export const loadTimeMaps = () => load('timemaps');
export const loadTags = () => load('tags');
export const loadBudgets = () => load('budgets');
export const loadFilters = () => load('filters');
