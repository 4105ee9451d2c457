/*
 * Runs the embedded database on a fake IndexedDB or in memory, to check what an app gets to see of
 * its documents. Several databases opened on one `browser` play tabs or successive runs, and they
 * share documents only through the storage. The present user sits in `userId`, which the tabs ask
 * for through a callback, so a test changes it by assignment. Writes go through batches, `watch`
 * records what listeners hear, and `asServer` looks past the cache at what has been acknowledged.
 * Databases listed in `tabs` are closed after the test.
 */
import { IDBFactory, IDBKeyRange } from 'fake-indexeddb';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { DocumentFields, DocumentQuery, Documents, QuerySnapshot } from '@/platform/documents/types';
import { type EmbeddedDatabase, openEmbeddedDatabase } from './database';
import { createIndexedDbStorage } from './indexedDbStorage';
import { createMemoryStorage } from './memoryStorage';

vi.stubGlobal('IDBKeyRange', IDBKeyRange);

const tasksOf = (userId: string): DocumentQuery => ({
  collection: 'tasks',
  where: [['userId', '==', userId]],
});
const refusal = { code: 'permission-denied', message: 'Missing or insufficient permissions.' };

let browser: IDBFactory;
let userId: string | null;
let tabs: EmbeddedDatabase[];
const log = vi.fn();

beforeEach(() => {
  browser = new IDBFactory();
  userId = 'ada';
  tabs = [];
  log.mockReset();
});
afterEach(() => Promise.all(tabs.map((tab) => tab.close())));

/** Another tab of the same browser, or the next run of the app. */
function openTab(online = true): EmbeddedDatabase {
  const storage = createIndexedDbStorage('documents', browser);
  const firstCollections = [['users'], ['tasks']];
  const tab = openEmbeddedDatabase({ storage, getUserId: () => userId, online, log, firstCollections });
  tabs.push(tab);
  return tab;
}

/**
 * The owner comes first, so `fields` can name another one. Only `batch` is asked for, which lets
 * `asServer` be passed as well.
 */
const set = (database: Pick<Documents, 'batch'>, path: string, fields: DocumentFields = {}) =>
  database
    .batch()
    .set(path, { userId: 'ada', ...fields })
    .commit();
const update = (database: Documents, path: string, changes: DocumentFields) =>
  database.batch().update(path, changes).commit();

/** What a listener was told, the latest last. */
function watch(database: Documents, query = tasksOf('ada')) {
  const snapshots: QuerySnapshot[] = [];
  const onError = vi.fn();
  const stop = database.watchQuery(query, (snapshot) => snapshots.push(snapshot), onError);
  // Undefined until the first answer, so an expected empty list is met only by a snapshot that has
  // come, not by silence.
  const names = () => snapshots.at(-1)?.documents.map(({ id, data }) => `${id}:${data.name}`);
  return {
    snapshots,
    onError,
    stop,
    names,
    shows: (...expected: string[]) => vi.waitFor(() => expect(names()).toEqual(expected)),
  };
}

test('a write made offline shows at once, survives a restart and is sent when the app is online again', async () => {
  const before = openTab(false);
  const settled = vi.fn();
  const shown = watch(before);
  await shown.shows();
  set(before, 'tasks/a', { name: 'one', createdAt: before.now() }).then(settled, settled);
  update(before, 'tasks/a', { name: 'two' }).then(settled, settled);
  // The commits planned a delivery as a microtask, which runs before this line continues. The
  // listener therefore hears of both writes without waiting for the storage.
  await Promise.resolve();
  expect(shown.names()).toEqual(['a:two']);
  await before.close();
  expect(settled).not.toHaveBeenCalled();

  const after = openTab(false);
  await watch(after).shows('a:two');
  // Reads the acknowledged records. The batches survived the restart, but only in the queue, which
  // `watch` takes into account and `asServer` does not.
  expect((await after.asServer.readDocument('tasks/a')).data).toBeUndefined();
  after.setOnline(true);
  await vi.waitFor(async () => {
    const { data } = await after.asServer.readDocument('tasks/a');
    expect(data).toEqual({
      userId: 'ada',
      name: 'two',
      createdAt: expect.objectContaining({ nanoseconds: expect.any(Number) }),
    });
  });
});

