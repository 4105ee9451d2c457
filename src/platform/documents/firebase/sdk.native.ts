import type { getApp } from '@react-native-firebase/app';
import {
  connectFirestoreEmulator,
  type Firestore,
  initializeFirestore,
} from '@react-native-firebase/firestore';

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
} from '@react-native-firebase/firestore';

export function openFirestore(app: ReturnType<typeof getApp>): Firestore {
  const db = initializeFirestore(app, { persistence: true });
  const [host, port] = (process.env.EXPO_PUBLIC_FIRESTORE_EMULATOR ?? '').split(':');
  if (host) connectFirestoreEmulator(db, host, Number(port));
  return db;
}
