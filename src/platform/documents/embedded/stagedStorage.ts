import type { ReadableRecords, RecordStorage, WritableRecords } from './storage';

/** Records that only this process uses. No value among the writes: the record goes. */
export interface RecordStore extends ReadableRecords {
  /** All of the writes or none. */
  apply(writes: ReadonlyMap<string, string | undefined>): Promise<void>;
  close(): Promise<void>;
}

/**
 * Makes transactions of a simple store: one runs after another, and what it writes is kept aside until it
 * succeeds.
 */
export function createStagedStorage(store: RecordStore): RecordStorage {
  const subscribers = new Set<() => void>();
  let last: Promise<unknown> = Promise.resolve();

  function transaction<T>(work: (records: WritableRecords) => Promise<T>): Promise<T> {
    const outcome = last.then(async () => {
      const writes = new Map<string, string | undefined>();
      const result = await work(stage(store, writes));
      if (writes.size > 0) {
        await store.apply(writes);
        for (const notify of [...subscribers]) notify();
      }
      return result;
    });
    last = outcome.catch(() => {});
    return outcome;
  }

  return {
    read: transaction,
    write: transaction,
    subscribe(onWrite) {
      subscribers.add(onWrite);
      return () => subscribers.delete(onWrite);
    },
    async close() {
      await last;
      await store.close();
    },
  };
}

function stage(store: ReadableRecords, writes: Map<string, string | undefined>): WritableRecords {
  return {
    get: async (key) => (writes.has(key) ? writes.get(key) : store.get(key)),
    async list(prefix) {
      const stored = await store.list(prefix);
      const staged = [...writes].filter(([key]) => key.startsWith(prefix));
      if (staged.length === 0) return stored;
      const found = new Map<string, string | undefined>(stored.map(({ key, value }) => [key, value]));
      for (const [key, value] of staged) found.set(key, value);
      const records = [...found].flatMap(([key, value]) => (value === undefined ? [] : { key, value }));
      return records.sort((a, b) => (a.key < b.key ? -1 : 1));
    },
    put: (key, value) => writes.set(key, value),
    delete: (key) => writes.set(key, undefined),
  };
}
