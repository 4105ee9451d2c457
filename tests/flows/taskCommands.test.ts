/*
 * Checks what copying a task produces, and what deleting zones and time maps does to the tasks
 * that refer to them. Each test writes its documents through the service, waits until the Redux
 * state has them, and then either computes a change set and writes it or dispatches an operation;
 * the results are read back mostly from the state. One tab serves the whole file, so documents and
 * reports add up from test to test: ids must not clash, and the closing check of the reports
 * relies on the copying test leaving none.
 */
import { startTestTab, type TestTab } from '@tests/support/tab';
import { settle } from '@tests/support/tree';
import { beforeAll, expect, test, vi } from 'vitest';
import type { Task } from '@/core/documents';
import { AlertMessages } from '@/core/rest/messages';
import { getBudgetsData, getFirestoreDataByCollection } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { setOnline } from '@/core/uiState/actions';
import { ServiceMessages } from '@/model/changes/messages';
import { duplicateTasks } from '@/model/tasks/duplicates';
import { addOrUpdateTimeMap, deleteTimeMap } from '@/operations/timeMaps';
import { deleteBudget } from '@/operations/zones';
import { findPlan } from '@/queries/plans';
import { find, getChildren } from '@/queries/tasks';

let tab: TestTab;
beforeAll(async () => {
  tab = await startTestTab();
});

const getState = () => tab.store.getState();
/**
 * An unknown id gives a bare task without a name, which is how store tells that a task has not
 * arrived yet.
 */
const getTask = (id: string): Task => find(id, getState()) ?? { id };
const getTimeMaps = () => getFirestoreDataByCollection(getState(), collections.TIME_MAPS);

/** Tasks of the outline together with other documents, by path. */
async function store(
  tasks: Readonly<Record<string, Partial<Task>>>,
  others: Readonly<Record<string, object>>,
) {
  const root = Object.values(getState().firestore.data.tasks ?? {}).find(({ isRoot }) => isRoot);
  if (!root) throw new Error('There is no root.');
  // The fields come last, so a test can override the defaults. Orders follow the position in the
  // record: house gets 1000, roof 2000 and tiles 3000, although they lie on different levels.
  const placed = Object.entries(tasks).map(([id, fields], index) => ({
    id,
    name: id,
    parent: root.id,
    order: 1000 * (index + 1),
    completed: false,
    ...fields,
  }));
  const batch = tab.service.documents.batch();
  // The root goes through settle with the new tasks, since they hang below it, but it is left out
  // of the batch.
  for (const { id, ...fields } of settle([root, ...placed])) {
    if (id !== root.id) batch.set(`tasks/${id}`, { ...fields, userId: tab.uid });
  }
  for (const [path, fields] of Object.entries(others)) batch.set(path, { ...fields, userId: tab.uid });
  await batch.commit();
  // Waits for the tasks only. A test that needs one of the other documents has to wait for it
  // itself.
  await vi.waitFor(() => expect(Object.keys(tasks).every((id) => getTask(id).name)).toBe(true));
}

