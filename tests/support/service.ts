import { createMemoryStorage } from '@/platform/documents/embedded/memoryStorage';
import { createEmbeddedService } from '@/platform/embeddedService';
import { newAccountDocuments } from '@/start/newAccount';
import { schedulerRoutes } from '@/start/schedulerRoutes';

/** What several tabs, or one start of the app after another, have in common. */
export const createTestStorages = () => ({
  documentStorage: createMemoryStorage(),
  accountStorage: createMemoryStorage(),
});

/** The service that the flows run on. `tests/cloud` has another in its place. */
export function createTestService(storages: ReturnType<typeof createTestStorages>) {
  const service = createEmbeddedService({ ...storages, newAccountDocuments, routes: schedulerRoutes });
  return {
    ...service,
    /** What the server has, whatever this client has heard. */
    readStored: service.documents.readQuery,
    /** Resolves once the listeners have heard of what was written before. Here that takes no more than a few turns. */
    whenDelivered: async () => {},
  };
}
