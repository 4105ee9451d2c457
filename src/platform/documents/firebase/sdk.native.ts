import type { getApp } from '@react-native-firebase/app';
import { type Firestore, initializeFirestore } from '@react-native-firebase/firestore';

export {
  collection,
  type DocumentReference,
  type DocumentSnapshot,
  deleteField,
  doc,
  FieldPath,
  type Firestore,
  getDoc,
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
  where,
  writeBatch,
} from '@react-native-firebase/firestore';

export function openFirestore(app: ReturnType<typeof getApp>): Firestore {
  return initializeFirestore(app, { persistence: true });
}
