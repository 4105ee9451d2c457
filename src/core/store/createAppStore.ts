import { configureStore } from '@reduxjs/toolkit';
import { Logger } from '@/core/logging/logger';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Platform } from '@/platform/types';
import { keepErrorsMoving } from './errors';
import type { OperationExtra } from './operation';
import { rootReducer } from './rootReducer';
import { accountChanged } from './serviceSlices';
import { createPersistor, restorable } from './snapshot';

/** Called once for the life of the app. Restoring the stored fields begins at once. */
export function createAppStore({ app, documents, storage }: Pick<Platform, 'app' | 'documents' | 'storage'>) {
  const extraArgument: OperationExtra = {
    getFirebase: () => app,
    getFirestore: () => documents,
    // React itself joins the redraws of one synchronous run.
    batch: (run) => run(),
  };
  const store = configureStore({
    reducer: restorable(rootReducer),
    // Both checks walk through the whole state after every action.
    middleware: (getDefault) =>
      getDefault({ serializableCheck: false, immutableCheck: false, thunk: { extraArgument } }),
    devTools: __DEV__,
  });
  keepErrorsMoving(store);
  const persistor = createPersistor(store, storage, (error) =>
    Logger.logError('createPersistor', null, 'store_snapshot_failed', { error }),
  );
  ShareCodeValues.firebase = app;
  ShareCodeValues.persistor = persistor;
  app.auth().onAuthStateChanged((user) => store.dispatch(accountChanged(user?.uid)));
  return { store, persistor };
}
