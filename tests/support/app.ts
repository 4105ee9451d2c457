import { ApiService } from '@/core/rest/apiService';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { createAppStore } from '@/core/store/createAppStore';
import { watchAccount } from '@/operations/account';
import { createMemoryStorage } from '@/platform/documents/embedded/memoryStorage';
import { createEmbeddedService } from '@/platform/embeddedService';
import type { ServerRequest } from '@/platform/server/types';
import type { ValueStorage } from '@/platform/storage/types';
import { newAccountDocuments } from '@/start/newAccount';
import { schedulerRoutes } from '@/start/schedulerRoutes';

/** What several tabs, or one start of the app after another, have in common. */
export const createTestStorages = () => ({
  documentStorage: createMemoryStorage(),
  accountStorage: createMemoryStorage(),
});

/** For tests: the app without its screens, on an embedded service that nobody has used yet. */
export async function startTestApp(storages = createTestStorages()) {
  const service = createEmbeddedService({ ...storages, newAccountDocuments, routes: schedulerRoutes });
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
  const { store, persistor } = createAppStore({ ...service, storage });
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
