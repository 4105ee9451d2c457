import { prepareQuery } from '@/platform/documents/query';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import type {
  DocumentQuery,
  DocumentSnapshot,
  Documents,
  QuerySnapshot,
  StoredDocument,
} from '@/platform/documents/types';
import type { Account } from './account';

interface Listener {
  readonly result: readonly StoredDocument[];
  readonly onSnapshot: (snapshot: QuerySnapshot) => void;
}

/** A database that delivers what it is told to, at once, so that only the app's own work is timed. */
export function createFeed(account: Account, uid: string) {
  const listeners = new Set<Listener>();
  let tasks = account.tasks;
  const { past, plans, tags } = account;
  const all: Readonly<Record<string, readonly StoredDocument[]>> = {
    tasks: [...tasks, ...past.tasks],
    plans,
    events: [...account.events, ...past.events],
    tags,
  };
  const answer = (query: DocumentQuery): readonly StoredDocument[] => {
    const { matches } = prepareQuery(query);
    return (all[query.collection] ?? []).filter(({ data }) => matches(data));
  };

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
      const listener = { result: answer(query), onSnapshot };
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    readDocument: async (path) => find(path),
    readQuery: refuse,
    hasUnsentWrites: async () => false,
    close: async () => {},
  };

  return {
    documents,
    deliverAll() {
      for (const { result, onSnapshot } of [...listeners]) {
        onSnapshot({ documents: result, changes: result.map((document) => ({ type: 'added', document })) });
      }
    },
    /** Gives a task another name; the answer delivers the snapshot. */
    changeTask(place: number, name: string): () => void {
      const former = tasks[place];
      if (!former) throw new Error(`There is no task ${place}.`);
      const document = { ...former, data: { ...former.data, name } };
      tasks = tasks.with(place, document);
      const snapshot: QuerySnapshot = { documents: tasks, changes: [{ type: 'modified', document }] };
      const [first] = account.tasks;
      const open = [...listeners].find(({ result }) => first && result.includes(first));
      return () => open?.onSnapshot(snapshot);
    },
  };
}
