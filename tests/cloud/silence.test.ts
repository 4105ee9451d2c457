/*
 * Checks that a device which loses the server partway through its first load does not mistake
 * documents it never received for deleted ones. A first device stores the data; a second one
 * starts over the same storages, hears a few collections and is then cut off. Housekeeping or
 * commands run on it offline and again online, and the documents on the server are read back to
 * see what changed. That reading goes through the first device's service, which therefore stays
 * open until the test has ended.
 */
import { createTestStorages, startTestApp } from '@tests/support/app';
import { type CommandTab, plannedToday, startCommandTab } from '@tests/support/commands';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ONE_DAY } from '@/core/dates';
import { AlertMessages } from '@/core/rest/messages';
import { getUser, isAllDataLoaded, isConfirmed } from '@/core/selectors';
import { setError } from '@/core/store/errors';
import { unloadAllData } from '@/data/listeners/registry';
import { followAccount } from '@/operations/account';
import { loadAdvanceFilter } from '@/operations/filters';
import { addOrUpdateTaskDetail, duplicateTasks, markComplete, openTaskDetail } from '@/operations/tasks';
import { checkDataValidityAndHandleTrashedItems } from '@/operations/tasks/housekeeping';
import { getTaskList } from '@/queries/tasks';
import { openDraft } from '@/ui/filters/state/draft';
import { saveDraft } from '@/ui/filters/state/operations';

type Storages = ReturnType<typeof createTestStorages>;

/** What the first device has stored on the server. */
let storages: Storages;
let ids: Record<'planned' | 'done' | 'noted', string>;
let first: CommandTab;

beforeEach(async () => {
  storages = createTestStorages();
  first = await startCommandTab(storages);
  // The waits that follow, among them the 2500 ms in tidy, need a clock that runs by itself.
  vi.useRealTimers();
  ids = {
    planned: await first.add('Planned', first.rootId, plannedToday),
    done: await first.add('Done', first.rootId, plannedToday),
    noted: await first.add('Noted'),
  };
  await first.run(addOrUpdateTaskDetail(null, { note: '<p>Long</p>' }, ids.noted, 'Long'));
  await first.run(markComplete([ids.done], true));
  // The filter refers to tag t, and filters come before tags in the list of collections. A device
  // that has loaded two or three of them therefore knows the filter but not its tag.
  const criteria = [{ type: 'TAG', value: { list: ['t'], string: 'OR' } }];
  await first.put({ 'tags/t': { name: 'Tag' }, 'advancedFilters/f': { name: 'Filter', criteria } });
  // From here on the first device serves through its service and put; its store no longer needs
  // the data.
  first.dispatch(unloadAllData());
});
afterEach(() => first.service.documents.close());

/**
 * The order matters: the first test loads ever longer beginnings of this list, so tasks are there
 * in each case and events only in the last.
 */
const collections = ['tasks', 'advancedFilters', 'plans', 'tags', 'taskDetails', 'events'] as const;

/** All that the server has of the user. */
const readServer = async () => {
  const where = [['userId', '==', first.uid]] as const;
  const results = collections.map((collection) => first.service.readStored({ collection, where }));
  // Promise.all keeps the order of the queries, so place leads back to the collection: the tag t
  // ends up under the key tags/t.
  return Object.fromEntries(
    (await Promise.all(results)).flatMap(({ documents }, place) =>
      documents.map(({ id, data }) => [`${collections[place]}/${id}`, data]),
    ),
  );
};

/** A second device that has loaded no more than these collections when it loses the server. */
async function startWithout(loaded: readonly string[]) {
  const app = await startTestApp(storages);
  const { documents } = app.service;
  const { dispatch, getState } = app.store;
  await vi.waitFor(() => expect(getState().firebase.auth.uid).toBe(first.uid));
  // Resolves at the first snapshot that is not marked as unconfirmed, so what the device merely
  // assumes does not count as loaded. Later snapshots call resolve again without effect.
  const hear = (watch: (onSnapshot: (snapshot: { isUnconfirmed?: boolean }) => void) => unknown) =>
    new Promise<void>((resolve) => {
      watch(({ isUnconfirmed }) => !isUnconfirmed && resolve());
    });
  // These are awaited in each case, because the wait for getUser below happens offline and can
  // find just what was heard before.
  const own = [`users/${first.uid}`, `tasks/${first.rootId}`, `tasks/${first.inboxId}`];
  await Promise.all([
    ...own.map((path) => hear((onSnapshot) => documents.watchDocument(path, onSnapshot))),
    ...loaded.map((collection) =>
      hear((onSnapshot) =>
        documents.watchQuery({ collection, where: [['userId', '==', first.uid]] }, onSnapshot),
      ),
    ),
  ]);
  // The connection goes before followAccount starts the app's own listeners. The other way round,
  // they could fetch the collections that are meant to be lacking.
  app.service.setOnline(false);
  dispatch(followAccount());
  await vi.waitFor(() => expect(getUser(getState())).toBeTruthy());
  // The second call comes when the store has the user, and the wait after it is for the data.
  dispatch(followAccount());
  await vi.waitFor(() => expect(isAllDataLoaded(getState())).toBe(true));
  const reports: unknown[] = [];
  app.store.subscribe(() => {
    const { error } = getState().taskReducer;
    if (!error) return;
    reports.push(error.error?.message);
    // Clearing the error lets the next one be recorded separately, even with the same message. The
    // dispatch calls this subscriber again, which then returns at the check for an error.
    dispatch(setError(null));
  });
  return { ...app, dispatch, getState, reports };
}