test('an offline write that is answered while its collection is read ahead stays in sight', async () => {
  const before = openTab(false);
  set(before, 'users/ada', { theme: 'DARK' }).catch(() => {});
  await before.close();

  const after = openTab(false);
  await after.hasUnsentWrites();
  await new Promise((done) => setTimeout(done, 20));
  after.userChanged();
  after.setOnline(true);
  await vi.waitFor(async () => expect((await after.asServer.readDocument('users/ada')).data).toBeDefined());
  const seen = vi.fn();
  // The first listener comes only now, after the server's answer. It must get the collection as it
  // was read ahead together with the change that followed, or the theme would be missing.
  after.watchDocument('users/ada', ({ data }) => seen(data?.theme));
  await vi.waitFor(() => expect(seen).toHaveBeenLastCalledWith('DARK'));
});

test('a refused batch is rolled back, and the later ones apply to what is then there', async () => {
  const database = openTab();
  await set(database, 'tasks/a', { name: 'old', count: 1 });
  // Owned by another user, so the deletion below is refused and takes the allowed rename in the
  // same batch with it.
  await database.asServer.batch().set('tasks/foreign', { userId: 'bob' }).commit();
  const shown = watch(database);
  await shown.shows('a:old');
  const old = shown.snapshots[0]?.documents[0];

  database.setOnline(false);
  const outcomes = [
    database.batch().update('tasks/a', { name: 'refused' }).delete('tasks/foreign').commit(),
    update(database, 'tasks/a', { count: 2 }),
    update(database, 'tasks/missing', { count: 2 }),
    set(database, 'tasks/b', { name: 'new' }),
  ];
  // Offline, the writes are shown as if they will be accepted. The update of `tasks/missing` finds
  // nothing to change and shows nothing.
  await shown.shows('a:refused', 'b:new');
  database.setOnline(true);
  const results = await Promise.allSettled(outcomes);
  expect(results).toMatchObject([
    { reason: refusal },
    { status: 'fulfilled' },
    { reason: { code: 'not-found', message: expect.stringContaining(refusal.message) } },
    { status: 'fulfilled' },
  ]);
  expect(shown.names()).toEqual(['a:old', 'b:new']);
  // The second batch was applied to what the refusal left: from name `old` and count 1 to name
  // `old` and count 2.
  expect(shown.snapshots.at(-1)?.documents[0]?.data.count).toBe(2);

  database.refuseWrites(true);
  const seen = shown.snapshots.at(-1)?.documents[0];
  await expect(update(database, 'tasks/a', { name: 'refused' })).rejects.toMatchObject(refusal);
  expect(shown.names()).toEqual(['a:old', 'b:new']);
  // After a rollback the listener gets the very same object as before, so a comparison by identity
  // sees no change. `old` differs because the count has gone from 1 to 2 since.
  expect(shown.snapshots.at(-1)?.documents[0]).toBe(seen);
  expect(old).not.toBe(seen);
});

