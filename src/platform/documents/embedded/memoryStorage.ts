import { createStagedStorage } from './stagedStorage';
import type { RecordStorage } from './storage';

/** Keeps its records as long as the object lives: several databases can share it, also one after another. */
export function createMemoryStorage(): RecordStorage {
  const stored = new Map<string, string>();
  return createStagedStorage({
    get: async (key) => stored.get(key),
    async list(prefix) {
      const found = [...stored].filter(([key]) => key.startsWith(prefix));
      return found.map(([key, value]) => ({ key, value })).sort((a, b) => (a.key < b.key ? -1 : 1));
    },
    async apply(writes) {
      for (const [key, value] of writes) {
        if (value === undefined) stored.delete(key);
        else stored.set(key, value);
      }
    },
    close: async () => {},
  });
}
