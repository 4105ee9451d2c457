import { configureStore } from '@reduxjs/toolkit';
import type { OperationExtra } from '@/core/store/operation';
import { rootReducer } from '@/core/store/rootReducer';

const noService = (): never => {
  throw new Error('No service stands behind this store.');
};

/** The app's own store for tests, with nothing behind it. */
export function createTestStore() {
  const extraArgument: OperationExtra = {
    getFirebase: noService,
    getFirestore: noService,
    batch: (run) => run(),
  };
  return configureStore({
    reducer: rootReducer,
    middleware: (getDefault) => getDefault({ serializableCheck: false, thunk: { extraArgument } }),
  });
}
