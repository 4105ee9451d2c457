import { createTestStorages, startTestApp } from '@tests/support/app';
import { beforeEach, expect, test, vi } from 'vitest';
import { getSuggestionCount, getTrees, getUser, isAllDataLoaded } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { followAccount, signIn, signOut } from '@/operations/account';
import { databaseError } from '@/platform/documents/errors';
import { getAllPlans } from '@/queries/plans';
import { find } from '@/queries/tasks';

type App = Awaited<ReturnType<typeof startTestApp>>;

const ann = { email: 'ann@example.com', password: 'a' };
const bob = { email: 'bob@example.com', password: 'b' };

let storages: ReturnType<typeof createTestStorages>;
let app: App;
beforeEach(async () => {
  storages = createTestStorages();
  app = await startTestApp(storages);
});

const seen = (check: (state: RootState) => unknown) =>
  vi.waitFor(() => expect(check(app.store.getState())).toBeTruthy());

/** Signs in and starts the load, as the main component does. */
async function enter(credentials = ann): Promise<string> {
  const { uid } = (await app.store.dispatch(signIn(credentials))).user;
  await seen((state) => getUser(state)?.id === uid && state.firebase.auth.uid === uid);
  app.store.dispatch(followAccount());
  return uid;
}

const taskOf = (uid: string) => ({
  userId: uid,
  name: 'Call the garage',
  parent: `${uid}Root`,
  ancestors: [`${uid}Root`],
  order: 1,
  completed: false,
  zentConfig: { plans: ['p'] },
});

test('a load that begins before the sign-in has ended goes on', async () => {
  const { signInWithEmailAndPassword } = app.accounts;
  vi.spyOn(app.accounts, 'signInWithEmailAndPassword').mockImplementationOnce(async (...credentials) => {
    const result = await signInWithEmailAndPassword(...credentials);
    await seen(({ firebase }) => firebase.auth.uid);
    app.store.dispatch(followAccount());
    await seen(getUser);
    app.store.dispatch(followAccount());
    return result;
  });
  await app.store.dispatch(signIn(ann));
  await seen(isAllDataLoaded);
});

test('documents arrive, change and vanish, outlive a restart, and never reach somebody else', async () => {
  const uid = await enter();
  await seen(isAllDataLoaded);
  const { documents } = app.service;
  const owned = { userId: uid };
  const rootId = `${uid}Root`;
  documents
    .batch()
    .set('tasks/t', taskOf(uid))
    .set('plans/p', { ...owned, taskId: 't' })
    .set('tags/g', owned)
    .set('budgets/z', owned)
    .set('filters/f', owned)
    .commit();
  await seen((state) => getTrees(state)[0]?.items.t && getAllPlans(state).length === 1);
  await seen(({ firestore: { data } }) => data.tags?.g && data.budgets?.z && data.filters?.f);
  const before = app.store.getState();

  await documents
    .batch()
    .update('tasks/t', { name: 'Done', completed: true, completedAt: Date.now() })
    .commit();
  await seen((state) => state.firestore.data.completedTasks?.t?.name === 'Done');
  const after = app.store.getState();
  expect(getTrees(after)[0]?.items.t?.data.fireStoreData.name).toBe('Done');
  expect(find(rootId, after)).toBe(find(rootId, before));
  expect(getTrees(after)[0]?.items[rootId]).toBe(getTrees(before)[0]?.items[rootId]);

  await documents
    .batch()
    .update(`users/${uid}`, { schedulingInfo: { suggestionCount: 3 } })
    .commit();
  await seen(getSuggestionCount);
  await app.persistor.flush();
  const first = app;
  app = await startTestApp(storages);
  await seen((state) => state.firebase.auth.uid === uid);
  app.store.dispatch(followAccount());
  await seen(getUser);
  app.store.dispatch(followAccount());
  await seen((state) => isAllDataLoaded(state) && getTrees(state)[0]?.items.t);
  expect(getSuggestionCount(app.store.getState())).toBe(3);
  await app.service.documents.batch().delete('tasks/t').commit();
  await seen((state) => !state.firestore.data.completedTasks?.t);
  await first.service.documents.close();

  await app.store.dispatch(signOut());
  await enter(bob);
  await seen(isAllDataLoaded);
  const { user, breadCrumbsStack } = app.store.getState().authReducer;
  expect(user?.email).toBe(bob.email);
  expect(breadCrumbsStack).toEqual([]);
  expect(JSON.stringify(app.store.getState())).not.toContain(uid);
  await app.persistor.flush();
  expect(JSON.stringify([...app.stored])).not.toContain(uid);
});

test('neither a missing root nor an inbox that cannot be read keeps the rest from loading', async () => {
  vi.spyOn(app.service.documents, 'readDocument')
    .mockResolvedValueOnce({ id: 'root', data: undefined })
    .mockRejectedValueOnce(new Error('No connection.'));
  await enter();
  await seen(isAllDataLoaded);
});

test('a refused query is told, keeps nothing else from loading and is asked again', async () => {
  const { documents } = app.service;
  const ask = documents.watchQuery;
  const refused = vi.spyOn(documents, 'watchQuery').mockImplementation((query, onSnapshot, onError) => {
    if (query.collection !== 'plans' && query.collection !== 'events') return ask(query, onSnapshot, onError);
    setTimeout(() => onError?.(databaseError('unknown', 'The query requires an index.')));
    return () => {};
  });
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true });
  await enter();
  await seen(isAllDataLoaded);
  await seen((state) => state.taskReducer.error);
  const { error } = app.store.getState().taskReducer;
  expect(error?.error?.message).toContain('could not load your plans, calendar.');

  refused.mockImplementation(ask);
  vi.advanceTimersByTime(30_000);
  await seen(({ firestore: { ordered } }) => ordered.plans && ordered.events);
  vi.useRealTimers();
});

test('whoever is signed in and has lost the data on the device is told so', async () => {
  const { user } = await app.accounts.signInWithEmailAndPassword(ann.email, ann.password);
  const watch = vi.spyOn(app.service.documents, 'watchDocument');
  watch.mockImplementation((_path, onSnapshot) => {
    setTimeout(() => onSnapshot({ id: user.uid, data: undefined }));
    return () => {};
  });
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true });
  await seen((state) => state.firebase.auth.uid);
  app.store.dispatch(followAccount());
  await vi.advanceTimersByTimeAsync(11_000);
  expect(app.store.getState().taskReducer.error?.error?.message).toContain('could not be found');
  vi.useRealTimers();
});

test('while the root is being read, news of the user start nothing twice, and a sign-out ends the load', async () => {
  const { documents } = app.service;
  const watchQuery = vi.spyOn(documents, 'watchQuery');
  const answers: (() => void)[] = [];
  const read = vi
    .spyOn(documents, 'readDocument')
    .mockImplementation(
      (path) => new Promise((resolve) => answers.push(() => resolve({ id: path, data: undefined }))),
    );
  const answer = () => answers.splice(0).forEach((give) => void give());

  const uid = await enter();
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2));
  await documents.batch().update(`users/${uid}`, { firstName: 'Ann' }).commit();
  await seen((state) => getUser(state)?.firstName === 'Ann');
  expect(watchQuery).not.toHaveBeenCalled();
  answer();
  await seen(isAllDataLoaded);
  expect(watchQuery).toHaveBeenCalledTimes(10);

  await app.store.dispatch(signOut());
  await enter(bob);
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(4));
  await app.store.dispatch(signOut());
  answer();
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(watchQuery).toHaveBeenCalledTimes(10);
});
