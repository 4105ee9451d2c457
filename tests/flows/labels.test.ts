import { startTestTab, type TestTab } from '@tests/support/tab';
import { beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import { getFilteredData, getFilteredDataForPopup, getSelectedTagsByPopup } from '@/core/selectors';
import { createUpdateObject } from '@/model/changes/changes';
import {
  createAdvanceFilter,
  deleteAdvanceFilter,
  getIdAfterDeletingFilter,
  loadAdvanceFilter,
  searchAdvancedFilters,
  updateAdvanceFilter,
} from '@/operations/filters';
import { countOfTagRelatedTasks, deleteTag } from '@/operations/tags';
import { updateSelectedTagsByPopup } from '@/operations/workingSelections';
import { createBudget, updateBudget } from '@/operations/zones';

let tab: TestTab;
beforeEach(async () => {
  tab = await startTestTab();
});

const read = () => tab.store.getState().firestore.data;
const until = (check: () => void) => vi.waitFor(check);

/** Tasks and events below the root, with the given fields. */
function add(
  tasks: Readonly<Record<string, Partial<Task>>>,
  events: Record<string, Partial<CalendarEvent>> = {},
) {
  const { uid } = tab;
  const parent = { parent: `${uid}Root`, ancestors: [`${uid}Root`] };
  return tab.write({
    tasks: Object.fromEntries(
      Object.entries(tasks).map(([id, fields]) => [
        id,
        createUpdateObject<Task>({ id }, { userId: uid, name: id, ...parent, ...fields }, 'ADD'),
      ]),
    ),
    events: Object.fromEntries(
      Object.entries(events).map(([id, fields]) => [
        id,
        createUpdateObject<CalendarEvent>(
          { id },
          { userId: uid, name: id, type: 'BLOCKED', ...fields },
          'ADD',
        ),
      ]),
    ),
  });
}

test('a saved filter is created, changed, found and deleted together with the links to it', async () => {
  const { dispatch } = tab.store;
  const criteria = [{ type: 'KEYWORDS', value: { string: 'paint' } }];
  const id = dispatch(createAdvanceFilter({ name: 'Painting', criteria }));
  await until(() => expect(read().filters?.[id]).toMatchObject({ name: 'Painting', userId: tab.uid }));
  dispatch(updateAdvanceFilter(id, { name: 'Repairs' }));
  await until(() => expect(read().filters?.[id]).toMatchObject({ name: 'Repairs', criteria }));
  expect(dispatch(searchAdvancedFilters('repair'))).toHaveLength(1);

  const today = new Date().toISOString().slice(0, 10);
  const hours = { start: `${today}T08:00:00`, end: `${today}T09:00:00` };
  await add(
    {
      'paint door': { filterId: id },
      'paint wall': { filterId: 'another' },
      'paint roof': {
        completed: true,
        completedAt: Date.now() - 3 * 86400000,
        zentConfig: { completed: true },
      },
    },
    { session: { filterId: id, ...hours }, lunch: { filterId: 'another', ...hours } },
  );
  dispatch(loadAdvanceFilter(id));
  const rows = getFilteredData(tab.store.getState()).map((row) => row.id);
  expect(rows.sort()).toEqual(['paint door', 'paint wall']);
  dispatch(loadAdvanceFilter(null, { criteria }, true));
  expect(
    getFilteredDataForPopup(tab.store.getState())
      .map((row) => row.id)
      .sort(),
  ).toEqual(rows);

  dispatch(deleteAdvanceFilter(id));
  await until(() => expect(read().filters).toBeNull());
  const getLink = (document?: Task | CalendarEvent) => document?.filterId;
  expect(['paint door', 'paint wall'].map((task) => getLink(read().tasks?.[task]))).toEqual([
    null,
    'another',
  ]);
  expect(['session', 'lunch'].map((event) => getLink(read().events?.[event]))).toEqual([null, 'another']);
  expect(dispatch(getIdAfterDeletingFilter())).toEqual({ isFilter: false, id: `${tab.uid}Root` });
  expect(tab.reports).toEqual([]);
});

test.each<{ what: string; refused: () => unknown; message: string }>([
  {
    what: 'a filter',
    refused: () => tab.store.dispatch(createAdvanceFilter({ criteria: [] })),
    message: 'Filter name is missing',
  },
  {
    what: 'a zone',
    refused: () => tab.store.dispatch(createBudget({ id: 'zone' })),
    message: 'Please give your zone a name first.',
  },
  {
    what: 'a zone that had one',
    refused: () => tab.store.dispatch(updateBudget('zone', { name: '' })),
    message: 'Please give your zone a name first.',
  },
])('$what without a name is refused', async ({ refused, message }) => {
  refused();
  await until(() => expect(tab.reports).toEqual([{ error: { message }, type: 'LOGICAL_ERROR' }]));
  // By the time a later write is confirmed, an earlier one would be here.
  await add({ later: {} });
  expect([read().filters, read().budgets?.zone]).toEqual([null, undefined]);
});

test('a tag made in a picker is chosen at once, and its deletion takes it from the tasks', async () => {
  const { dispatch, getState } = tab.store;
  dispatch(updateSelectedTagsByPopup(['home'], true));
  dispatch(updateSelectedTagsByPopup(null, false, false, null, { id: 'urgent', name: 'Urgent' }));
  expect(getSelectedTagsByPopup(getState())).toEqual(['home', 'urgent']);
  await until(() => expect(read().tags?.urgent).toMatchObject({ name: 'Urgent', userId: tab.uid }));

  await add({ letter: { tagIds: ['home', 'urgent', 'work'] }, call: { tagIds: ['home'] } });
  expect(dispatch(countOfTagRelatedTasks('urgent'))).toBe(1);
  dispatch(deleteTag({ id: 'urgent' }));
  await until(() => expect(read().tags).not.toHaveProperty('urgent'));
  expect(read().tasks?.letter?.tagIds).toEqual(['home', 'work']);
  expect(dispatch(countOfTagRelatedTasks('urgent'))).toBeNull();
});

test('without a zone id, the limits outside all zones change', async () => {
  tab.store.dispatch(updateBudget(null, { maxDaily: 60 }));
  await until(() => {
    const { schedulingPrefs } = tab.store.getState().authReducer.user ?? {};
    expect(schedulingPrefs).toMatchObject({
      slotLength: 15,
      defaultBudget: { maxDaily: 60, maxWeekly: null },
    });
  });
});
