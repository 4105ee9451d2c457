import { stateWith } from '@tests/support/state';
import { createTestStore } from '@tests/support/store';
import { expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import type { RootState, Tree } from '@/core/store/state';
import { buildTreeData } from './treeGrowth';
import { populateFavoriteTrees, populateSearchTrees, populateTrees } from './trees';

/** The path of ids names the task's place; siblings stand in the order of the numbers. */
const taskAt = (path: string, order: number, fields: Partial<Task> = {}): Task => {
  const ancestors = path.split('/');
  const id = ancestors.pop() ?? '';
  return {
    id,
    order,
    ancestors,
    parent: ancestors.at(-1) ?? null,
    parentTreeOrder: ancestors
      .slice(1)
      .map((name) => String(orders[name]).padStart(7, '0'))
      .join(''),
    ...fields,
  };
};
const orders: Readonly<Record<string, number>> = { inbox: 9, a: 2, b: 1, a1: 1 };

const tasks = [
  taskAt('root', 0),
  taskAt('root/inbox', 9, { isInbox: true }),
  taskAt('root/inbox/i', 1),
  taskAt('root/a', 2),
  taskAt('root/a/a1', 1),
  taskAt('root/a/a1/a2', 1),
  taskAt('root/b', 1),
  taskAt('root/b/gone', 1, { inTrash: true }),
];
const { authReducer, ...others } = createTestStore().getState();
const user = { id: 'ann', rootNode: 'root', inboxNode: 'inbox' };
const zoomedInto = (...ids: readonly string[]): RootState =>
  stateWith(
    { tasks },
    {
      ...others,
      authReducer: { ...authReducer, user, breadCrumbsStack: tasks.filter(({ id }) => ids.includes(id)) },
    },
  );

/** Each item with its children; one that is open with a "+". */
const show = (trees: readonly Tree[] | null | undefined) =>
  Object.values(trees?.[0]?.items ?? {})
    .map(
      ({ id, children, isExpanded }) =>
        `${id}${isExpanded ? '+' : ''}${children.length ? `(${children})` : ''}`,
    )
    .sort()
    .join(' ');

test('the outline hides the inbox until it is zoomed into it', () => {
  expect(show(populateTrees(zoomedInto('root')).trees)).toBe('a(a1) a1(a2) a2 b root(b,a)');
  const { trees } = populateTrees(zoomedInto('root', 'inbox'));
  expect(trees?.[0]?.rootId).toBe('inbox');
  expect(show(trees)).toContain('inbox(i)');
});

test('zooming out finds the former items again, with what has changed meanwhile', () => {
  const whole = { rootId: 'root', tasks, expanded: {} };
  const before = buildTreeData(whole, null);
  const below = tasks.filter(({ id }) => id.startsWith('a'));
  const inside = buildTreeData({ rootId: 'a', tasks: below, expanded: {}, hiddenTaskId: 'root' }, before);
  const now = {
    ...whole,
    tasks: [...tasks.filter(({ id }) => id !== 'a2'), taskAt('root/b/new', 2)],
    expanded: { a: 'a' },
  };
  const after = buildTreeData(now, inside);
  expect(after).toEqual(buildTreeData(now, null));
  expect(after[0]?.items.i).toBe(before[0]?.items.i);
});

test('found tasks show with the open paths that lead to them', () => {
  const found = tasks.filter(({ id }) => id === 'a1');
  const { trees, searchExpanded } = populateSearchTrees(zoomedInto('root'), found, true);
  expect(show(trees)).toBe('a+(a1) a1 root+(a)');
  expect(Object.keys(searchExpanded).sort()).toEqual(['a', 'a1', 'root']);
});

test.each([
  { favorites: 'a a2 b', result: 'a(a2) a2 b' },
  { favorites: 'a inbox', result: 'a' },
  { favorites: 'a inbox i', result: 'a i inbox(i)' },
])('of the favourites $favorites each stands below the nearest', ({ favorites, result }) => {
  const listed = tasks.filter(({ id }) => favorites.split(' ').includes(id));
  expect(show(populateFavoriteTrees(zoomedInto('root'), listed).favoriteTrees)).toBe(result);
});
