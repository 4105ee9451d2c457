/*
 * Tests how chosen fields of the state are stored on the device and brought back at the next
 * start. A fake storage with delays stands for the device, and `start` plays one launch of the app
 * on it; launching twice on the same storage is a restart. Time is faked, so the order of reads,
 * writes and removals is decided by the milliseconds given here.
 */
import { legacy_createStore } from '@reduxjs/toolkit';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ValueStorage } from '@/platform/storage/types';
import { ActionType } from './actionTypes';
import { rootReducer } from './rootReducer';
import { createPersistor, restorable } from './snapshot';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Writing takes longer than removing, so that a careless order shows. */
function createStorage(initial?: unknown) {
  const device = { value: initial, writes: 0, refuse: false };
  // `refuse` is looked at only after the delay and before `act`, so a refused call leaves the
  // stored value as it was.
  const call = async (duration: number, act = () => {}) => {
    await new Promise((resolve) => setTimeout(resolve, duration));
    if (device.refuse) throw new Error('The device is full.');
    act();
  };
  const storage: ValueStorage = {
    read: async () => {
      await call(100);
      return device.value;
    },
    write: (_key, value) => {
      // Copied at the time of the call, so a change made to the object during the 300 ms cannot
      // slip into what is stored.
      const copy = structuredClone(value);
      return call(300, () => {
        device.value = copy;
        device.writes += 1;
      });
    },
    remove: () =>
      call(100, () => {
        device.value = undefined;
      }),
  };
  return { device, storage };
}

/**
 * Does not wait for the restoring, so a test can act while the device is still reading.
 */
function start(storage: ValueStorage) {
  const store = legacy_createStore(restorable(rootReducer));
  const failures: unknown[] = [];
  const persistor = createPersistor(store, storage, (error) => failures.push(error));
  const expand = (id: string) =>
    store.dispatch({ type: ActionType.TOGGLE_EXPAND_COLLAPSE, payload: { expanded: { [id]: id } } });
  const loadUser = (id: string) =>
    store.dispatch({ type: ActionType.LOAD_USER_DATA_SUCCESS, payload: { id } });
  return { store, persistor, failures, expand, loadUser };
}

async function startAndWait(storage: ValueStorage) {
  const app = start(storage);
  // 100 ms is just what the read takes; without moving the clock `whenRestored` would never
  // settle.
  await vi.advanceTimersByTimeAsync(100);
  await app.persistor.whenRestored;
  return app;
}

/**
 * Long enough for a pending write to begin and for its 300 ms to pass.
 */
const settle = () => vi.advanceTimersByTimeAsync(5000);

test('a restart brings back the kept fields and no others', async () => {
  const { device, storage } = createStorage();
  const first = await startAndWait(storage);
  first.expand('a');
  first.loadUser('u');
  first.store.dispatch({ type: ActionType.SET_FILTER, payload: { lastFilter: 'TODAY' } });
  await settle();
  first.store.dispatch({ type: ActionType.SET_FILTER, payload: { lastFilter: 'INBOX' } });
  await settle();
  // The changes before the first wait were joined into one write, and `lastFilter`, which is not a
  // kept field, caused none.
  expect(device.writes).toBe(1);

  const { store } = await startAndWait(storage);
  await settle();
  const { authReducer, taskTreeReducer, filterReducer } = store.getState();
  expect([authReducer.user, taskTreeReducer.expanded]).toEqual([{ id: 'u' }, { a: 'a' }]);
  expect(filterReducer.lastFilter).toBe('TREE');
  // Restoring changes the state too, but must not write back what was just read.
  expect(device.writes).toBe(1);
});

test('what changes while the device is reading is newer than what it reads', async () => {
  const { device, storage } = createStorage({
    taskTreeReducer: { expanded: { old: 'old' } },
    authReducer: { user: { id: 'u' } },
  });
  const { store, persistor, expand } = start(storage);
  // Happens before the 100 ms of the read are over. The stored `expanded` must then lose against
  // it, while the untouched user is still restored.
  expand('new');
  await persistor.flush();
  // Flushing before the read has ended writes nothing, as the stored user is not known yet and
  // could be lost.
  expect(device.writes).toBe(0);

  await settle();
  expect(store.getState().taskTreeReducer.expanded).toEqual({ new: 'new' });
  expect(store.getState().authReducer.user).toEqual({ id: 'u' });
  expect(device.value).toEqual({
    taskTreeReducer: { expanded: { new: 'new' } },
    authReducer: { user: { id: 'u' } },
  });
});

// `before` is the time from the change to the purge. At 0 the write has not begun; after 650 ms it
// is under way, and its 300 ms could end after a removal that takes only 100.
test.each([
  { situation: 'waiting', before: 0 },
  { situation: 'running', before: 650 },
])('a purge outlives a $situation write, and storing goes on afterwards', async ({ before }) => {
  const { device, storage } = createStorage();
  const { store, persistor, expand, loadUser } = await startAndWait(storage);
  loadUser('u');
  await vi.advanceTimersByTimeAsync(before);
  const purged = persistor.purge();
  await settle();
  await purged;
  expect(device.value).toBeUndefined();

  // Still the old user's state: only what is new may be stored.
  expand('a');
  await settle();
  // No `authReducer` here: user u is still in the state but was purged, and the next write must
  // not bring it back.
  expect(device.value).toEqual({ taskTreeReducer: { expanded: { a: 'a' } } });

  store.dispatch({ type: ActionType.SIGNOUT_SUCCESS });
  loadUser('v');
  await settle();
  expect(device.value).toMatchObject({ authReducer: { user: { id: 'v' } } });
});

test('a refusing device fails the purge and reports the write, which is made up for later', async () => {
  const { device, storage } = createStorage();
  const { persistor, failures, expand, loadUser } = await startAndWait(storage);
  device.refuse = true;
  loadUser('u');
  await settle();
  expect(failures).toHaveLength(1);

  device.refuse = false;
  expand('a');
  await settle();
  // Only `expanded` changed since the failure, yet the user must be stored as well, because the
  // failed write still owes it.
  expect(device.value).toMatchObject({ authReducer: { user: { id: 'u' } } });

  device.refuse = true;
  // The expectation is attached before the clock moves, so the rejection already has a handler
  // when it happens.
  const purged = expect(persistor.purge()).rejects.toThrow('full');
  await settle();
  await purged;
});

// The last two rows have the outer shape of a snapshot but wrong types inside, so each field has
// to be checked by itself.
test.each([
  ['a text', 'x'],
  ['null', null],
  ['a slice of another form', { authReducer: 'x', settings: { theme: 'dark' } }],
  [
    'fields of another form',
    { taskTreeReducer: { expanded: null }, authReducer: { breadCrumbsStack: {}, user: [] } },
  ],
])('%s in place of a snapshot leaves the initial state', async (_, value) => {
  const { store } = await startAndWait(createStorage(value).storage);
  expect(store.getState()).toEqual(rootReducer(undefined, { type: 'START' }));
});

test('a tab stores only the fields that it changed', async () => {
  const { device, storage } = createStorage({ taskTreeReducer: { expanded: { old: 'old' } } });
  // Both tabs have read the old value before either writes. The second still holds `old` in its
  // state and must not put it back over the first tab's `a` when it stores its user.
  const [first, second] = [await startAndWait(storage), await startAndWait(storage)];
  first.expand('a');
  await settle();
  second.loadUser('u');
  await settle();
  expect(device.value).toEqual({
    taskTreeReducer: { expanded: { a: 'a' } },
    authReducer: { user: { id: 'u' } },
  });
});
