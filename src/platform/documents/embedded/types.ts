import type { UncheckedWrite } from '@/platform/documents/batch';
import type {
  DocumentBatch,
  DocumentPath,
  DocumentQuery,
  DocumentSnapshot,
  Documents,
  QuerySnapshot,
  StoredDocument,
} from '@/platform/documents/types';
import type { RecordStorage } from './storage';

export interface EmbeddedDatabaseOptions {
  readonly storage: RecordStorage;
  /** Who is signed in. The database asks before it answers and before it delivers. */
  readonly getUserId: () => string | null;
  /** Whether writes are sent from the start; true when left out. */
  readonly online?: boolean;
  /** Collections to read once somebody is signed in, before anybody listens to them: one group after another. */
  readonly firstCollections?: readonly (readonly string[])[];
  /** Told of failures that no caller hears of: a failed query without a handler, a callback that throws. */
  readonly log?: (message: string, error: unknown) => void;
}

/** One user's documents, by collection. */
export type UserDocuments = ReadonlyMap<string, readonly StoredDocument[]>;

/** What work on a user's documents comes to. */
export interface Worked {
  readonly writes: readonly UncheckedWrite[];
}

/** The server's own access: no rights are checked, and only acknowledged documents are seen. */
export interface ServerAccess {
  readDocument(path: DocumentPath): Promise<DocumentSnapshot>;
  readQuery(query: DocumentQuery): Promise<QuerySnapshot>;
  /** Takes effect at its commit or not at all, also while the client is offline. */
  batch(): DocumentBatch;
  /**
   * Hands the user's documents to `work` and stores its writes, however many, before anybody else can write.
   * It sees every batch that a client committed before, unless that waits offline. Resolves once stored.
   */
  transact<Result extends Worked>(
    userId: string,
    collections: readonly string[],
    work: (documents: UserDocuments) => Result,
  ): Promise<Result>;
}

/** The document database that lives on the device. */
export interface EmbeddedDatabase extends Documents {
  readonly asServer: ServerAccess;
  /** Offline, writes wait in the device's storage and their promises stay open. */
  setOnline(online: boolean): void;
  /** While set, the server refuses every write that this tab sends it. */
  refuseWrites(refuse: boolean): void;
  /** Call it when somebody signed in or out: the listeners of the former user end at once. */
  userChanged(): void;
}
