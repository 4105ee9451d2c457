/*
 * Runs the task listeners against a store whose documents can be written to, and checks through
 * the selectors what the screens would then show. Each test opens a view, which loads the user,
 * sets the filter and brings in the first answers, then writes tasks and reads the state. The
 * expectations therefore concern how lists, trees and counts are carried on from one arrival to
 * the next. Timers are faked, so work that waits has to be released by moving the clock.
 */
import { createListeningStore } from '@tests/support/database';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  getBreadCrumbsStack,
  getFavoriteTrees,
  getFilteredTasks,
  getInboxCount,
  getSearchedTasks,
  getToggleFilter,
  getTrees,
} from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { ViewFilter } from '@/core/vocabulary';
import type { DocumentFields } from '@/platform/documents/types';
import { getFavoriteTasks } from '@/queries/tasks';
import { loadCompletedTasks, loadTasks } from './collections';

const now = Date.parse('2026-03-10T12:00:00Z');
beforeEach(() => void vi.useFakeTimers({ now }));
// The flag lives in a module that these tests share; left at true, it would let a later test keep
// tasks that ought to leave.
afterEach(() => {
  vi.useRealTimers();
  ShareCodeValues.keepFilteredData = false;
});

const top = { ancestors: [], parent: null, completed: false };
/**
 * The given fields come last and win. A task put under another parent needs its ancestors given as
 * well, since neither is worked out from the other.
 */
const task = (fields: DocumentFields = {}): DocumentFields => ({
  name: 'A task',
  parent: 'root',
  ancestors: ['root'],
  order: 1,
  completed: false,
  ...fields,
});
const completedAt = (time: number) => ({
  completed: true,
  completedAt: time,
  zentConfig: { completed: true, completedAt: time },
});

/** The view with its tasks "a" and "b"; in the trash and in Suggestions there are others beside them. */
function open(view: ViewFilter) {
  const app = createListeningStore();
  // The ids of root and inbox have to be in the state before the tasks arrive, as the inbox count
  // reads them from there.
  app.dispatch({
    type: ActionType.LOAD_USER_DATA_SUCCESS,
    payload: { id: 'ann', rootNode: 'root', inboxNode: 'inbox' },
  });
  app.dispatch({ type: ActionType.SET_FILTER, payload: { lastFilter: view } });
  const listed: Partial<Record<ViewFilter, DocumentFields>> = {
    TRASH: { inTrash: true },
    SUGGESTION: { schedulingOutcome: { hot: true } },
  };
  // For a view without an entry above, listed[view] is undefined and the default of task()
  // applies.
  const tasks = { root: top, inbox: task({ isInbox: true }), a: task(listed[view]), b: task(listed[view]) };
  app.write({ tasks });
  app.dispatch(loadTasks());
  app.dispatch(loadCompletedTasks(0));
  for (const watch of app.watches) app.deliver(watch);
  return app;
}
const idsOf = (items: readonly { readonly id: string }[]) => items.map(({ id }) => id).join(' ');

// The ids are compared in order: a modified task keeps its position and a new one goes to the end,
// so c follows root.
test.each<{ view: ViewFilter; what: string; write: Record<string, DocumentFields | null>; shown: string }>([
  {
    view: 'TREE',
    what: 'a renamed task keeps its place',
    write: { a: task({ name: 'New' }) },
    shown: 'a b inbox root',
  },
  { view: 'TREE', what: 'a new task joins', write: { c: task() }, shown: 'a b inbox root c' },
  {
    view: 'TREE',
    what: 'a task in the trash leaves',
    write: { a: task({ inTrash: true }) },
    shown: 'b inbox root',
  },
  {
    view: 'TREE',
    what: 'a completed task stays',
    write: { a: task(completedAt(now)) },
    shown: 'a b inbox root',
  },
  {
    view: 'TREE',
    what: 'an old completed task hides',
    write: { a: task(completedAt(1)) },
    shown: 'b inbox root',
  },
  { view: 'TRASH', what: 'a deleted task leaves', write: { a: null }, shown: 'b' },
  { view: 'TRASH', what: 'a restored task leaves', write: { a: task() }, shown: 'b' },
  {
    view: 'TRASH',
    what: 'a void task does not join',
    write: { c: task({ name: '', inTrash: true }) },
    shown: 'a b',
  },
  { view: 'SUGGESTION', what: 'a cold task leaves', write: { a: task() }, shown: 'b' },
  { view: 'MOBILE_CALENDAR', what: 'no task joins', write: { c: task() }, shown: '' },
])('$view: $what', ({ view, write, shown }) => {
  const app = open(view);
  app.write({ tasks: write });
  expect(idsOf(getFilteredTasks(app.getState()))).toBe(shown);
});

