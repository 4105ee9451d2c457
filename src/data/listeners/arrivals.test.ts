/*
 * Runs the real loading operations on a store from the test support, to check what arriving
 * documents do to it and to the lists worked out from it. A test sets up user, view and loads
 * through one helper, then writes documents, where null deletes one, and reads the result through
 * selectors. Where the moment of arrival matters, a test delivers to the watches by hand.
 */
import { createListeningStore } from '@tests/support/database';
import { afterEach, expect, test, vi } from 'vitest';
import { getFilteredEvents, getFirestoreOrderedByCollection, getTrees } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { ViewFilter } from '@/core/vocabulary';
import { getFilteredPlans } from '@/queries/plans';
import { doEventFilter } from '@/services/calendar/eventsOfView';
import { loadEvents, loadPlans, loadTasks, loadTimeMaps } from './collections';
import { loadTaskDetails } from './taskDetails';
import * as taskLists from './taskLists';

// Some tests stop the clock at a fixed time, which would otherwise carry over into the tests after
// them.
afterEach(() => void vi.useRealTimers());

/**
 * The time zone and the view are in the store before the first load is dispatched, so arriving
 * documents find both.
 */
function listen(view: ViewFilter, ...loads: readonly Operation[]) {
  const app = createListeningStore();
  const payload = { id: 'ann', rootNode: 'root', calendarSettings: { timezone: 'Europe/Berlin' } };
  app.dispatch({ type: ActionType.LOAD_USER_DATA_SUCCESS, payload });
  app.dispatch({ type: ActionType.SET_FILTER, payload: { lastFilter: view } });
  for (const load of loads) app.dispatch(load);
  return app;
}

const root = { name: 'Outline', parent: null, ancestors: [], completed: false };

test('Today lists the events of a whole day, also of one with 25 hours', () => {
  // The clocks go back on this day.
  vi.useFakeTimers({ now: Date.parse('2026-10-25T10:00:00+01:00') });
  const app = listen('TODAY', loadEvents(0));
  // Midnight plus 24 hours is 23:00 by the clock on this day, so a day counted as 24 hours would
  // end before this event.
  const late = { start: '2026-10-25T23:30:00', end: '2026-10-25T23:45:00', name: 'Late' };
  app.write({
    events: {
      late,
      bundle: { ...late, type: 'BUNDLE' },
      tomorrow: { start: '2026-10-26T08:00:00', end: '2026-10-26T09:00:00' },
    },
  });
  // The bundle has the same times as the listed event, so its type alone keeps it out.
  expect(getFilteredEvents(app.getState())).toMatchObject([{ name: 'Late' }]);
  // The event is still stored, so this arrives as a modification and not as a removal.
  app.write({ events: { late: { ...late, inTrash: true } } });
  expect(getFilteredEvents(app.getState())).toEqual([]);
});

test('the rows of the calendar follow removed events too, and the others keep their objects', () => {
  vi.useFakeTimers({ now: Date.parse('2026-03-10T07:00:00Z') });
  const app = listen('MOBILE_CALENDAR', loadEvents(0));
  const on = (day: string) => ({ type: 'DYNAMIC', start: `${day}T09:00:00`, end: `${day}T10:00:00` });
  app.write({ events: { a: on('2026-03-11'), b: on('2026-03-12') } });
  const before = getFilteredEvents(app.getState());
  app.write({ events: { a: null } });
  const after = getFilteredEvents(app.getState());
  // Rows without an event give an empty array, which flatMap drops.
  const eventsOf = (rows: typeof after) =>
    rows.flatMap((row) => ('event' in row && row.event && 'id' in row.event ? row.event.id : []));
  expect([eventsOf(before), eventsOf(after)]).toEqual([['a', 'b'], ['b']]);
  // The set compares by identity: one row may be a new object, and the others must be the very
  // objects of the first list.
  expect(after.filter((row) => !new Set<unknown>(before).has(row))).toHaveLength(1);
});

