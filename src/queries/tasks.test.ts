/*
 * Tests looking up tasks and walking their tree on one small state with deliberate flaws in it.
 * The cases cover a task held twice, a circle of parents, a parent that is not loaded, and the
 * order in which candidates for the top of the tree are tried.
 */
import { stateWith } from '@tests/support/state';
import { afterEach, expect, test } from 'vitest';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { getMapOfAllTasks } from './otherClients';
import { createBreadCrumbs, find, getRootOfBreadCrumbs, getTaskList } from './tasks';

// The last completed task is kept outside the state, so a value left here would be found by later
// tests.
afterEach(() => {
  ShareCodeValues.lastCompletedTask = null;
});

/**
 * "a" is both active and completed under different names, "x" and "y" are each other's parent, and
 * the parent of "orphan" is absent.
 */
const state = stateWith({
  tasks: [
    { id: 'a', name: 'active' },
    { id: 'x', parent: 'y' },
    { id: 'y', parent: 'x' },
    { id: 'child', parent: 'a' },
    { id: 'orphan', parent: 'gone' },
    { id: 'trashed', inTrash: true },
  ],
  completedTasks: [{ id: 'a', name: 'completed' }, { id: 'c' }],
});

test('a task that both listeners hold is listed once', () => {
  // This task is in neither list: find still returns it, but the task list does not contain it.
  ShareCodeValues.lastCompletedTask = { id: 'last' };
  expect(find('a', state)?.name).toBe('active');
  expect(find('last', state)).toBe(ShareCodeValues.lastCompletedTask);
  expect(getTaskList(state).map(({ id }) => id)).toEqual(['a', 'x', 'y', 'child', 'orphan', 'trashed', 'c']);
  // The map prefers the completed copy, whereas find returns the active one.
  expect(getMapOfAllTasks(state).a?.name).toBe('completed');
});

// From "x" the walk reaches "y" and would come back to "x", so it stops there and gives "y", "x".
test.each([
  { id: 'child', path: ['a', 'child'] },
  { id: 'orphan', path: ['orphan'] },
  { id: 'x', path: ['y', 'x'] },
  { id: 'nobody', path: [] },
])('the path to "$id" is $path', ({ id, path }) => {
  expect(createBreadCrumbs(id, state).map((task) => task.id)).toEqual(path);
});

test('the tree starts at the tutorial unless that was thrown away, at the task zoomed into, or at the root', () => {
  const user = { id: 'u', rootNode: 'a' };
  const withAuth = (authReducer: Partial<typeof state.authReducer>) => ({
    ...state,
    authReducer: { ...state.authReducer, user, ...authReducer },
  });
  const breadCrumbsStack = [{ id: 'a' }, { id: 'child' }];
  expect(getRootOfBreadCrumbs(withAuth({}))?.id).toBe('a');
  expect(getRootOfBreadCrumbs(withAuth({ breadCrumbsStack }))?.id).toBe('child');
  expect(getRootOfBreadCrumbs(withAuth({ breadCrumbsStack, user: { ...user, tutorialNode: 'x' } }))?.id).toBe(
    'x',
  );
  expect(getRootOfBreadCrumbs(withAuth({ user: { ...user, tutorialNode: 'trashed' } }))?.id).toBe('a');
  // The root "new" is not in the state, so only the map passed along can supply it.
  expect(
    getRootOfBreadCrumbs(withAuth({ user: { ...user, rootNode: 'new' } }), { new: { id: 'new' } })?.id,
  ).toBe('new');
});
