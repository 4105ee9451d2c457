/** An instant as the database stores it. Two timestamps of the same instant are equal by value. */
export interface Timestamp {
  readonly seconds: number;
  readonly nanoseconds: number;
  toDate(): Date;
  toMillis(): number;
  isEqual(other: Timestamp): boolean;
}

export type DocumentValue =
  | null
  | boolean
  | number
  | string
  | Timestamp
  | readonly DocumentValue[]
  | { readonly [field: string]: DocumentValue };

export type DocumentFields = { readonly [field: string]: DocumentValue };

/** A path alternates collections and ids: "tasks/abc", "tasks/abc/planHistory/xyz". */
export type DocumentPath = string;

export interface StoredDocument {
  readonly id: string;
  readonly data: DocumentFields;
}

interface Answer {
  /** The device has answered alone: what is missing here may lie on the server, and what is here may be old. */
  readonly isUnconfirmed?: boolean;
}

export interface DocumentSnapshot extends Answer {
  readonly id: string;
  /** No value when the document does not exist. */
  readonly data: DocumentFields | undefined;
}

export interface DocumentChange {
  readonly type: 'added' | 'modified' | 'removed';
  readonly document: StoredDocument;
}

/**
 * The whole result of a query, and how it differs from the one delivered before.
 * A document that did not change keeps its object from one snapshot to the next:
 * memoised selectors and cheap redraws rest on that.
 */
export interface QuerySnapshot extends Answer {
  readonly documents: readonly StoredDocument[];
  readonly changes: readonly DocumentChange[];
}

/** "in": equal to one of the listed values, which are `MAX_LISTED_VALUES` at most. */
export type Comparison = '==' | 'in' | '<' | '<=' | '>' | '>=';
export type Condition = readonly [field: string, comparison: Comparison, value: DocumentValue];

export interface DocumentQuery {
  /** "tasks", or a sub-collection such as "tasks/abc/planHistory". */
  readonly collection: string;
  /** Joined by AND. Ranges may stand on one field only. */
  readonly where?: readonly Condition[];
  /** Without an order, results come by the range field and then the id, or by the id alone. */
  readonly orderBy?: { readonly field: string; readonly descending?: boolean };
  readonly limit?: number;
  /**
   * A listener also hears when the server has confirmed what the device had answered, and nothing else is new. Not
   * for large results: a phone then hands over each of them twice.
   */
  readonly hearsConfirmation?: boolean;
}

export interface DocumentBatch {
  /** Replaces the whole document. */
  set(path: DocumentPath, fields: object): DocumentBatch;
  /**
   * A key with a dot addresses one nested field and creates missing parents; a plain key
   * replaces its whole value. Updating a missing document refuses the whole batch.
   */
  update(path: DocumentPath, changes: object): DocumentBatch;
  delete(path: DocumentPath): DocumentBatch;
  /**
   * Listeners see the writes at once. The promise settles only when the server has answered,
   * so it stays open while the device is offline. Batches apply in the order they were committed. It
   * rejects once the listeners have been told that the writes are taken back.
   */
  commit(): Promise<void>;
}

export type Stop = () => void;

/**
 * The document database. Listeners answer after the subscribing call has returned, also when the
 * result is empty, and never after their stop function ran. Failures are `DatabaseError`s.
 */
export interface Documents {
  /** Where not, all of it lies on the device: it can always be reached, and soon answers each write. */
  readonly needsNetwork: boolean;
  /** A new document id, without a read or a write. */
  newId(): string;
  /** The device's time, readable at once. */
  now(): Timestamp;
  /** Holds at most `MAX_BATCH_SIZE` operations. A key without a value is refused at any depth. */
  batch(): DocumentBatch;
  watchDocument(
    path: DocumentPath,
    onSnapshot: (snapshot: DocumentSnapshot) => void,
    onError?: (error: DatabaseError) => void,
  ): Stop;
  /** Without an error handler a failed query is logged and harms nothing else. */
  watchQuery(
    query: DocumentQuery,
    onSnapshot: (snapshot: QuerySnapshot) => void,
    onError?: (error: DatabaseError) => void,
  ): Stop;
  /** Offline, the cache answers; a document that it does not hold is then an error, not a missing one. */
  readDocument(path: DocumentPath): Promise<DocumentSnapshot>;
  readQuery(query: DocumentQuery): Promise<QuerySnapshot>;
  /**
   * Looks through the user's documents without a wait, so that what is written next goes together with what was
   * written just before. Only where all of them lie on the device, and no value before the collection is loaded.
   */
  findAtOnce?(
    collection: string,
    isWanted: (fields: DocumentFields) => boolean,
  ): readonly StoredDocument[] | undefined;
  /** Whether writes of whoever is signed in still wait on the device, those of an earlier start included. */
  hasUnsentWrites(): Promise<boolean>;
  /** Stops every listener and releases the storage. Unsent writes stay on the device. */
  close(): Promise<void>;
}

export const MAX_BATCH_SIZE = 250;
export const MAX_LISTED_VALUES = 30;

export type DatabaseErrorCode =
  'permission-denied' | 'not-found' | 'invalid-argument' | 'unavailable' | 'unknown';

/** "Missing or insufficient permissions." is the text of a refusal; callers look for it. */
export interface DatabaseError extends Error {
  readonly code: DatabaseErrorCode;
}
