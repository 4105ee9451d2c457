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

/** Making an index takes half as long as a search, so what it holds of an item is kept as long as the item is. */
function getIndex(items: readonly Named[]): FuseIndex<Named> {
  const added = items.filter((item) => !entries.has(item));
  const indexOfAdded = Fuse.createIndex<Named>(keys, added);
  added.forEach((item, place) => {
    entries.set(item, indexOfAdded.records[place]?.$);
  });
  const records = items.map((item, i) => ({ i, $: entries.get(item) }));
  return Fuse.parseIndex<Named>({ keys: indexOfAdded.keys, records });
}

/** Fuse.js looks for a longer term piece by piece, and one piece is enough. */
const LONGEST_WHOLE_TERM = 32;

const letterMasks = new WeakMap<Named, number>();

/** A bit for each letter that occurs. Other characters share those bits, which only lets more names through. */
function getLetterMask(text: string): number {
  let mask = 0;
  for (let index = 0; index < text.length; index += 1) mask |= 1 << (text.charCodeAt(index) & 31);
  return mask;
}

/** Each letter of the term that a name lacks is one error, and the threshold says how many there may be. */
function getPossibleMatches<Item extends Named>(term: string, items: readonly Item[], threshold: number) {
  const letters = term.toLowerCase().split('').map(getLetterMask);
  if (letters.length > LONGEST_WHOLE_TERM) return items;
  const allowed = threshold * letters.length;
  return items.filter((item) => {
    let mask = letterMasks.get(item);
    if (mask === undefined) {
      mask = getLetterMask(item.name?.toLowerCase() ?? '');
      letterMasks.set(item, mask);
    }
    let missing = 0;
    for (const letter of letters) if (!(mask & letter)) missing += 1;
    return missing <= allowed;
  });
}

/** The items whose names come close to the term, the closest first. */
export function searchByName<Item extends Named>(
  term: string | null | undefined,
  items: readonly Item[],
  threshold = usualThreshold,
): readonly Item[] {
  if (!term?.trim()) return noItems;
  const possible = getPossibleMatches(term, items, threshold);
  const fuse = new Fuse<Named>(possible, { keys, threshold, ignoreLocation: true }, getIndex(possible));
  return fuse.search(term).flatMap(({ refIndex }) => possible[refIndex] ?? []);
}

const canBeFound = (task: Task): boolean => Boolean(task.name) && !inTrashTask(task);

/** Filtered once for each version of the tasks. */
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
