import type { FirebaseApp } from 'firebase/app';
import {
  connectFirestoreEmulator,
  type Firestore,
  initializeFirestore,
  persistentLocalCache,
  persistentMultipleTabManager,
} from 'firebase/firestore';

export {
  collection,
  type DocumentReference,
  type DocumentSnapshot,
  deleteField,
  disableNetwork,
  doc,
  enableNetwork,
  FieldPath,
  type Firestore,
  getDoc,
  getDocFromServer,
  getDocs,
  limit,
  onSnapshot,
  onSnapshotsInSync,
  orderBy,
  type Query,
  type QueryDocumentSnapshot,
  type QuerySnapshot,
  query,
  Timestamp,
  terminate,
  type WriteBatch,
  waitForPendingWrites,
  where,
  writeBatch,
} from 'firebase/firestore';

/** Documents and unsent writes stay in the browser's own database, which all tabs share. */
export function openFirestore(app: FirebaseApp): Firestore {
  const localCache = persistentLocalCache({ tabManager: persistentMultipleTabManager() });
  const db = initializeFirestore(app, { localCache });
  const [host, port] = (process.env.EXPO_PUBLIC_FIRESTORE_EMULATOR ?? '').split(':');
  if (host) connectFirestoreEmulator(db, host, Number(port));
  return db;
}