test('a deleted or dismissed plan leaves the suggestions, and other tasks keep their record of plans', () => {
  const app = listen('SUGGESTION', loadPlans());
  const hot = (taskId: string) => ({ taskId, schedulingOutcome: { hot: true } });
  app.write({ plans: { a: hot('1'), b: hot('2'), c: hot('3') } });
  const before = app.getState().planReducer.plansMapToNodeId;
  app.write({ plans: { a: null, b: { ...hot('2'), schedulingOutcome: { hot: true, dismiss: true } } } });
  // Plan a is gone and plan b is still stored but dismissed, which leaves c.
  expect(getFilteredPlans(app.getState()).map(({ id }) => id)).toEqual(['c']);
  const after = app.getState().planReducer.plansMapToNodeId;
  expect(after[1]).toBeUndefined();
  // The same object and not just an equal one, as nothing about task 3 has changed.
  expect(after[3]).toBe(before[3]);
});

test('a note that is deleted leaves the store, and only the last task asked for is followed', () => {
  const app = listen('TREE', loadTaskDetails('a', 'taskDetails'));
  const notes = () => getFirestoreOrderedByCollection(app.getState(), 'taskDetails');
  app.write({ taskDetails: { 1: { taskId: 'a', note: 'A' }, 2: { taskId: 'b', note: 'B' } } });
  expect(notes()).toMatchObject([{ note: 'A' }]);
  // Taken before the second load, which replaces this watch.
  const [followingA] = app.watches;
  app.dispatch(loadTaskDetails('b', 'taskDetails'));
  for (const watch of app.watches) app.deliver(watch);
  // A result that was already on its way when its listener was replaced.
  if (followingA) app.deliver(followingA);
  expect(notes()).toMatchObject([{ note: 'B' }]);
  app.write({ taskDetails: { 2: null } });
  expect(notes()).toEqual([]);
});

test('documents arrive although what the lists show of them cannot be worked out', () => {
  const app = listen('TREE', loadTasks());
  // Fails a single time, after which the spy calls the real function again.
  const failing = vi.spyOn(taskLists, 'updateFilteredTasks').mockImplementationOnce(() => {
    throw new Error('A fault in a rule.');
  });
  app.write({ tasks: { root } });
  // Without this check the test would also pass if the fault had never been raised.
  expect(failing).toHaveBeenCalled();
  expect(getFirestoreOrderedByCollection(app.getState(), 'tasks')).toMatchObject([{ id: 'root' }]);
});

test('the first tasks end a search and bring the outline back', () => {
  const app = listen('TREE');
  const search = { term: 'x', enableSearch: true, searchedTasks: [{ id: 'a' }] };
  app.dispatch({ type: ActionType.SEARCH, payload: search });
  const task = { ...root, parent: 'root', ancestors: ['root'] };
  // Written before anything listens, so the root and both children come with the listener's first
  // result.
  app.write({ tasks: { root, a: task, b: task } });
  app.dispatch(loadTasks());
  for (const watch of app.watches) app.deliver(watch);
  expect(app.getState().filterReducer.enableSearch).toBe(false);
  expect(getTrees(app.getState())[0]?.items.root?.children).toEqual(['a', 'b']);
});

test('the default time map is remembered, also while none is marked', () => {
  const app = listen('TREE', loadTimeMaps());
  app.write({ timemaps: { a: {}, b: { defaultTimeMap: true }, c: { defaultTimeMap: true } } });
  // Two are marked, and the first in order wins.
  expect(ShareCodeValues.defaultTimeMapId).toBe('b');
  // With no mark left the listener assigns nothing, so the earlier id stays.
  app.write({ timemaps: { b: {}, c: {} } });
  expect(ShareCodeValues.defaultTimeMapId).toBe('b');
});

test('a skipped session stays in Today until the view is worked out anew', () => {
  // This is 08:00 in Berlin, an hour before the block starts.
  vi.useFakeTimers({ now: Date.parse('2026-03-10T07:00:00Z') });
  const app = listen('TODAY', loadEvents(0));
  const block = { start: '2026-03-10T09:00:00', end: '2026-03-10T10:00:00' };
  app.write({ events: { a: block } });
  app.write({ events: { a: { ...block, temp: true } } });
  // The arrival of another event must not push out the skipped one either.
  app.write({ events: { b: block } });
  expect(getFilteredEvents(app.getState())).toMatchObject([{ id: 'a', temp: true }, { id: 'b' }]);
  // Working out the view from the same state leaves a out, so only the list kept in the store
  // still holds it.
  expect(doEventFilter(null, 'TODAY', app.getState()).filteredEvents).toMatchObject([{ id: 'b' }]);
});