type SecondDevice = Awaited<ReturnType<typeof startWithout>>;

/** All of them look at what may be missing, and none has a reason to change anything. */
async function tidy({ dispatch, getState }: SecondDevice): Promise<void> {
  for (const { id } of getTaskList(getState())) dispatch(openTaskDetail(id));
  await dispatch(checkDataValidityAndHandleTrashedItems());
  dispatch(loadAdvanceFilter('f'));
  const filter = getState().firestore.data.filters?.f;
  // When the load broke off after tasks there may be no filter to open. Otherwise its draft is
  // saved just as it was opened, which must not alter the stored filter.
  if (filter) await dispatch(saveDraft(openDraft(filter, first.rootId)));
  // A repair waits until nothing arrives, and then asks the server.
  await new Promise((resolve) => setTimeout(resolve, 2500));
}

test.each(collections.map((_name, place) => ({ loaded: collections.slice(0, place + 1) })))(
  'a load that broke off after $loaded changes nothing, with the server or without',
  async ({ loaded }) => {
    const before = await readServer();
    const second = await startWithout(loaded);
    await tidy(second);
    second.service.setOnline(true);
    await tidy(second);
    // Also where that is all that is new.
    await vi.waitFor(() => expect(isConfirmed(second.getState(), 'tags')).toBe(true));
    // Writes made offline reach the server after the reconnection. Comparing before the queue is
    // empty could miss a harmful one.
    await vi.waitFor(async () => expect(await second.service.documents.hasUnsentWrites()).toBe(false));
    expect(await readServer()).toEqual(before);
    expect(second.reports).toEqual([]);
    await second.service.documents.close();
  },
);

test('what the device lacks is neither replaced nor lost by a command, and comes back with the server', async () => {
  const before = await readServer();
  // With just tasks loaded, the device knows the tasks but neither the plan of Planned nor the
  // existing note of Noted.
  const second = await startWithout(['tasks']);
  const { dispatch, reports } = second;
  const commands = {
    complete: () => dispatch(markComplete([ids.planned], true)),
    reopen: () => dispatch(markComplete([ids.done], false)),
    note: () => dispatch(addOrUpdateTaskDetail(null, { note: '<p>Milk</p>' }, ids.noted, 'Milk')),
    copy: () => dispatch(duplicateTasks([ids.planned])),
  };
  for (const [name, give] of Object.entries(commands)) {
    // Offline, a command must answer false and leave exactly one message. splice(0) empties the
    // list for the next command, and the name shows which one failed.
    expect([name, await give(), reports.splice(0)]).toEqual([name, false, [AlertMessages.offlineMessage]]);
  }
  second.service.setOnline(true);
  await vi.waitFor(() => expect(second.getState().firestore.ordered.plans).toHaveLength(1));
  expect(await readServer()).toEqual(before);

  // The same commands now succeed, since the plans and notes they build on have arrived.
  for (const give of Object.values(commands)) expect(await give()).toBe(true);
  await dispatch(markComplete([ids.planned], false));
  await vi.waitFor(async () => {
    const after = Object.entries(await readServer());
    const plans = after.filter(([path]) => path.startsWith('plans/')).map(([, { taskId }]) => taskId);
    // Completing and reopening Planned must bring its plan back, as reopening does for Done.
    // arrayContaining leaves room for the plan of the copy.
    expect(plans).toEqual(expect.arrayContaining([ids.planned, ids.done]));
    const notes = after.filter(([path]) => path.startsWith('taskDetails/')).map(([, { note }]) => note);
    // A single entry proves that the new text replaced the old note in its document instead of
    // being stored beside it.
    expect(notes).toEqual(['<p>Milk</p>']);
  });
  await second.service.documents.close();
});

test('a task that has left the trash elsewhere is not deleted by a device that has not heard of it', async () => {
  const task = { name: 'Old', completed: false, ancestors: [first.rootId], parent: first.rootId };
  await first.put({ 'tasks/old': { ...task, inTrash: true, trashedAt: Date.now() - 15 * ONE_DAY } });
  const second = await startWithout(['tasks']);
  // The second device is offline by now and still holds the task as trashed 15 days ago, so the
  // housekeeping below decides on outdated data.
  await first.put({ 'tasks/old': { ...task, inTrash: false, trashedAt: null } });
  await second.dispatch(checkDataValidityAndHandleTrashedItems());
  second.service.setOnline(true);
  await vi.waitFor(() => expect(second.getState().firestore.data.tasks?.old?.inTrash).toBe(false));
  await vi.waitFor(async () => expect(await second.service.documents.hasUnsentWrites()).toBe(false));
  expect(await readServer()).toHaveProperty(['tasks/old'], expect.objectContaining({ inTrash: false }));
  await second.service.documents.close();
});