// A row holds its title, whether ada may make the write, and the write itself. `set` fills in ada
// as the owner, so where it is refused over `tasks/bobs`, the document already there decides, not
// the new fields.
test.each<[string, boolean, (database: Documents) => Promise<void>]>([
  ['their user document', true, (database) => set(database, 'users/ada')],
  ["another user's user document", false, (database) => set(database, 'users/bob')],
  ["a document over another user's", false, (database) => set(database, 'tasks/bobs')],
  ["a change of another user's document", false, (database) => update(database, 'tasks/bobs', { name: '' })],
  ["the end of another user's document", false, (database) => database.batch().delete('tasks/bobs').commit()],
  ['a document for another user', false, (database) => set(database, 'tasks/new', { userId: 'bob' })],
  [
    'a document of theirs to another user',
    false,
    (database) => update(database, 'tasks/adas', { userId: 'bob' }),
  ],
  ['a document of theirs to nobody', false, (database) => database.batch().set('tasks/adas', {}).commit()],
  [
    'below a document of theirs',
    true,
    (database) => database.batch().set('tasks/adas/history/1', {}).commit(),
  ],
  ['below a document that is gone', true, (database) => set(database, 'tasks/gone/history/1')],
  ["below another user's document", false, (database) => set(database, 'tasks/bobs/history/1')],
])('rights to write: %s (%s)', async (_, allowed, write) => {
  const database = openTab();
  await database.asServer
    .batch()
    .set('tasks/adas', { userId: 'ada' })
    .set('tasks/bobs', { userId: 'bob' })
    .commit();
  if (allowed) await write(database);
  else await expect(write(database)).rejects.toMatchObject(refusal);
  userId = null;
  await expect(write(database)).rejects.toMatchObject(refusal);
});

test("a user reads nothing of another user's", async () => {
  const database = openTab();
  await database.asServer.batch().set('tasks/bobs', { userId: 'bob' }).set('users/bob', {}).commit();
  await expect(database.readQuery(tasksOf('bob'))).rejects.toMatchObject(refusal);
  // Without the condition on `userId` the query could reach documents of others, so it is refused
  // as a whole and not cut down to the user's own.
  await expect(database.readQuery({ collection: 'tasks' })).rejects.toMatchObject(refusal);
  await expect(database.readDocument('tasks/bobs')).rejects.toMatchObject(refusal);
  await expect(database.readDocument('users/bob')).rejects.toMatchObject(refusal);
  expect(await database.readDocument('tasks/missing')).toEqual({ id: 'missing', data: undefined });
  expect(await database.readDocument('users/ada')).toEqual({ id: 'ada', data: undefined });

  database.setOnline(false);
  // Offline, a document that the tab does not know may still exist, so the read that gave an empty
  // answer above now fails.
  await expect(database.readDocument('tasks/missing')).rejects.toMatchObject({ code: 'unavailable' });
});

test('when the user changes, the listeners of the former one end and the cache stays out of reach', async () => {
  const database = openTab(false);
  const adas = watch(database);
  void set(database, 'tasks/a', { name: 'secret' });
  await adas.shows('a:secret');

  // Nobody calls `userChanged` here: the next call has to notice the new user by itself.
  userId = 'bob';
  const bobs = watch(database, tasksOf('bob'));
  void set(database, 'tasks/b', { userId: 'bob', name: 'own' });
  await bobs.shows('b:own');
  expect(adas.names()).toEqual(['a:secret']);
  expect(adas.onError).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(refusal));
  await expect(database.readDocument('tasks/a')).rejects.toThrow();

  // Ada's batch still waits in the queue under her id, so it shows again when she returns.
  userId = 'ada';
  database.userChanged();
  await watch(database).shows('a:secret');
  await vi.waitFor(() => expect(bobs.onError).toHaveBeenCalledOnce());
});

