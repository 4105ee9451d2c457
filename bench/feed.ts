import { timestampFromMillis } from '@/platform/documents/timestamp';
import type {
  DocumentQuery,
  DocumentSnapshot,
  Documents,
  QuerySnapshot,
  StoredDocument,
} from '@/platform/documents/types';
import type { Account } from './account';

type OnSnapshot = (snapshot: QuerySnapshot) => void;

/** A database that delivers what it is told to, at once, so that only the app's own work is timed. */
export function createFeed(account: Account, uid: string) {
  const listeners = new Map<string, OnSnapshot>();
  let tasks = account.tasks;

  const keyOf = ({ collection, where = [] }: DocumentQuery) =>
    where.some(([field, , value]) => field === 'completed' && value === true) ? 'completedTasks' : collection;
  const refuse = (): never => {
    throw new Error('The benchmark writes nothing.');
  };
  const find = (path: string): DocumentSnapshot => {
    const id = path.slice(path.indexOf('/') + 1);
    return { id, data: id === uid ? account.user : tasks.find((task) => task.id === id)?.data };
  };

  const documents: Documents = {
    needsNetwork: false,
    newId: () => 'new',
    now: () => timestampFromMillis(Date.now()),
    batch: refuse,
    watchDocument(path, onSnapshot) {
      // Never inside the subscribing call.
      queueMicrotask(() => onSnapshot(find(path)));
      return () => {};
    },
    watchQuery(query, onSnapshot) {
      const key = keyOf(query);
      listeners.set(key, onSnapshot);
      return () => {
        if (listeners.get(key) === onSnapshot) listeners.delete(key);
      };
    },
    readDocument: async (path) => find(path),
    readQuery: refuse,
    hasUnsentWrites: async () => false,
    close: async () => {},
  };

  return {
    documents,
    deliverAll() {
      const all: Record<string, readonly StoredDocument[]> = {
        tasks,
        plans: account.plans,
        events: account.events,
        tags: account.tags,
      };
      for (const [key, onSnapshot] of [...listeners]) {
        const loaded = all[key] ?? [];
        onSnapshot({ documents: loaded, changes: loaded.map((document) => ({ type: 'added', document })) });
      }
    },
    /** Gives a task another name; the answer delivers the snapshot. */
    changeTask(place: number, name: string): () => void {
      const former = tasks[place];
      if (!former) throw new Error(`There is no task ${place}.`);
      const document = { ...former, data: { ...former.data, name } };
      tasks = tasks.with(place, document);
      const snapshot: QuerySnapshot = { documents: tasks, changes: [{ type: 'modified', document }] };
      return () => listeners.get('tasks')?.(snapshot);
    },
  };
}
