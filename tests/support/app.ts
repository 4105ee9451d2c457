import { freezeDocuments } from '@tests/support/frozen';
import { needingIndexes } from '@tests/support/indexes';
import { createTestService, createTestStorages } from '@tests/support/service';
import { ApiService } from '@/core/rest/apiService';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { createAppStore } from '@/core/store/createAppStore';
import { watchAccount } from '@/operations/account';
import type { ServerRequest } from '@/platform/server/types';
import type { ValueStorage } from '@/platform/storage/types';

export { createTestStorages };

/** For tests: the app without its screens, on a service that nobody has used yet. */
export async function startTestApp(storages = createTestStorages()) {
  const plain = createTestService(storages);
  const service = { ...plain, documents: needingIndexes(plain.documents) };
  const requests: ServerRequest[] = [];
  ApiService.connect({
    send(request) {
      requests.push(request);
      return service.server.send(request);
    },
  });
  const stored = new Map<string, unknown>();
  const storage: ValueStorage = {
    read: async (key) => stored.get(key),
    write: async (key, value) => void stored.set(key, value),
    remove: async (key) => void stored.delete(key),
  };
  for (const key of Object.keys(ShareCodeValues.unsubscribe)) ShareCodeValues.unsubscribe[key] = null;
  // The ids of an earlier test, or of the attempt before this one, can come again here.
  ShareCodeValues.deletedItemIds = [];
  const { store, persistor } = createAppStore({ ...service, storage });
  freezeDocuments(store);
  await persistor.whenRestored;
  store.dispatch(watchAccount());
  return {
    service,
    accounts: service.app.auth(),
    store,
    persistor,
    stored,
    storage,
    getRequests: (path: string) => requests.filter(({ url }) => url.includes(path)),
  };
}