test('tabs see and keep what the others write, and send what a closed one has left', async () => {
  const [one, two] = [openTab(), openTab()];
  const shown = [watch(one), watch(two)];
  await set(one, 'tasks/a', { name: 'shared' });
  expect((await two.readQuery(tasksOf('ada'))).documents).toHaveLength(1);
  // Forty different keys of one map, the odd ones written by `one`, the even ones by `two`. If a
  // write replaced the map or rested on an outdated copy, fewer than 40 would be left.
  const fields = Array.from({ length: 40 }, (_, index) => `counts.${index}`);
  await Promise.all(
    fields.map((field, index) => update(index % 2 ? one : two, 'tasks/a', { [field]: index })),
  );
  for (const { snapshots } of shown) {
    await vi.waitFor(() =>
      expect(Object.keys(snapshots.at(-1)?.documents[0]?.data.counts ?? {})).toHaveLength(fields.length),
    );
  }

  two.setOnline(false);
  // Stored but not answered, as `two` is offline. The online tab finds the batch in the shared
  // queue, shows it and has it answered.
  void set(two, 'tasks/b', { name: 'left behind' });
  await two.close();
  await shown[0]?.shows('a:shared', 'b:left behind');
  await vi.waitFor(async () => expect((await one.asServer.readDocument('tasks/b')).data).toBeDefined());
});

test('a tab that slept through many writes catches up and learns what became of its own', async () => {
  const storage = createMemoryStorage();
  const awake = openEmbeddedDatabase({ storage, getUserId: () => userId, log });
  await set(awake, 'tasks/a', { name: 'untouched' });
  // Its `subscribe` never calls back, so this tab hears nothing of the other's writes until it
  // turns to the storage itself.
  const asleep = openEmbeddedDatabase({
    storage: { ...storage, subscribe: () => () => {} },
    getUserId: () => userId,
    online: false,
    log,
  });
  tabs.push(awake, asleep);
  const shown = watch(asleep);
  await shown.shows('a:untouched');
  const untouched = shown.snapshots[0]?.documents[0];
  const outcomes = Promise.allSettled([
    set(asleep, 'tasks/b', { name: 'mine' }),
    update(asleep, 'tasks/c', {}),
  ]);
  // `awake` is online and has the sleeping tab's batches answered too: `tasks/b` is stored, and
  // the update of `tasks/c` is refused because that document does not exist yet.
  await vi.waitFor(async () => expect((await awake.readDocument('tasks/b')).data).toBeDefined());
  for (let count = 0; count < 250; count++) await set(awake, 'tasks/c', { name: String(count) });

  asleep.setOnline(true);
  expect(await outcomes).toMatchObject([{ status: 'fulfilled' }, { reason: { code: 'not-found' } }]);
  expect(shown.names()).toEqual(['a:untouched', 'b:mine', 'c:249']);
  // Catching up, even from so far behind, must keep the object of a document that did not change.
  expect(shown.snapshots.at(-1)?.documents[0]).toBe(untouched);
});

test('a listener answers after the call, also when there is nothing, and never once it is stopped', async () => {
  const database = openTab();
  const broken = vi.fn(() => {
    throw new Error('broken');
  });
  database.watchQuery(tasksOf('ada'), broken);
  const [shown, stopped] = [watch(database), watch(database)];
  // `late` is declared on the next line, which works because the callback does not run during the
  // call. At the first snapshot with a document it stops a listener that is due later in the same
  // delivery.
  const stopsOther = database.watchQuery(tasksOf('ada'), ({ documents }) => documents.length && late.stop());
  const late = watch(database);
  expect(shown.snapshots).toEqual([]);
  stopped.stop();
  await vi.waitFor(() => expect(shown.snapshots).toEqual([{ documents: [], changes: [] }]));

  void set(database, 'tasks/a', { name: 'one' });
  await shown.shows('a:one');
  // One that throws goes on hearing.
  expect(broken).toHaveBeenCalledTimes(2);
  stopsOther();
  // Only the empty snapshot: the stop in the middle of the second delivery took effect at once.
  expect(late.snapshots).toHaveLength(1);
  expect(stopped.snapshots).toEqual([]);
  expect(log).toHaveBeenCalledTimes(broken.mock.calls.length);

  log.mockReset();
  database.watchQuery({ collection: 'tasks' }, broken);
  await vi.waitFor(() =>
    expect(log).toHaveBeenCalledWith(expect.any(String), expect.objectContaining(refusal)),
  );
});

