import { startTestTab, type TestTab } from '@tests/support/tab';
import { beforeEach, expect, test, vi } from 'vitest';
import type { AdvancedFilter, CalendarEvent, Plan, Task, TaskDetails } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { integrityError } from '@/data/persistence/check';
import { type ChangeSet, createUpdateObject, type FirestoreOperation } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { signOut } from '@/operations/account';
import { writeChanges } from '@/operations/frame';

let tab: TestTab;
beforeEach(async () => {
  tab = await startTestTab();
});

const task = (id: string, changes: Partial<Task>, method: FirestoreOperation = 'UPDATE') =>
  createUpdateObject<Task>({ id }, method === 'ADD' ? { userId: tab.uid, ...changes } : changes, method);
const plan = (id: string, taskId: string, method: FirestoreOperation, changes: Partial<Plan> = {}) =>
  createUpdateObject<Plan>(
    { id, taskId },
    method === 'ADD' ? { userId: tab.uid, ...changes } : changes,
    method,
  );
const event = (id: string, changes: Partial<CalendarEvent>, method: FirestoreOperation = 'UPDATE') =>
  createUpdateObject<CalendarEvent>(
    { id },
    method === 'ADD' ? { userId: tab.uid, ...changes } : changes,
    method,
  );

const read = async (path: string) => (await tab.service.documents.readDocument(path)).data;
const store = (documents: Record<string, object>) => {
  const batch = tab.service.documents.batch();
  for (const [path, fields] of Object.entries(documents)) batch.set(path, { userId: tab.uid, ...fields });
  return batch.commit();
};
const getTask = (id: string) => tab.store.getState().firestore.data.tasks?.[id];
const told = () => tab.reports.map(({ type, error }) => [type, error?.message]);

test('a change shows at once, and is called saved when the server has it', async () => {
  tab.service.setOnline(false);
  const write = tab.write({ tasks: { a: task('a', { name: 'A' }, 'ADD') }, info: 'New task added.' });
  await vi.waitFor(() => expect(getTask('a')?.name).toBe('A'));
  expect(told()).toEqual([]);
  tab.service.setOnline(true);
  await write;
  expect(told()).toEqual([['INFO', 'New task added.']]);
});

test('what a check refuses is written not even in part', async () => {
  await store({ 'tasks/a': {} });
  const b = task('b', {}, 'ADD');
  const refused: [ChangeSet, string][] = [
    [{ tasks: { b, a: task('a', { parent: 'a' }) } }, ServiceMessages.errorSetParentWithSelf],
    [{ tasks: { b }, plans: { p: plan('p', 'a', 'ADD') } }, integrityError],
  ];
  for (const [changes, text] of refused) await expect(tab.write(changes)).rejects.toBe(text);
  expect(await read('tasks/b')).toBeUndefined();
  expect(told()).toEqual([
    ['FATAL_ERROR', ServiceMessages.errorSetParentWithSelf],
    ['LOGICAL_ERROR', integrityError],
  ]);
});

test('a refused change set is written without what is gone', async () => {
  await store({ 'tasks/a': {}, 'events/trashed': { inTrash: true }, 'plans/p': { taskId: 'gone' } });
  const filter = createUpdateObject<AdvancedFilter>({ id: 'f' }, { userId: tab.uid }, 'ADD');
  const note = createUpdateObject<TaskDetails>({ id: 'n' }, { userId: tab.uid, taskId: 'a' }, 'ADD');
  await tab.write({
    tasks: { gone: task('gone', { name: 'X' }), a: task('a', { name: 'A' }), b: task('b', {}, 'ADD') },
    plans: { p: plan('p', 'gone', 'UPDATE', { end: '2026-03-10' }), q: plan('q', 'a', 'UPDATE') },
    events: {
      trashed: event('trashed', { inTrash: false }),
      ofGone: event('ofGone', { taskId: 'gone' }, 'ADD'),
    },
    taskDetails: { n: note },
    filters: { f: filter },
    info: 'Saved.',
  });
  expect(await read('tasks/a')).toMatchObject({ name: 'A' });
  expect(await read('events/trashed')).toMatchObject({ inTrash: false });
  for (const path of ['tasks/b', 'taskDetails/n', 'filters/f']) expect(await read(path)).toBeDefined();
  for (const path of ['tasks/gone', 'plans/q', 'events/ofGone']) expect(await read(path)).toBeUndefined();
  expect(await read('plans/p')).not.toHaveProperty('end');
  expect(told()).toEqual([['INFO', 'Saved.']]);
});

