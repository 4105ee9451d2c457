import { createTestStore } from '@tests/support/store';
import { treeOf } from '@tests/support/tree';
import { beforeEach, expect, test } from 'vitest';
import type { Task } from '@/core/documents';
import { getBreadCrumbsStack, getFilteredTasks, getToggleFilter, getTrees } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import { loadFilter, search, setToggleFilter, updateBreadCrumbsStack, zoomOut } from '.';

const planned = { zentConfig: { plans: ['p'] } };
const done = { completed: true, completedAt: Date.now(), zentConfig: { completed: true } };
const tasks = treeOf({
  house: {},
  garden: { parent: 'house' },
  mow: { parent: 'garden', ...planned },
  paint: { parent: 'house', ...done },
  work: {},
  letter: { parent: 'work', schedulingOutcome: { hot: true } },
  inbox: { isInbox: true },
});

let store: ReturnType<typeof createTestStore>;
beforeEach(() => {
  store = createTestStore();
  const user = { id: 'ann', rootNode: 'root', inboxNode: 'inbox' };
  store.dispatch({ type: ActionType.LOAD_USER_DATA_SUCCESS, payload: user });
  store.dispatch({
    type: ActionType.LISTENER_RESPONSE,
    payload: { data: Object.fromEntries(tasks.map((task) => [task.id, task])), ordered: tasks },
    meta: { collection: 'tasks', storeAs: 'tasks' },
  });
});

const idsOf = (list: readonly Pick<Task, 'id'>[]) => list.map(({ id }) => id);
const getShown = () => idsOf(getFilteredTasks(store.getState())).sort();
function getOutline() {
  const [tree] = getTrees(store.getState());
  return { root: tree?.rootId, rows: Object.keys(tree?.items ?? {}).sort() };
}

test('the outline zooms into a task and back, up to the top', () => {
  store.dispatch(updateBreadCrumbsStack('garden'));
  expect(idsOf(getBreadCrumbsStack(store.getState()))).toEqual(['root', 'house', 'garden']);
  expect(getOutline()).toEqual({ root: 'garden', rows: ['garden', 'mow'] });

  const trees = getTrees(store.getState());
  store.dispatch(updateBreadCrumbsStack('garden'));
  expect(getTrees(store.getState())).toBe(trees);

  store.dispatch(zoomOut());
  expect(getOutline()).toEqual({ root: 'house', rows: ['garden', 'house', 'mow', 'paint'] });
  store.dispatch(zoomOut());
  expect(getOutline().root).toBe('root');

  const top = store.getState();
  store.dispatch(zoomOut());
  store.dispatch(updateBreadCrumbsStack('unknown'));
  expect(store.getState()).toBe(top);
});

test('a search shows the way to what it finds, and its end brings the outline back', () => {
  store.dispatch(updateBreadCrumbsStack('root'));
  const outline = getOutline();

  const found = store.dispatch(search('gardn', 'ALL_ACTIVE_TASKS'));
  expect(idsOf(found.searchedTasks ?? [])).toEqual(['garden']);
  expect(getOutline()).toEqual({ root: 'root', rows: ['garden', 'house', 'root'] });
  expect(store.getState().taskTreeReducer).toMatchObject({
    expanded: {},
    searchExpanded: { house: 'house' },
  });

  const searching = store.getState();
  const other = store.dispatch(search('letter', 'ALL_ACTIVE_TASKS', true));
  expect(idsOf(other.searchedTasks ?? [])).toEqual(['letter']);
  expect(store.getState()).toBe(searching);

  store.dispatch(search('', 'ALL_ACTIVE_TASKS'));
  expect(getOutline()).toEqual(outline);
  expect(store.getState().filterReducer).toMatchObject({ enableSearch: false, searchTerm: '' });
  expect(store.getState().taskReducer.searchedTasks).toEqual([]);
});

test('the quick filter changes by what is given, and keeps the outline where it is', () => {
  store.dispatch(setToggleFilter(null, 'SHOW_ALL'));
  store.dispatch(updateBreadCrumbsStack('house'));
  store.dispatch(setToggleFilter('SHOW_TASKS_WITH_PLANS'));
  expect(getToggleFilter(store.getState())).toMatchObject({
    planOption: 'SHOW_TASKS_WITH_PLANS',
    completeOption: 'SHOW_ALL',
  });
  expect(getShown()).toEqual(['house', 'mow']);
  // With the path to the one that has a plan.
  expect(getOutline()).toMatchObject({
    root: 'house',
    rows: expect.arrayContaining(['garden', 'house', 'mow']),
  });
  expect(getOutline().rows).not.toContain('paint');
});

test.each([
  { view: 'TODAY', before: ['paint', 'letter'], after: ['letter'] },
  { view: 'SUGGESTION', before: ['letter'], after: ['letter'] },
] as const)('hiding completed tasks in $view', ({ view, before, after }) => {
  const getListed = () => getShown().filter((id) => id === 'paint' || id === 'letter');
  store.dispatch(loadFilter(view));
  expect(getListed()).toEqual([...before].sort());
  store.dispatch(setToggleFilter(null, 'HIDE_ALL_COMPLETED'));
  expect(getListed()).toEqual(after);
});
