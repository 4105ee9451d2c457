import type { Write } from '@/platform/documents/batch';
import { databaseError, isDatabaseError, permissionText } from '@/platform/documents/errors';
import { locate } from '@/platform/documents/paths';
import type { DatabaseError, DocumentPath, StoredDocument } from '@/platform/documents/types';
import { readCollection, type ServerDocument } from './documentRecords';
import {
  deleteBatch,
  type Head,
  putBatch,
  type QueuedBatch,
  type Refusal,
  readBatch,
  readHead,
  readLog,
  writeHead,
} from './records';
import { Server } from './server';
import type { ReadableRecords, WritableRecords } from './storage';
import type { UserDocuments } from './types';

/** The server's own work on one user's documents. */
export interface Transaction {
  readonly userId: string;
  readonly collections: readonly string[];
  readonly work: (documents: UserDocuments) => readonly Write[];
}

/** What a tab holds, wants and brings when it turns to the storage. */
export interface Request {
  /** How far the tab has followed; undefined before its first exchange. */
  readonly version: number | undefined;
  /** The waiting batches that the tab knows already. */
  readonly queue: readonly QueuedBatch[];
  /** The tab's new batches. */
  readonly batches: readonly QueuedBatch[];
  readonly serverBatches: readonly (readonly Write[])[];
  readonly transactions: readonly Transaction[];
  /** The collections that the tab keeps up to date. */
  readonly held: ReadonlySet<string>;
  /** The collections that it wants to hold from now on. */
  readonly wanted: ReadonlySet<string>;
  readonly online: boolean;
  readonly refuseWrites: boolean;
}

export interface Reply {
  readonly version: number;
  /** The batches that still wait for an answer, in the order in which they apply. */
  readonly queue: readonly QueuedBatch[];
  /** What the server refused in this exchange. */
  readonly refusals: readonly Refusal[];
  /** What it refused before, also through other tabs. */
  readonly earlierRefusals: readonly Refusal[];
  /** One for each server batch: why it failed, if it did. */
  readonly serverErrors: readonly (DatabaseError | undefined)[];
  /** The same for each transaction. */
  readonly transactionErrors: readonly (DatabaseError | undefined)[];
  /** Documents that changed in the held collections. No value: the document is gone. */
  readonly changes: ReadonlyMap<DocumentPath, ServerDocument | undefined>;
  /** Collections read as a whole, by document id. */
  readonly collections: ReadonlyMap<string, ReadonlyMap<string, ServerDocument>>;
}

/**
 * Everything that a tab and the storage have to tell each other, in one transaction: the tab's new batches are
 * stored, the server answers what waits when the tab is online, and the tab learns what changed since last time.
 * Whichever tab comes first does this for all, so none depends on another one staying alive.
 */
export async function exchange(records: WritableRecords, request: Request): Promise<Reply> {
  const { batches, online } = request;
  const readWhole = (collections: readonly string[]) =>
    readAll(collections, (collection) => readCollection(records, collection));
  // The storage reads them while the app is busy with other things. The changes below are told apart.
  const wanted = readWhole([...request.wanted]);
  wanted.catch(() => {});
  const head = await readHead(records);
  // The batches rest on documents that are gone, and their user will be.
  if (batches.length > 0 && head.version < (request.version ?? 0))
    throw new Error('The storage was emptied.');
  const log = await readLog(records, request.version ?? head.version, head);
  const queue = [...(await readQueue(records, head, request.queue)), ...batches];

  const server = new Server(records);
  const serverErrors: (DatabaseError | undefined)[] = [];
  for (const writes of request.serverBatches) {
    serverErrors.push(await errorOf(server.applyAsServer(writes)));
  }
  const refusals = online ? await answer(server, queue, request.refuseWrites) : [];
  // After the answers, so that they work on what the user has just written.
  const transactionErrors: (DatabaseError | undefined)[] = [];
  for (const transaction of request.transactions) transactionErrors.push(await transact(server, transaction));
  const waiting = online ? [] : queue;
  const hasNews = server.changed.size > 0 || batches.length > 0 || waiting.length < queue.length;
  const version = head.version + (hasNews ? 1 : 0);
  if (hasNews) {
    await server.save();
    if (online) for (const id of head.queue) deleteBatch(records, id);
    else for (const batch of batches) putBatch(records, batch);
    const newHead = {
      version,
      queue: waiting.map(({ id }) => id),
      refusals: [...head.refusals, ...refusals],
    };
    writeHead(records, newHead, [...server.changed]);
  }

  const single = [...(log ?? []), ...server.changed].filter((path) => {
    const { collection } = locate(path);
    return request.wanted.has(collection) || (log && request.held.has(collection));
  });
  return {
    version,
    queue: waiting,
    refusals,
    earlierRefusals: head.refusals,
    serverErrors,
    transactionErrors,
    changes: await readAll(single, (path) => server.read(path)),
    collections: new Map([...(await wanted), ...(log ? [] : await readWhole([...request.held]))]),
  };
}

async function readQueue(
  records: ReadableRecords,
  head: Head,
  known: readonly QueuedBatch[],
): Promise<readonly QueuedBatch[]> {
  const knownById = new Map(known.map((batch) => [batch.id, batch]));
  const batches = await Promise.all(head.queue.map((id) => knownById.get(id) ?? readBatch(records, id)));
  return batches.filter((batch) => batch !== undefined);
}

/** Answers in the order in which the batches were committed, each on what the ones before it left. */
async function answer(
  server: Server,
  queue: readonly QueuedBatch[],
  refuseAll: boolean,
): Promise<readonly Refusal[]> {
  const refusals: Refusal[] = [];
  for (const { id, userId, writes } of queue) {
    const error = refuseAll
      ? databaseError('permission-denied', permissionText)
      : await errorOf(server.applyFor(userId, writes));
    if (error) refusals.push({ batchId: id, code: error.code, message: error.message });
  }
  return refusals;
}

/** Work that fails loses its own writes, and nothing else of the exchange. */
async function transact(
  server: Server,
  { userId, collections, work }: Transaction,
): Promise<DatabaseError | undefined> {
  const documents = new Map<string, readonly StoredDocument[]>();
  for (const collection of collections) documents.set(collection, await server.readOwned(userId, collection));
  let writes: readonly Write[];
  try {
    writes = work(documents);
  } catch (cause) {
    return databaseError('unknown', "The server's work failed.", cause);
  }
  return errorOf(server.applyFor(userId, writes));
}

/** Only a refusal counts as an answer. When the storage fails, the batches keep waiting. */
async function errorOf(outcome: Promise<void>): Promise<DatabaseError | undefined> {
  try {
    await outcome;
    return undefined;
  } catch (error) {
    if (isDatabaseError(error)) return error;
    throw error;
  }
}

async function readAll<T>(
  keys: readonly string[],
  read: (key: string) => Promise<T>,
): Promise<ReadonlyMap<string, T>> {
  return new Map(await Promise.all(keys.map(async (key) => [key, await read(key)] as const)));
}
