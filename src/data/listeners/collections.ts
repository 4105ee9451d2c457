import { convertToValidDateFormat } from '@/core/dates';
import { collections } from '@/core/shared/collections';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Operation } from '@/core/store/operation';
import type { StoredDocuments } from '@/core/store/state';
import { EventType } from '@/core/vocabulary';
import { deriveFromEvents } from './events';
import { type CollectionListener, type Conditions, listen } from './listen';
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
    hearsConfirmation: true,
  },
  plans: { collection: collections.PLANS, derive: deriveFromPlans },
  events: { collection: collections.EVENTS, derive: deriveFromEvents },
  timemaps: {
    collection: collections.TIME_MAPS,
    hearsConfirmation: true,
    derive({ ordered }) {
      const defaultTimeMap = ordered.find((timeMap) => timeMap.defaultTimeMap);
      if (defaultTimeMap) ShareCodeValues.defaultTimeMapId = defaultTimeMap.id;
      return {};
    },
  },
  tags: { collection: collections.TAGS, hearsConfirmation: true },
  budgets: { collection: collections.BUDGETS, hearsConfirmation: true },
  filters: { collection: collections.ADVANCED_FILTERS },
};

const load = <Key extends StoreKey>(
  storeAs: Key,
  alternatives?: readonly Conditions[],
  complete?: () => Operation,
) => listen(storeAs, { ...listeners[storeAs], ...(complete && { complete }) }, alternatives);

export const loadTasks = (complete?: () => Operation) =>
  load('tasks', [[['completed', '==', false]]], complete);

/** Those completed after the given time, in epoch milliseconds, and whatever of them lies in the trash. */
export const loadCompletedTasks = (since: number, complete?: () => Operation) =>
  load(
    'completedTasks',
    since > 0
      ? [
          [
            ['completed', '==', true],
            ['completedAt', '>', since],
          ],
          [
            ['completed', '==', true],
            ['inTrash', '==', true],
          ],
        ]
      : [[['completed', '==', true]]],
    complete,
  );

export const loadPlans = () => load('plans');

/**
 * Those that end after the day of the given time, and every block of work that is still open: it has to go along
 * when its plan changes, however long ago it was missed.
 */
export const loadEvents = (since: number, complete?: () => Operation) =>
  load(
    'events',
    [
      [['end', '>', convertToValidDateFormat(since)]],
      [
        ['completed', '==', false],
        ['type', '==', EventType.DYNAMIC],
      ],
    ],
    complete,
  );

export const loadTimeMaps = () => load('timemaps');
export const loadTags = () => load('tags');
export const loadBudgets = () => load('budgets');
export const loadFilters = () => load('filters');
