/*
 * Runs the name search over one shared state and compares the ids in order, so the ranking is
 * checked as well as which tasks are found. The later tests cover the two shortcuts of the search,
 * the index entries kept for each task object and the skipping of names by their letters, and
 * expect the results that hold without them.
 */
import { stateWith } from '@tests/support/state';
import Fuse from 'fuse.js';
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import type { BoardCard, RootState } from '@/core/store/state';
import type { ViewFilter } from '@/core/vocabulary';
import { type SearchScope, searchByName, searchTasks } from './search';

/**
 * The id equals the name unless a field overrides it, so the expected lists can be read as names.
 */
const task = (name: string, fields: Partial<Task> = {}): Task => ({ id: name, name, ...fields });
/**
 * One error in the six letters of "budget" is about 0.17: within the usual threshold of 0.425, but
 * beyond the 0.15 of the TREE view.
 */
const budget = task('Buget for the garden');
const report = task('Budget');
const loaded = stateWith({
  tasks: [
    budget,
    task('Water the plants'),
    task('Old budget', { inheritedConfigs: { inTrash: true } }),
    report,
    { id: 'nameless' },
    task('Plan the family budget of next year'),
  ],
  completedTasks: [task('budget 2024', { zentConfig: { completed: true } })],
});
/**
 * The card has no name of its own, so KANBAN passes it over although its task is called "Budget".
 */
const card: BoardCard = { task: report };
const state: RootState = {
  ...loaded,
  taskReducer: { ...loaded.taskReducer, filteredTasks: [budget, report] },
  applicationReducer: { ...loaded.applicationReducer, priorityMap: { 1: [card], 2: [budget] } },
};

test.each<[string, SearchScope, ViewFilter | undefined, readonly string[]]>([
  // The closest first, wherever in the name the match lies.
  [
    'budget',
    'ALL_TASKS',
    undefined,
    ['Budget', 'budget 2024', 'Plan the family budget of next year', budget.id],
  ],
  ['BUDGTE', 'ALL_ACTIVE_TASKS', undefined, ['Budget', 'Plan the family budget of next year', budget.id]],
  ['budget', 'FILTER_TASKS', 'TODAY', ['Budget', budget.id]],
  ['budget', 'FILTER_TASKS', 'TREE', ['Budget']],
  ['budget', 'KANBAN', undefined, [budget.id]],
  ['budget', 'ALL_EVENTS', undefined, []],
  ['', 'ALL_TASKS', undefined, []],
  [' ', 'ALL_TASKS', undefined, []],
])('"%s" in %s, seen from %s', (term, scope, view, names) => {
  expect(searchTasks(term, state, scope, view).map(({ id }) => id)).toEqual(names);
});

test('a renamed task is found by its new name, and the others still by theirs', () => {
  const find = (term: string, tasks: readonly Task[]) =>
    searchTasks(term, stateWith({ tasks }), 'ALL_TASKS').map(({ id }) => id);
  const letter = task('letter');
  expect(find('budget', [report, letter])).toEqual(['Budget']);
  // "Shopping" is a new object under the old id, so it gets a new index entry. The letter is the
  // same object but moves from place 1 to 2, so its kept entry must not depend on its place.
  const renamed = [task('window'), { ...report, name: 'Shopping' }, letter];
  expect([find('budget', renamed), find('shopping', renamed), find('letter', renamed)]).toEqual([
    [],
    ['Budget'],
    ['letter'],
  ]);
});

test('passing over names that cannot match changes no result', () => {
  const words = ['Plan', 'garden', 'für', 'R&D', '2027', 'call mom', 'İstanbul', 'fix', 'budget', 'Ωmega'];
  const items = words.flatMap((first) => words.map((second) => ({ name: `${first} ${second}` })));
  // Needs the same options as searchByName, or the two results could differ for reasons other than
  // the skipped names.
  const plain = new Fuse(items, { keys: ['name'], threshold: 0.425, ignoreLocation: true });
  // The repeated term has 42 characters, more than the 32 up to which names are skipped, so it
  // takes the path where all items go to Fuse.js.
  for (const term of [
    'g',
    'gardn',
    'CAL MUM',
    'fur',
    ' fix ',
    '2028',
    'istanbul',
    'ωmega',
    'budget '.repeat(6),
  ]) {
    expect(searchByName(term, items), term).toEqual(plain.search(term).map(({ item }) => item));
  }
});
