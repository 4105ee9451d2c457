import type { FirebaseAuthInternal } from '@firebase/auth-interop-types';
import { Component } from '@firebase/component';
import { createMockUserToken } from '@firebase/util';
import { disableNetwork, enableNetwork, onSnapshotsInSync } from 'firebase/firestore';
import { inject } from 'vitest';
import { createEmbeddedAccounts, type EmbeddedAccounts } from '@/platform/accounts/embedded';
import { createBatch, type Write } from '@/platform/documents/batch';
import { createMemoryStorage } from '@/platform/documents/embedded/memoryStorage';
import { createFirebaseDocuments } from '@/platform/documents/firebase/documents';
import { readClientError } from '@/platform/documents/firebase/errors';
import { checkSize, commitWrites } from '@/platform/documents/firebase/writes';
import type { EmbeddedService } from '@/platform/embeddedService';
import { createConsoleReporter } from '@/platform/reports/console';
import { createEmbeddedServer } from '@/platform/server/embedded';
import { newAccountDocuments } from '@/start/newAccount';
import { schedulerRoutes } from '@/start/schedulerRoutes';
import { openApp, openFirestore, openServerAccess } from './access';

/** The rules refuse it, and with it all else in the batch. */
const forbidden = { type: 'delete', path: 'users/somebody-else' } as const;

/** Each has a project of its own on the emulator. */
export const createTestStorages = () => ({
  accountStorage: createMemoryStorage(),
  projectId: `flow-${crypto.randomUUID()}`,
});

/** The service that the flows run on, with a real Firestore server behind the cloud's own client. */
export function createTestService({ accountStorage, projectId }: ReturnType<typeof createTestStorages>) {
  let online = true;
  let refuses = false;
  let sendsEmail = false;
  const isOnline = () => online;

  const address = inject('firestore');
  const access = openServerAccess(projectId, address);
  const accounts = createEmbeddedAccounts({
    storage: accountStorage,
    isOnline,
    async prepareAccount(uid, email) {
      if ((await access.readDocument(`users/${uid}`)).data) return;
      const batch = access.batch();
      for (const [path, fields] of Object.entries(newAccountDocuments(uid, email))) batch.set(path, fields);
      await batch.commit();
    },
  });
  const app = openApp(projectId);
  const auth = createTokens(accounts, projectId);
  type Kind = ConstructorParameters<typeof Component>[2];
  const component = new Component('auth-internal', () => auth, 'PRIVATE' as Kind);
  Reflect.get(app, 'container').addComponent(component);
  const db = openFirestore(app, address);
  const documents = createFirebaseDocuments(db);
  const commit = (writes: readonly Write[]) =>
    commitWrites(db, refuses ? [...writes, forbidden] : writes).catch((error) => {
      throw readClientError(error);
    });

  const service: EmbeddedService = {
    app: { auth: () => accounts, analytics: notHere, files: notHere },
    documents: { ...documents, batch: () => createBatch(commit, checkSize) },
    server: createEmbeddedServer({
      documents: access,
      getOwnerOfToken: accounts.getOwnerOfToken,
      isOnline,
      sendsEmail: () => sendsEmail,
      routes: schedulerRoutes,
    }),
    reporter: createConsoleReporter(),
    setOnline(value) {
      // The client loses count where it is told the same twice.
      if (value !== online) void (value ? enableNetwork : disableNetwork)(db);
      online = value;
    },
    refuseWrites(refuse) {
      refuses = refuse;
    },
    sendEmail(value) {
      sendsEmail = value;
    },
  };
  return {
    ...service,
    /** Asks the server anew. On a busy machine the emulator keeps a change from those who listen, for good. */
    readStored: access.readQuery,
    /** The client tells its listeners in tasks of their own. */
    whenDelivered: () =>
      new Promise<void>((resolve) => {
        const stop = onSnapshotsInSync(db, () => {
          setTimeout(() => stop());
          setTimeout(resolve);
        });
      }),
  };
}

function notHere(): never {
  throw new Error('Only documents are kept here.');
}

/** How the client learns who is signed in: here from the embedded accounts. */
function createTokens(accounts: EmbeddedAccounts, projectId: string): FirebaseAuthInternal {
  type Listener = (token: string | null) => void;
  const listeners = new Set<Listener>();
  const getUid = () => accounts.currentUser?.uid ?? null;
  const getAccessToken = () => {
    const uid = getUid();
    return uid ? createMockUserToken({ sub: uid }, projectId) : null;
  };
  // Before the app, which asks for documents as soon as it hears of a user.
  accounts.onAuthStateChanged(() => {
    for (const listener of listeners) listener(getAccessToken());
  });
  return {
    getUid,
    async getToken() {
      const accessToken = getAccessToken();
      return accessToken ? { accessToken } : null;
    },
    addAuthTokenListener(listener: Listener) {
      listeners.add(listener);
      // Not within the call: the client then waits for the next one.
      queueMicrotask(() => listener(getAccessToken()));
    },
    removeAuthTokenListener: (listener: Listener) => void listeners.delete(listener),
  };
}
