import type { Reducer, Store, UnknownAction } from '@reduxjs/toolkit';
import type { ValueStorage } from '@/platform/storage/types';
import type { RootState } from './state';

/**
 * Keeps chosen fields of the store on the device from one start of the app to the next. A component that
 * waits for them hands `subscribe` and `isRestored` to `useSyncExternalStore`.
 */
export interface Persistor {
  /** Settles once the stored fields are back in the store, also when there were none. */
  readonly whenRestored: Promise<void>;
  isRestored(): boolean;
  /** Calls back when restoring has ended. */
  subscribe(onRestored: () => void): () => void;
  /** Writes at once what still waits: for a page that closes or an app that leaves the screen. */
  flush(): Promise<void>;
  /**
   * Removes the stored fields and cancels queued writes of them. Only what changes afterwards is stored
   * again, so the old values cannot come back. Rejects when the device refuses.
   */
  purge(): Promise<void>;
}

type SliceName = keyof RootState;

const keep = <Slice extends SliceName>(slice: Slice, ...fields: (keyof RootState[Slice] & string)[]) =>
  fields.map((field) => ({ slice, field, read: (state: RootState): unknown => state[slice][field] }));

const keptFields = [
  ...keep('mobileApplicationReducer', 'appOpeningStartPage'),
  ...keep('authReducer', 'breadCrumbsStack', 'user'),
  ...keep('applicationReducer', 'expandedExpansionPanels'),
  ...keep('calendarReducer', 'accounts'),
  ...keep('filterReducer', 'toggleFilter'),
  ...keep('taskReducer', 'rootAndInboxList', 'taskPropsForDetailSnippet'),
  ...keep('taskTreeReducer', 'expanded'),
  ...keep('favoriteReducer', 'expandedFavorite'),
];

const STORAGE_KEY = 'root';
/** Changes come in bursts, and a snapshot can hold thousands of open rows. */
const WRITE_DELAY = 500;

interface RestoredField {
  readonly slice: SliceName;
  readonly field: string;
  readonly value: unknown;
}

const RESTORED = 'SNAPSHOT_RESTORED';

const isRestoredAction = (action: UnknownAction): action is { type: string; fields: RestoredField[] } =>
  action.type === RESTORED;

function layOver(state: RootState, fields: readonly RestoredField[]): RootState {
  let next = state;
  for (const { slice, field, value } of fields) {
    next = { ...next, [slice]: { ...next[slice], [field]: value } };
  }
  return next;
}

/** Lets the persistor put stored fields back into the state. */
export const restorable =
  (reducer: Reducer<RootState>): Reducer<RootState> =>
  (state, action) =>
    state && isRestoredAction(action) ? layOver(state, action.fields) : reducer(state, action);

/** Starts restoring at once. The store's reducer has to be `restorable` and its state the initial one. */
export function createPersistor(
  store: Store<RootState>,
  storage: ValueStorage,
  reportFailure: (error: unknown) => void,
): Persistor {
  const fields = keptFields.map((kept) => ({
    ...kept,
    value: kept.read(store.getState()),
    /** This tab has changed the field since it last wrote or purged. */
    isChanged: false,
  }));
  const listeners = new Set<() => void>();
  let isRestored = false;
  let purges = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let lastCall: Promise<unknown> = Promise.resolve();

  /** The storage promises no order, and a late write must not bring back what was removed. */
  function inOrder(call: () => Promise<void>): Promise<void> {
    const result = lastCall.then(call);
    lastCall = result.catch(() => {});
    return result;
  }

  function cancelWrite() {
    clearTimeout(timer);
    timer = undefined;
  }

  function write(): Promise<void> {
    cancelWrite();
    return inOrder(async () => {
      const changed = fields.filter(({ isChanged }) => isChanged);
      if (changed.length === 0) return;
      const purgesBefore = purges;
      const values = new Map(changed.map((kept) => [kept, kept.value]));
      for (const kept of changed) kept.isChanged = false;
      try {
        // The other fields stay as they are stored: another tab may have changed them.
        const stored = await storage.read(STORAGE_KEY);
        const snapshot: Record<string, Record<string, unknown>> = {};
        for (const kept of fields) {
          const { slice, field } = kept;
          const value = values.has(kept) ? values.get(kept) : memberOf(memberOf(stored, slice), field);
          if (value !== undefined) snapshot[slice] = { ...snapshot[slice], [field]: value };
        }
        await storage.write(STORAGE_KEY, snapshot);
      } catch (error) {
        if (purges === purgesBefore) for (const kept of changed) kept.isChanged = true;
        throw error;
      }
    });
  }

  function scheduleWrite() {
    const hasChanges = fields.some(({ isChanged }) => isChanged);
    if (isRestored && hasChanges) timer ??= setTimeout(() => write().catch(reportFailure), WRITE_DELAY);
  }

  store.subscribe(() => {
    const state = store.getState();
    for (const kept of fields) {
      const value = kept.read(state);
      if (value === kept.value) continue;
      kept.value = value;
      kept.isChanged = true;
    }
    scheduleWrite();
  });

  async function restore() {
    const stored = await storage.read(STORAGE_KEY).catch(reportFailure);
    const restored = fields.filter((kept) => {
      const value = memberOf(memberOf(stored, kept.slice), kept.field);
      // What changed while the device was reading is newer than what it read.
      if (kept.isChanged || !isLike(kept.value, value)) return false;
      kept.value = value;
      return true;
    });
    if (restored.length > 0) {
      store.dispatch({
        type: RESTORED,
        fields: restored.map(({ slice, field, value }): RestoredField => ({ slice, field, value })),
      });
    }
    isRestored = true;
    scheduleWrite();
    for (const listener of listeners) listener();
  }
  const whenRestored = restore();

  return {
    whenRestored,
    isRestored: () => isRestored,
    subscribe(onRestored) {
      listeners.add(onRestored);
      return () => listeners.delete(onRestored);
    },
    async flush() {
      if (isRestored) await write();
    },
    async purge() {
      await whenRestored;
      cancelWrite();
      purges += 1;
      for (const kept of fields) kept.isChanged = false;
      await inOrder(() => storage.remove(STORAGE_KEY));
    },
  };
}

const memberOf = (value: unknown, name: string): unknown =>
  typeof value === 'object' && value !== null ? Reflect.get(value, name) : undefined;

/** A stored value of another form than the field's initial one was not written by this app. */
const isLike = (initial: unknown, value: unknown): boolean =>
  value === null
    ? initial === null
    : typeof value === typeof initial && Array.isArray(value) === Array.isArray(initial);
