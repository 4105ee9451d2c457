import { weakMapMemoize } from '@reduxjs/toolkit';
import Fuse, { type FuseIndex } from 'fuse.js';
import type { Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import { getBoardData } from '@/core/selectors';
import type { BoardCard, RootState } from '@/core/store/state';
import { namesOf, ViewFilter } from '@/core/vocabulary';
import { inTrashTask, isCompleteTask } from './taskPredicates';
import { getFilteredTasks, getTaskList } from './tasks';

/** What a search looks through. */
export const SearchScope = namesOf(
  'ALL_TASKS',
  'ALL_ACTIVE_TASKS',
  'FILTER_TASKS',
  'KANBAN',
  'ALL_EVENTS',
  'ALL_FILTERS',
  'DEPENDENCY',
);
export type SearchScope = keyof typeof SearchScope;

interface Named {
  readonly name?: string | null;
}

/** From 0, where only the very text matches, to 1, where everything does. */
const usualThreshold = 0.425;
const strictThreshold = 0.15;

const keys = ['name'];

type IndexEntry = FuseIndex<Named>['records'][number]['$'];

const entries = new WeakMap<Named, IndexEntry>();
const indexes = new WeakMap<readonly Named[], FuseIndex<Named>>();

/** Making an index takes half as long as a search, so what it holds of an item is kept as long as the item is. */
function getIndex(items: readonly Named[]): FuseIndex<Named> {
  const known = indexes.get(items);
  if (known) return known;
  const added = items.filter((item) => !entries.has(item));
  const indexOfAdded = Fuse.createIndex<Named>(keys, added);
  added.forEach((item, place) => {
    entries.set(item, indexOfAdded.records[place]?.$);
  });
  const records = items.map((item, i) => ({ i, $: entries.get(item) }));
  const index = Fuse.parseIndex<Named>({ keys: indexOfAdded.keys, records });
  indexes.set(items, index);
  return index;
}

/** The items whose names come close to the term, the closest first. */
export function searchByName<Item extends Named>(
  term: string | null | undefined,
  items: readonly Item[],
  threshold = usualThreshold,
): readonly Item[] {
  if (!term?.trim()) return noItems;
  const fuse = new Fuse<Named>(items, { keys, threshold, ignoreLocation: true }, getIndex(items));
  return fuse.search(term).flatMap(({ refIndex }) => items[refIndex] ?? []);
}

const canBeFound = (task: Task): boolean => Boolean(task.name) && !inTrashTask(task);

/** The same list for the same tasks, and with it the same index. */
const getSearchable = weakMapMemoize((tasks: readonly Task[]) => tasks.filter(canBeFound));
const getActiveSearchable = weakMapMemoize((tasks: readonly Task[]) =>
  tasks.filter((task) => canBeFound(task) && !isCompleteTask(task)),
);

/** A card that only carries its task has no name to be found by. */
const isTaskCard = (card: BoardCard): card is Task => 'name' in card && Boolean(card.name);

const getSearchableCards = weakMapMemoize((board: ReturnType<typeof getBoardData>) =>
  Object.values(board).flat().filter(isTaskCard),
);

/** The events, the saved filters and the dependencies have searches of their own. */
export function searchTasks(
  term: string | null | undefined,
  state: RootState,
  scope: SearchScope,
  view?: ViewFilter | null,
): readonly Task[] {
  Logger.consoleLog('search tasks called');
  switch (scope) {
    case SearchScope.ALL_TASKS:
      return searchByName(term, getSearchable(getTaskList(state)));
    case SearchScope.ALL_ACTIVE_TASKS:
      return searchByName(term, getActiveSearchable(getTaskList(state)));
    case SearchScope.FILTER_TASKS: {
      const threshold = view === ViewFilter.TREE ? strictThreshold : usualThreshold;
      return searchByName(term, getSearchable(getFilteredTasks(state)), threshold);
    }
    case SearchScope.KANBAN:
      return searchByName(term, getSearchableCards(getBoardData(state)));
    default:
      return noItems;
  }
}