test('a second refusal is told once, with the warning behind it', async () => {
  tab.service.refuseWrites(true);
  const write = tab.write({ tasks: { a: task('a', {}, 'ADD') }, warning: 'Late.', info: 'Saved.' });
  await expect(write).rejects.toThrow('Missing or insufficient permissions.');
  expect(told()).toEqual([
    ['FATAL_ERROR', 'Missing or insufficient permissions.'],
    ['WARING', 'Late.'],
  ]);
});

test('a refused deletion does not keep later changes from being written', async () => {
  await store({ 'tasks/a': {} });
  tab.service.refuseWrites(true);
  await expect(tab.write({ tasks: { a: task('a', {}, 'DELETE') } })).rejects.toThrow();
  tab.service.refuseWrites(false);
  await tab.write({ tasks: { a: task('a', { name: 'A' }) } });
  expect(await read('tasks/a')).toMatchObject({ name: 'A' });
});

test('a second attempt leaves later changes as they are', async () => {
  await store({ 'tasks/a': {} });
  const first = tab.write({
    tasks: { gone: task('gone', {}), a: task('a', { name: 'First', shortNote: 'First' }) },
  });
  const second = tab.write({ tasks: { a: task('a', { name: 'Second' }) } });
  await Promise.all([first, second]);
  expect(await read('tasks/a')).toMatchObject({ name: 'Second', shortNote: 'First' });
});

test('a second attempt undoes no change that comes just before it', async () => {
  await store({ 'tasks/a': {} });
  const { documents } = tab.service;
  const ask = documents.readDocument;
  const names: unknown[] = [];
  for (let ticks = 0; ticks < 12; ticks++) {
    let second: Promise<void> | undefined;
    vi.spyOn(documents, 'readDocument').mockImplementationOnce(async (path) => {
      const answer = await ask(path);
      void (async () => {
        for (let tick = 0; tick < ticks; tick++) await Promise.resolve();
        second = tab.write({ tasks: { a: task('a', { name: 'Second' }) } });
      })();
      return answer;
    });
    await tab.write({ tasks: { gone: task('gone', {}), a: task('a', { name: 'First' }) } });
    await second;
    names.push((await read('tasks/a'))?.name);
  }
  expect(new Set(names)).toEqual(new Set(['Second']));
});

test('a plan that is written at the second attempt joins the list that was made meanwhile', async () => {
  await store({ 'tasks/a': { completed: false } });
  await vi.waitFor(() => expect(getTask('a')).toBeDefined());
  const planned = (id: string) => ({
    tasks: { a: task('a', { zentConfig: { plans: [id] } }) },
    plans: { [id]: plan(id, 'a', 'ADD') },
  });
  const { documents } = tab.service;
  const ask = documents.readDocument;
  vi.spyOn(documents, 'readDocument').mockImplementationOnce(async (path) => {
    tab.service.refuseWrites(false);
    await tab.write(planned('q'));
    return ask(path);
  });
  tab.service.refuseWrites(true);
  await tab.write(planned('p'));
  expect(await read('tasks/a')).toMatchObject({ zentConfig: { plans: ['q', 'p'] } });
});

