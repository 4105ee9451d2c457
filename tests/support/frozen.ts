import type { Store } from '@reduxjs/toolkit';
import type { RootState } from '@/core/store/state';

/** Screens and rules share each stored document: whoever changes one in place fails the test run. */
export function freezeDocuments(store: Store<RootState>): void {
  const freezeAll = () => Object.values(store.getState().firestore.ordered).forEach(freeze);
  store.subscribe(freezeAll);
}

/** What is frozen has nothing new in it. */
function freeze(value: unknown): void {
  if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return;
  Object.freeze(value);
  Object.values(value).forEach(freeze);
}
