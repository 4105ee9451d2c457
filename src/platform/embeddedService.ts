import { createEmbeddedAccounts } from './accounts/embedded';
import { noAnalytics } from './analytics/none';
import { openEmbeddedDatabase } from './documents/embedded/database';
import type { RecordStorage } from './documents/embedded/storage';
import type { DocumentPath } from './documents/types';
import { createEmbeddedFiles } from './files/embedded';
import { createConsoleReporter } from './reports/console';
import { createEmbeddedServer } from './server/embedded';
import type { Routes } from './server/embeddedRoutes';
import type { Service } from './types';

export interface EmbeddedServiceOptions {
  readonly documentStorage: RecordStorage;
  /** Collections to read once somebody is signed in, before anybody listens to them: one group after another. */
  readonly firstCollections?: readonly (readonly string[])[];
  /** Apart from the documents, so that nobody can read a password's hash as one. */
  readonly accountStorage: RecordStorage;
  /** What a new account begins with. The same account always gets the same paths. */
  readonly newAccountDocuments: (uid: string, email: string | null) => Readonly<Record<DocumentPath, object>>;
  /** Endpoints besides the built-in ones, or in their place. */
  readonly routes?: Routes;
}

export interface EmbeddedService extends Service {
  /** Offline, writes wait on the device and requests fail. */
  setOnline(online: boolean): void;
  refuseWrites(refuse: boolean): void;
  /** Lets registrations succeed, as they do where e-mail can be sent. */
  sendEmail(send: boolean): void;
}

/** The whole service inside the app: no network, no account anywhere, all data on the device. */
export function createEmbeddedService(options: EmbeddedServiceOptions): EmbeddedService {
  let online = true;
  let sendsEmail = false;
  const isOnline = () => online;
  const getUserId = () => accounts.currentUser?.uid ?? null;

  const documents = openEmbeddedDatabase({
    storage: options.documentStorage,
    firstCollections: options.firstCollections,
    getUserId,
  });

  const accounts = createEmbeddedAccounts({
    storage: options.accountStorage,
    isOnline,
    async prepareAccount(uid, email) {
      // All documents come in one batch, so the user's own stands for all of them.
      if ((await documents.asServer.readDocument(`users/${uid}`)).data) return;
      const batch = documents.asServer.batch();
      for (const [path, fields] of Object.entries(options.newAccountDocuments(uid, email))) {
        batch.set(path, fields);
      }
      await batch.commit();
      // This is the account's only copy.
      options.documentStorage.protect?.();
    },
  });
  accounts.onAuthStateChanged(() => documents.userChanged());

  const files = createEmbeddedFiles({ storage: options.documentStorage, getUserId, isOnline });

  return {
    app: { auth: () => accounts, analytics: noAnalytics, files: () => files },
    documents,
    server: createEmbeddedServer({
      documents: documents.asServer,
      getOwnerOfToken: accounts.getOwnerOfToken,
      isOnline,
      sendsEmail: () => sendsEmail,
      routes: options.routes,
    }),
    reporter: createConsoleReporter(),
    setOnline(value) {
      online = value;
      documents.setOnline(value);
    },
    refuseWrites: documents.refuseWrites,
    sendEmail(value) {
      sendsEmail = value;
    },
  };
}