test('a copied task comes with its subtasks, plans and long notes, but not with its event', async () => {
  await store(
    {
      house: {
        zentConfig: { plans: ['plan'] },
        captureType: 'FIXED_EVENT',
        fixedEventId: 'event',
        recurrenceInfo: { exceptions: [] },
      },
      roof: { parent: 'house', shortNote: 'Long' },
      tiles: { parent: 'roof', zentConfig: { plans: ['lost'] } },
    },
    {
      'plans/plan': { taskId: 'house', type: 'DYNAMIC' },
      'taskDetails/note': { taskId: 'roof', note: 'Long note' },
    },
  );
  await vi.waitFor(() => expect(findPlan('plan', getState())).toBeDefined());
  // The selection overlaps and runs from the bottom up. The copies must still come parent first,
  // and each task once.
  const selected = [getTask('tiles'), getTask('roof'), getTask('house')];
  // The copy has to read the long notes from the service, so offline it answers with an error
  // instead of changes.
  tab.store.dispatch(setOnline(false));
  expect(await duplicateTasks(getState(), tab.service.documents, selected)).toEqual({
    error: AlertMessages.offlineMessage,
  });
  tab.store.dispatch(setOnline(true));

  const changes = await duplicateTasks(getState(), tab.service.documents, selected);
  const copied = Object.values(changes.tasks ?? {});
  // Only the top of the copied tree names its source; the two below it carry null.
  expect(copied.map(({ oldId }) => oldId)).toEqual(['house', null, null]);
  await tab.write(changes);
  // Despite its name, original.id is the id of the new copy: the task found under it is called
  // 'Copy of house'.
  const houseId = copied[0]?.original.id ?? '';
  await vi.waitFor(() => expect(getTask(houseId).name).toBe('Copy of house'));

  const house = getTask(houseId);
  // The empty ids let a missing copy fail in the expectations below instead of throwing here.
  const [roof = { id: '' }] = getChildren(houseId, getState());
  const [tiles = { id: '' }] = getChildren(roof.id, getState());
  const [planId = ''] = house.zentConfig?.plans ?? [];
  expect(house).toMatchObject({
    parent: getTask('house').parent,
    order: 2000,
    zentConfig: { plans: [planId] },
  });
  // These fields tie the source to its event and its recurrence, which the copy does not share.
  for (const field of ['captureType', 'fixedEventId', 'recurrenceInfo']) {
    expect(house).not.toHaveProperty(field);
  }
  // The copy has a plan document of its own: the source's plan names 'house' as its task.
  await vi.waitFor(() => expect(findPlan(planId, getState())).toMatchObject({ taskId: houseId }));
  expect(roof).toMatchObject({
    name: 'roof',
    parentName: 'Copy of house',
    inheritedConfigs: { plans: [planId] },
  });
  // The tree order joins the orders of the ancestors below the root, seven digits each: 0002000
  // for the copied house and 0002000 for roof. The plan 'lost' has no document, so the copy drops
  // it.
  expect(tiles).toMatchObject({
    ancestors: [house.parent, houseId, roof.id],
    parentTreeOrder: '00020000002000',
    zentConfig: { plans: [] },
  });
  const [noteId = ''] = Object.keys(changes.taskDetails ?? {});
  const note = await tab.service.documents.readDocument(`taskDetails/${noteId}`);
  expect(note.data).toMatchObject({ taskId: roof.id, note: 'Long note' });
});

test('zones and time maps that are deleted leave their tasks', async () => {
  const zentConfig = { budgetZoneId: 'zone', timeMapIds: ['map'] };
  await store(
    { shed: { zentConfig }, door: { parent: 'shed' } },
    {
      'budgets/zone': { name: 'Home' },
      'timemaps/map': { name: 'Evening' },
    },
  );
  await vi.waitFor(() => expect(getBudgetsData(getState()).zone && getTimeMaps().map).toBeTruthy());

  tab.store.dispatch(deleteBudget('zone'));
  // Only the zone's disappearance is awaited, so the tasks must have lost it by the same moment.
  // The field becomes null, and the time maps stay.
  await vi.waitFor(() => expect(getBudgetsData(getState())).not.toHaveProperty('zone'));
  expect(getTask('shed').zentConfig).toMatchObject({ budgetZoneId: null, timeMapIds: ['map'] });
  // The door has no settings of its own; it shows that the change is passed down to subtasks.
  expect(getTask('door').inheritedConfigs).toMatchObject({ budgetZoneId: null, timeMapIds: ['map'] });

  const days = Object.fromEntries(
    ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'].map((day) => [day, '1'.repeat(48)]),
  );
  const edit = { name: 'Morning', startYear: 2025, startWeek: 1, interval: 1, days };
  // Refused for its empty name, which gives the first of the two reports below. The id stays free
  // for the valid edit that follows.
  tab.store.dispatch(addOrUpdateTimeMap('new', { ...edit, name: '' }, true, 'shed'));
  tab.store.dispatch(addOrUpdateTimeMap('new', edit, true, 'shed'));
  await vi.waitFor(() => expect(getTimeMaps().new).toMatchObject({ name: 'Morning' }));
  // The last argument of the edit names the shed, so the new map joins its list and reaches the
  // door.
  expect(getTask('door').inheritedConfigs?.timeMapIds).toEqual(['map', 'new']);

  const standard = Object.values(getTimeMaps()).find(({ defaultTimeMap }) => defaultTimeMap);
  // The default map comes first and is refused. Once the other map has gone, both deletions have
  // been handled.
  for (const timeMap of [standard, getTimeMaps().map]) {
    if (timeMap) tab.store.dispatch(deleteTimeMap(timeMap));
  }
  await vi.waitFor(() => expect(getTimeMaps()).not.toHaveProperty('map'));
  expect(getTask('door').inheritedConfigs?.timeMapIds).toEqual(['new']);
  // toContain compares by identity, so the default map is still the very object that was read
  // before.
  expect(Object.values(getTimeMaps())).toContain(standard);
  // The list covers the whole life of the tab, in order; reports without an error are dropped by
  // the empty array.
  expect(tab.reports.flatMap(({ error }) => error?.message ?? [])).toEqual([
    ServiceMessages.errorTimeMapNameOrStart,
    ServiceMessages.errorDeleteForDefaultTimeMap,
  ]);
});
