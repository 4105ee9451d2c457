import type { FirestoreState, RootState, StoredDocuments } from '@/core/store/state';
import { createTestStore } from './store';

type Lists = { readonly [Key in keyof StoredDocuments]?: readonly StoredDocuments[Key][] };

/** The store's state once the listeners have delivered these documents. */
export function stateWith(ordered: Lists, state: RootState = createTestStore().getState()): RootState {
  const data = Object.fromEntries(
    Object.entries(ordered).map(([storeKey, documents]) => [
      storeKey,
      Object.fromEntries(documents.map((document) => [document.id, document])),
    ]),
  );
  const firestore: FirestoreState = {
    data: { ...state.firestore.data, ...data },
    ordered: { ...state.firestore.ordered, ...ordered },
  };
  return { ...state, firestore };
}
