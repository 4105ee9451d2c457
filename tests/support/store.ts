import { configureStore } from '@reduxjs/toolkit';
import type { OperationExtra } from '@/core/store/operation';
import { rootReducer } from '@/core/store/rootReducer';

const noService = (): never => {
  throw new Error('No service stands behind this store.');
};

/** The app's own store for tests, with nothing behind it but what the test gives. */
export function createTestStore(getFirestore: OperationExtra['getFirestore'] = noService) {
  const extraArgument: OperationExtra = {
    getFirebase: noService,
    getFirestore,
    batch: (run) => run(),
  };
  return configureStore({
    reducer: rootReducer,
    middleware: (getDefault) =>
      getDefault({
        serializableCheck: false,
        // A date remembers what it has looked up about its time zone.
        immutableCheck: { ignoredPaths: ['applicationReducer.calendarCurrentDate'] },
        thunk: { extraArgument },
      }),
  });
}