test('an event filed under a task keeps its link when the task also moves it into another zone', async () => {
  await store({
    'tasks/a': { completed: false, fixedEventId: 'e' },
    'events/e': { end: new Date().toISOString() },
  });
  await vi.waitFor(() => expect(tab.store.getState().firestore.data.events?.e).toBeDefined());
  await tab.write({
    tasks: { a: task('a', { zentConfig: { budgetZoneId: 'z' } }) },
    events: { e: event('e', { taskId: 'a', budgetZoneId: 'other' }) },
  });
  expect(await read('events/e')).toMatchObject({ taskId: 'a', budgetZoneId: 'z' });
});

test('deleted plans stay in the history of their task, the one that ends last as the newest', async () => {
  await store({
    'tasks/a': { completed: false, zentConfig: { plans: ['p', 'q'] } },
    'plans/p': { taskId: 'a', end: '2026-03-10', schedulingOutcome: { status: 'SCHEDULED' } },
    'plans/q': { taskId: 'a', end: '2026-03-12' },
  });
  await vi.waitFor(() => expect(tab.store.getState().firestore.data.plans?.q).toBeDefined());
  await tab.write({
    tasks: { a: task('a', { zentConfig: { plans: [], completed: true, completedAt: 1 } }) },
    plans: { p: plan('p', 'a', 'DELETE'), q: plan('q', 'a', 'DELETE') },
  });
  const { documents } = await tab.service.documents.readQuery({
    collection: 'tasks/a/planHistory',
    where: [
      ['userId', '==', tab.uid],
      ['taskId', '==', 'a'],
    ],
    orderBy: { field: 'updatedAt', descending: true },
  });
  const common = {
    ...{ userId: tab.uid, taskId: 'a', lastAction: 'COMPLETE', updatedAt: expect.any(Number) },
    ...{ completedAt: 1, removedIds: ['p', 'q'] },
  };
  expect(documents.map(({ data }) => data)).toEqual([
    { ...common, planId: 'q', end: '2026-03-12' },
    { ...common, planId: 'p', end: '2026-03-10' },
  ]);
});

test('batches hold 250 operations, and a task goes with its plans', async () => {
  const sizes: number[] = [];
  const { documents } = tab.service;
  const open = documents.batch;
  vi.spyOn(documents, 'batch').mockImplementation(() => {
    const batch = open();
    const place = sizes.push(0) - 1;
    const { set } = batch;
    batch.set = (path, fields) => {
      sizes[place] = (sizes[place] ?? 0) + 1;
      return set(path, fields);
    };
    return batch;
  });
  const ids = Array.from({ length: 251 }, (_, index) => `t${index}`);
  await tab.write({ tasks: Object.fromEntries(ids.map((id) => [id, task(id, {}, 'ADD')])) });
  const planned = ids.slice(0, 84).map((id) => `x${id}`);
  await tab.write({
    tasks: Object.fromEntries(
      planned.map((id) => [id, task(id, { zentConfig: { plans: [id, `${id}b`] } }, 'ADD')]),
    ),
    plans: Object.fromEntries(
      planned.flatMap((id) => [id, `${id}b`].map((planId) => [planId, plan(planId, id, 'ADD')])),
    ),
  });
  expect(sizes).toEqual([250, 1, 249, 3]);
});

test('nobody hears of the writes of whoever was signed in before', async () => {
  tab.service.setOnline(false);
  const write = tab.write({ tasks: { a: task('a', {}, 'ADD') }, info: 'Saved.' });
  await tab.store.dispatch(signOut());
  tab.service.setOnline(true);
  // The cloud's client sends it when its owner is back.
  await Promise.race([write, new Promise((resolve) => setTimeout(resolve, 500))]);
  expect(told()).toEqual([]);
});

const { errorItemIsGone, errorParentIsGone } = ServiceMessages;
const texts = { info: 'Saved.', warning: 'Late.' };
const command = (changes: ChangeSet, about?: readonly string[]) =>
  tab.store.dispatch(
    writeChanges(
      { ...changes, ...texts },
      { successType: 'UPDATE_TASK_SUCCESS', errorType: 'UPDATE_TASK_ERROR', about },
    ),
  );

