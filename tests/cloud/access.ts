import { type FirebaseApp, initializeApp } from 'firebase/app';
import {
  connectFirestoreEmulator,
  type Firestore,
  initializeFirestore,
  memoryLocalCache,
  setLogLevel,
} from 'firebase/firestore';
import type { UncheckedWrite } from '@/platform/documents/batch';
import type { ServerAccess } from '@/platform/documents/embedded/types';
import { createFirebaseDocuments } from '@/platform/documents/firebase/documents';
import { MAX_BATCH_SIZE } from '@/platform/documents/types';

// It would report each refusal that a test asks for.
setLogLevel('silent');

export const openApp = (projectId: string): FirebaseApp => initializeApp({ projectId }, crypto.randomUUID());

/** "owner" is the emulator's word for a server, to which no rules apply. */
export function openFirestore(app: FirebaseApp, address: string, mockUserToken?: 'owner'): Firestore {
  const db = initializeFirestore(app, { localCache: memoryLocalCache() });
  const [host = '', port] = address.split(':');
  connectFirestoreEmulator(db, host, Number(port), { mockUserToken });
  return db;
}

/** The documents as the planning service's own servers get at them. */
export function openServerAccess(projectId: string, address: string): ServerAccess {
  const documents = createFirebaseDocuments(openFirestore(openApp(projectId), address, 'owner'));
  const { readDocument, readQuery } = documents;
  const batch = () => documents.batch();

  async function write(writes: readonly UncheckedWrite[]): Promise<void> {
    for (let start = 0; start < writes.length; start += MAX_BATCH_SIZE) {
      const part = batch();
      for (const each of writes.slice(start, start + MAX_BATCH_SIZE)) {
        if (each.type === 'delete') part.delete(each.path);
        else part[each.type](each.path, each.fields);
      }
      await part.commit();
    }
  }
  return {
    readDocument,
    readQuery,
    batch,
    async transact(userId, collections, work) {
      const read = async (collection: string) => {
        if (collection !== 'users') {
          return (await readQuery({ collection, where: [['userId', '==', userId]] })).documents;
        }
        const { id, data } = await readDocument(`users/${userId}`);
        return data ? [{ id, data }] : [];
      };
      const found = await Promise.all(collections.map(async (name) => [name, await read(name)] as const));
      const result = work(new Map(found));
      await write(result.writes);
      return result;
    },
  };
}