test('a write that the device cannot store fails and disappears again', async () => {
  const storage = createIndexedDbStorage('documents', browser);
  const write = vi.spyOn(storage, 'write');
  const database = openEmbeddedDatabase({ storage, getUserId: () => userId, log });
  tabs.push(database);
  await set(database, 'tasks/a', { name: 'kept' });
  const shown = watch(database);
  await shown.shows('a:kept');
  write.mockRejectedValueOnce(new Error('The disk is full.'));
  const lost = set(database, 'tasks/b', { name: 'lost' });
  await expect(lost).rejects.toMatchObject({ code: 'unavailable' });
  // Shown at once, then taken back: one document, two with the lost one, one again.
  expect(shown.snapshots.map(({ documents }) => documents.length)).toEqual([1, 2, 1]);
  await set(database, 'tasks/c', { name: 'next' });
  expect(shown.names()).toEqual(['a:kept', 'c:next']);
});

test('a transaction sees what its user has just written, stores any number of writes, and fails alone', async () => {
  const tab = openTab();
  const { asServer } = tab;
  await set(asServer, 'tasks/foreign', { userId: 'bob' });
  const listener = watch(tab);
  const copy = (path: string) => ({ type: 'set', path, fields: { userId: 'ada', name: 'copy' } }) as const;

  // All in one exchange.
  const failures = [
    asServer.transact('ada', [], () => {
      throw new Error('Broken');
    }),
    asServer.transact('ada', [], () => ({ writes: [copy('tasks/lost'), copy('tasks/foreign')] })),
  ];
  // Requested before `typed` is written, yet it sees that document, because an exchange answers
  // the users' batches before it runs the transactions.
  const copied = asServer.transact('ada', ['tasks'], (documents) => ({
    seen: documents.get('tasks')?.map(({ id }) => id),
    writes: Array.from({ length: 300 }, (_, index) => copy(`tasks/copy${index}`)),
  }));
  // Runs after the copies: 300 of them and `typed` make 301. `tasks/lost` is not among them, since
  // the refusal of `tasks/foreign` dropped that whole transaction.
  const next = asServer.transact('ada', ['tasks'], (found) => ({
    writes: [],
    count: found.get('tasks')?.length,
  }));
  const typed = set(tab, 'tasks/typed', { name: 'typed' });

  expect(await Promise.allSettled([...failures, typed, copied, next])).toMatchObject([
    { reason: { cause: { message: 'Broken' } } },
    { reason: refusal },
    { status: 'fulfilled' },
    { value: { seen: ['typed'] } },
    { value: { count: 301 } },
  ]);
  expect(listener.names()).toHaveLength(301);
});

test('a record that cannot be read costs what it held, and the log names it', async () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  const first = openTab();
  // A one-letter id hashes to its character code, so the three documents lie in groups 97, 98 and
  // 99, a record for each.
  for (const id of ['a', 'b', 'c']) await set(first, `tasks/${id}`, { name: id });
  await first.close();

  const storage = createIndexedDbStorage('documents', browser);
  const keys = await storage.write(async (records) => {
    const [spoiled, odd] = await records.list('documents/tasks//');
    records.put(spoiled?.key ?? '', '{"half');
    // Valid JSON with the owner `ada`, but 5 is no set of fields. The group is still readable, so
    // the log names the document's path and not the record's key.
    records.put(odd?.key ?? '', '[["b", ["ada", 5]]]');
    records.put('head', 'null}');
    return [spoiled?.key, 'tasks/b', 'head'];
  });
  await storage.close();

  const second = openTab();
  await watch(second).shows('c:c');
  // A group that could not be read counts as empty, so it can be written again.
  await set(second, 'tasks/a', { name: 'again' });
  await watch(second).shows('a:again', 'c:c');
  for (const key of keys)
    expect(report).toHaveBeenCalledWith(expect.stringContaining(`"${key}"`), expect.anything());
  report.mockRestore();
});