test.each([
  { how: 'by somebody else', isKnown: false },
  { how: 'here', isKnown: true },
])('a command fails where its document or the parent was deleted $how', async ({ isKnown }) => {
  await store({ 'tasks/a': { name: 'A' }, ...(isKnown && { 'tasks/gone': {} }) });
  if (isKnown) await tab.write({ tasks: { gone: task('gone', {}, 'DELETE') } });
  const gone = task('gone', { name: 'X' });
  const a = task('a', { name: 'B' });
  const below = (parent: string) => ({ parent, ancestors: [parent] });
  const subtree = { sub: task('sub', below('b'), 'ADD'), b: task('b', below('gone'), 'ADD') };
  const cases: [ChangeSet, readonly string[] | undefined, string, string][] = [
    [{ tasks: { gone } }, undefined, errorItemIsGone, 'A'],
    [{ tasks: { gone, a } }, ['gone'], errorItemIsGone, 'A'],
    [{ tasks: { ...subtree, a } }, undefined, errorParentIsGone, 'A'],
    [{ tasks: { a: task('a', { name: 'B', ...below('gone') }) } }, undefined, errorParentIsGone, 'A'],
    // Of a selection, the others are changed all the same.
    [{ tasks: { gone, a } }, ['gone', 'a'], errorItemIsGone, 'B'],
  ];
  for (const [changes, about, text, name] of cases) {
    tab.reports.length = 0;
    expect(command(changes, about)).toBe(!isKnown);
    await vi.waitFor(() => expect(told()).toEqual([['LOGICAL_ERROR', text]]));
    expect(await read('tasks/a')).toMatchObject({ name });
    for (const id of ['gone', 'b', 'sub']) expect(await read(`tasks/${id}`)).toBeUndefined();
  }
  tab.reports.length = 0;
  await tab.write({ tasks: { gone, a: task('a', { name: 'C' }) }, info: 'Saved.' }, ['a']);
  expect(told()).toEqual([['INFO', 'Saved.']]);
});

test('no batch of many subtasks is stored without their parent', async () => {
  const ids = Array.from({ length: 600 }, (_, index) => `t${index}`);
  const tasks = Object.fromEntries(ids.map((id) => [id, task(id, { parent: 'parent' }, 'ADD')]));
  await expect(tab.write({ tasks })).rejects.toBe(errorParentIsGone);
  for (const id of ['t0', 't300', 't599']) expect(await read(`tasks/${id}`)).toBeUndefined();
  await store({ 'tasks/parent': {} });
  await tab.write({ tasks });
  expect(await read('tasks/t599')).toMatchObject({ parent: 'parent' });
});

test('a command answers at once whether the checks of the write passed', () => {
  expect(command({ tasks: { a: task('a', {}, 'ADD') } })).toBe(true);
  expect(command({ tasks: { a: task('a', { parent: 'a' }) } })).toBe(false);
  expect(command({ plans: { p: plan('p', 'a', 'ADD') } })).toBe(false);
});

test('only a completion that passes its checks counts as the last one', async () => {
  await store({ 'tasks/a': { completed: false } });
  await vi.waitFor(() => expect(getTask('a')).toBeDefined());
  const complete = (completed: boolean, fields: Partial<Task> = {}) =>
    tab.write({ tasks: { a: task('a', { zentConfig: { completed }, ...fields }) } });
  await expect(complete(true, { parent: 'a' })).rejects.toBe(ServiceMessages.errorSetParentWithSelf);
  expect(ShareCodeValues.lastCompletedTask).toBeNull();
  const completion = complete(true);
  expect(ShareCodeValues.lastCompletedTask).toMatchObject({ id: 'a', zentConfig: { completed: true } });
  const undo = complete(false);
  expect(ShareCodeValues.lastCompletedTask).toBeNull();
  await Promise.all([completion, undo]);
});