test('while the user works through the suggestions, none vanishes', () => {
  const app = open('SUGGESTION');
  // Set after the load and before the write: with that write task a loses its hot outcome and
  // would otherwise leave, as it does in the table above.
  ShareCodeValues.keepFilteredData = true;
  app.write({ tasks: { a: task({ name: 'Cold' }) } });
  expect(getFilteredTasks(app.getState()).map(({ name }) => name)).toEqual(['Cold', 'A task']);
});

test('a task on its way from one query into the other stays listed, a deleted one does not', () => {
  const app = open('TRASH');
  const inTrash = { inTrash: true };
  // Completing a moves it from the query of active tasks to that of completed ones, and the next
  // write moves it back. It is listed once, behind b, since it has joined again.
  app.write({ tasks: { a: task({ ...inTrash, ...completedAt(now) }) } });
  app.write({ tasks: { a: task(inTrash) } });
  expect(idsOf(getFilteredTasks(app.getState()))).toBe('b a');

  const outline = open('TREE');
  outline.write({ tasks: { refused: task() } });
  outline.write({ tasks: { refused: null } });
  outline.write({ tasks: { a: task(completedAt(now)) } });
  // Gives delayed work its turn before the list is read: the refused task must be gone by then,
  // while a, now completed, must not.
  vi.advanceTimersByTime(2000);
  expect(idsOf(getFilteredTasks(outline.getState()))).toBe('a b inbox root');
  expect(getTrees(outline.getState())[0]?.items.root?.children).toEqual(['a', 'b']);
});

test('what is open follows the tasks: path, search results, favourites and the inbox count', () => {
  const app = open('TREE');
  const breadCrumbsStack = [{ id: 'root' }, { id: 'a' }];
  app.dispatch({ type: ActionType.SET_FILTER, payload: { breadCrumbsStack } });
  const search = { term: 'x', enableSearch: true, searchedTasks: [{ id: 'a' }, { id: 'b' }] };
  app.dispatch({ type: ActionType.SEARCH, payload: search });
  // The count goes by ancestors: c and d both have the inbox among them, but d lies in the trash,
  // and the inbox itself has only root. That leaves 1.
  const inInbox = { parent: 'inbox', ancestors: ['root', 'inbox'] };
  app.write({
    tasks: {
      a: task({ name: 'New', favorite: true }),
      b: task({ inTrash: true, favorite: true }),
      c: task({ ...inInbox, favorite: true, order: 2 }),
      d: task({ ...inInbox, inTrash: true }),
    },
  });
  const state = app.getState();
  expect(getBreadCrumbsStack(state)).toMatchObject([{ id: 'root' }, { name: 'New' }]);
  expect(getSearchedTasks(state)).toMatchObject([{ id: 'a', name: 'New' }]);
  expect(idsOf(getFavoriteTasks(state))).toBe('a c');
  expect(getInboxCount(state)).toBe(1);
});

test('the quick filter shows the way to a task as it is now', () => {
  const app = open('TREE');
  // Of the tasks here only c has a plan, so a is in the filtered outline just as the way to c, and
  // still has to show its new name.
  app.write({ tasks: { c: task({ parent: 'a', ancestors: ['root', 'a'], zentConfig: { plans: ['p'] } }) } });
  const toggleFilter = { ...getToggleFilter(app.getState()), planOption: 'SHOW_TASKS_WITH_PLANS' } as const;
  app.dispatch({ type: ActionType.SET_TOGGLE_FILTER, payload: { toggleFilter } });
  app.write({ tasks: { b: task({ name: 'Hidden' }) } });
  app.write({ tasks: { a: task({ name: 'New' }) } });
  expect(getTrees(app.getState())[0]?.items.a?.data.fireStoreData.name).toBe('New');
});

test('a completed favourite stays, a deleted one leaves', () => {
  const app = open('TODAY');
  const favorite = task({ favorite: true });
  app.write({ tasks: { a: favorite, b: favorite } });
  // Both leave the query of active tasks in the same write, but a turns up among the completed
  // ones and b nowhere.
  app.write({ tasks: { a: { ...favorite, ...completedAt(now) }, b: null } });
  vi.advanceTimersByTime(2000);
  expect(idsOf(getFavoriteTasks(app.getState()))).toBe('a');
  expect(Object.keys(getFavoriteTrees(app.getState())[0]?.items ?? {})).not.toContain('b');
});
