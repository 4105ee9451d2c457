import { startTestTab, type TestTab } from '@tests/support/tab';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getDaysFromNow, ONE_DAY } from '@/core/dates';
import {
  checkDataValidityAndHandleTrashedItems,
  checkTaskPlansAndFixInconsistency,
} from '@/operations/tasks/housekeeping';
import { setTrash } from '@/operations/tasks/trash';

let tab: TestTab;
beforeEach(async () => {
  tab = await startTestTab();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
});
afterEach(() => void vi.useRealTimers());

const read = async (path: string) => (await tab.service.documents.readDocument(path)).data;
const getData = () => tab.store.getState().firestore.data;

async function store(documents: Record<string, object>) {
  const batch = tab.service.documents.batch();
  for (const [path, fields] of Object.entries(documents)) batch.set(path, { userId: tab.uid, ...fields });
  await batch.commit();
  const keys = Object.keys(documents).map((path) => path.split('/'));
  await vi.waitFor(() => {
    for (const [kind, id = ''] of keys) {
      if (kind === 'tasks' || kind === 'plans') expect(getData()[kind]?.[id]).toBeDefined();
    }
  });
}

const task = (fields: object = {}) => ({ name: 'Task', completed: false, ancestors: [], ...fields });

test('a plan that arrives after its task stays in the list', async () => {
  await store({ 'tasks/t': task({ zentConfig: { plans: ['p'] } }) });
  const check = tab.store.dispatch(checkTaskPlansAndFixInconsistency('t'));
  await vi.advanceTimersByTimeAsync(900);
  await store({ 'plans/p': { taskId: 't' } });
  await vi.advanceTimersByTimeAsync(2000);
  await check;
  expect(await read('tasks/t')).toEqual({ userId: tab.uid, ...task({ zentConfig: { plans: ['p'] } }) });
});

test('the plan of an appointment follows its event, which another client has moved', async () => {
  const tomorrow = getDaysFromNow(1);
  const times = (start: string, end: string) => ({
    start: `${tomorrow}T${start}:00`,
    end: `${tomorrow}T${end}:00`,
  });
  await store({
    'tasks/t': task({ zentConfig: { plans: ['p'] }, duration: { remainingTime: 60 } }),
    'plans/p': { taskId: 't', type: 'FIXED', duration: { remainingTime: 60 }, ...times('15:00', '16:00') },
    'events/e': {
      taskId: 't',
      planId: 'p',
      type: 'DYNAMIC',
      completed: false,
      pinned: true,
      ...times('17:00', '18:30'),
    },
  });
  const check = tab.store.dispatch(checkTaskPlansAndFixInconsistency('t'));
  await vi.advanceTimersByTimeAsync(2000);
  await check;
  await vi.waitFor(async () =>
    expect(await read('plans/p')).toMatchObject({
      ...times('17:00', '18:30'),
      duration: { remainingTime: 90 },
    }),
  );
  expect(await read('tasks/t')).toMatchObject({ duration: { remainingTime: 90 } });
});

test('a task that is restored while the notes are read stays, with its note', async () => {
  const trashed = task({ inTrash: true, trashedAt: Date.now() - 15 * ONE_DAY, shortNote: 'Long ago' });
  await store({ 'tasks/old': trashed, 'tasks/back': trashed, 'taskDetails/n': { taskId: 'back' } });
  const { documents } = tab.service;
  const readQuery = documents.readQuery.bind(documents);
  vi.spyOn(documents, 'readQuery').mockImplementation(async (query) => {
    if (query.collection !== 'taskDetails') return readQuery(query);
    tab.store.dispatch(setTrash(['back'], false));
    await vi.waitUntil(() => getData().tasks?.back?.inTrash === false);
    return readQuery(query);
  });
  await tab.store.dispatch(checkDataValidityAndHandleTrashedItems());
  await vi.waitUntil(() => !getData().tasks?.old);
  expect(await read('tasks/back')).toMatchObject({ inTrash: false });
  expect(await read('taskDetails/n')).toBeDefined();
});

test('one run repairs all plan lists after a single wait, and empties the trash', async () => {
  const trashed = { inTrash: true, trashedAt: Date.now() - 15 * ONE_DAY };
  await store({
    'tasks/a': task({ zentConfig: { plans: ['gone'] } }),
    'tasks/b': task(),
    'tasks/below': task({ parent: 'b', ancestors: ['b'] }),
    'plans/pa': { taskId: 'a' },
    'plans/pb': { taskId: 'b' },
    'tasks/old': task({ ...trashed, shortNote: 'Long ago' }),
    'tasks/belowOld': task({ parent: 'old', ancestors: ['old'] }),
    'plans/po': { taskId: 'belowOld' },
    'taskDetails/n': { taskId: 'old' },
  });
  const run = tab.store.dispatch(checkDataValidityAndHandleTrashedItems());
  await vi.advanceTimersByTimeAsync(1900);
  await run;
  await vi.waitFor(async () => {
    expect(await read('tasks/a')).toMatchObject({ zentConfig: { plans: ['pa'] } });
    expect(await read('tasks/b')).toMatchObject({ zentConfig: { plans: ['pb'] } });
    expect(await read('tasks/below')).toMatchObject({ inheritedConfigs: { plans: ['pb'] } });
  });
  for (const path of ['tasks/old', 'tasks/belowOld', 'plans/po', 'taskDetails/n']) {
    expect(await read(path)).toBeUndefined();
  }
});
