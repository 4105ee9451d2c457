/*
 * Joins a replica of one user's documents, the listeners, and a connection that exchanges news
 * with the storage. A write goes to the connection and is shown by the replica at once; what comes
 * back from the storage enters the replica too, and both ways end in a delivery to the listeners.
 * A replica belongs to one user, so it is replaced when `getUserId` names another. Single reads
 * are listeners that end after their first answer, while `asServer` works past the replica, on the
 * acknowledged documents.
 */
import { checkWrite, createBatch } from '@/platform/documents/batch';
import { databaseError, permissionText } from '@/platform/documents/errors';
import { locate, newDocumentId } from '@/platform/documents/paths';
import { prepareQuery } from '@/platform/documents/query';
import { timestampFromMillis } from '@/platform/documents/timestamp';
import type { DatabaseError, Stop } from '@/platform/documents/types';
import { type Client, Connection } from './connection';
import { DocumentRecords, readCollection } from './documentRecords';
import { Listeners, type Source } from './listeners';
import { LiveQuery } from './liveQuery';
import { Replica } from './replica';
import { documentSource, querySource } from './sources';
import type { EmbeddedDatabase, EmbeddedDatabaseOptions, ServerAccess, UserDocuments } from './types';

export type { EmbeddedDatabase, EmbeddedDatabaseOptions, ServerAccess } from './types';

export function openEmbeddedDatabase(options: EmbeddedDatabaseOptions): EmbeddedDatabase {
  const { storage, getUserId, log = (message, error) => console.error(message, error) } = options;
  const listeners = new Listeners(log);
  // Reads that still wait for an answer, so that `close` can reject them after it has stopped
  // their listeners.
  const openReads = new Set<(error: DatabaseError) => void>();
  let replica = new Replica(null);
  let deliveryPlanned = false;
  let closed = false;

  // Has getters because `replica` is replaced when the user changes, while the connection keeps
  // this one object.
  const client: Client = {
    get userId() {
      return replica.userId;
    },
    get held() {
      return replica.held;
    },
    get wanted() {
      const { held } = replica;
      return new Set(listeners.collections.filter((collection) => !held.has(collection)));
    },
    receive(news, touched) {
      followUser();
      replica.receive(news, touched, queueOf(replica));
      deliver();
    },
    fail: (error, unreadable) => listeners.fail(error, (collection) => unreadable.has(collection)),
  };
  const { online = true, firstCollections = [] } = options;
  const connection = new Connection(storage, log, online, client, firstCollections);
  const unsubscribe = storage.subscribe(() => connection.wake());
  connection.wake();

  function queueOf({ userId }: Replica) {
    return connection.queue.filter((batch) => batch.userId === userId);
  }

  /** Asked before every answer, so that nobody sees a former user's documents even when no one told us. */
  function followUser(): void {
    const userId = getUserId();
    if (userId === replica.userId) return;
    // The new replica is in place before the listeners hear that they ended, so one that watches
    // again from its `onError` already belongs to the new user.
    replica = new Replica(userId);
    listeners.fail(databaseError('permission-denied', permissionText), () => true);
  }

  function deliver(): void {
    // Reset first, so that a write made by a listener during the delivery plans another one.
    deliveryPlanned = false;
    followUser();
    const own = replica;
    // The callback tells whether the delivery may go on: a listener may have changed the user, and
    // the rest must not get documents of the former one.
    listeners.deliver(own, () => {
      followUser();
      return own === replica;
    });
  }

  /** Several writes in one go reach the listeners as one change. */
  function planDelivery(): void {
    if (deliveryPlanned) return;
    deliveryPlanned = true;
    queueMicrotask(deliver);
  }

  function watch<Snapshot>(
    open: (userId: string | null) => Source<Snapshot>,
    onSnapshot: (snapshot: Snapshot) => void,
    onError?: (error: DatabaseError) => void,
  ): Stop {
    followUser();
    const stop = listeners.add(
      () => {
        if (closed) throw closedError();
        return open(replica.userId);
      },
      onSnapshot,
      onError,
    );
    // Taken after the listener is added, since its collection may have been read early. What is
    // still wanted after that has to be fetched, hence the wake-up.
    const early = connection.takeEarly();
    if (early.size > 0) replica.receive({ changes: new Map(), collections: early }, [], queueOf(replica));
    if (client.wanted.size > 0) connection.wake();
    planDelivery();
    return stop;
  }

  /** The first answer of a listener, with all that other tabs have written until now. */
  async function read<Snapshot>(open: (userId: string | null) => Source<Snapshot>): Promise<Snapshot> {
    await connection.catchUp();
    let end = () => {};
    const answer = new Promise<Snapshot>((resolve, reject) => {
      const stop = watch(open, resolve, reject);
      openReads.add(reject);
      end = () => {
        stop();
        openReads.delete(reject);
      };
    });
    return answer.finally(end);
  }

  // Offline, a marked copy is handed out and the snapshot itself stays as it is.
  const mark = <Snapshot extends object>(snapshot: Snapshot) =>
    connection.online ? snapshot : { ...snapshot, isUnconfirmed: true };

  const asServer: ServerAccess = {
    async readDocument(path) {
      const { id } = locate(path);
      const document = await storage.read((records) => new DocumentRecords(records).get(path));
      return { id, data: document?.fields };
    },
    async readQuery(query) {
      const live = new LiveQuery(prepareQuery(query));
      const found = await storage.read((records) => readCollection(records, query.collection));
      return live.first([...found].map(([id, { fields }]) => ({ id, data: fields })));
    },
    batch: () =>
      createBatch((writes) => (closed ? Promise.reject(closedError()) : connection.sendAsServer(writes))),
    transact: (userId, collections, work) =>
      new Promise((resolve, reject) => {
        if (closed) throw closedError();
        // `work` runs within the exchange, before its writes are answered. Its result is therefore
        // held back until the connection reports success, and a refusal rejects instead.
        let answer = () => {};
        const getWrites = (documents: UserDocuments) => {
          const result = work(documents);
          answer = () => resolve(result);
          return result.writes.map(checkWrite);
        };
        connection.transact({ userId, collections, work: getWrites }).then(() => answer(), reject);
      }),
  };

  return {
    asServer,
    needsNetwork: false,
    newId: newDocumentId,
    now: () => timestampFromMillis(Date.now()),
    batch: () =>
      createBatch((writes) => {
        if (closed) return Promise.reject(closedError());
        followUser();
        // The batch carries the user of this moment, which `followUser` has just brought up to
        // date. The answer may come much later when offline, so the writes are shown without
        // waiting for it.
        const answer = connection.send({ id: newDocumentId(), userId: replica.userId, writes });
        replica.show(writes);
        planDelivery();
        return answer;
      }),
    watchDocument: (path, onSnapshot, onError) =>
      watch(
        (userId) => documentSource(path, userId),
        (snapshot) => onSnapshot(mark(snapshot)),
        onError,
      ),
    watchQuery: (query, onSnapshot, onError) =>
      watch(
        (userId) => querySource(query, userId),
        (snapshot) => onSnapshot(mark(snapshot)),
        onError,
      ),
    async readDocument(path) {
      const snapshot = mark(await read((userId) => documentSource(path, userId)));
      // Data can be returned in either case. Without data, only an online tab can say that the
      // document is missing.
      if (snapshot.data || connection.online) return snapshot;
      throw databaseError('unavailable', `Offline it is not known whether ${path} exists.`);
    },
    readQuery: async (query) => mark(await read((userId) => querySource(query, userId))),
    findAtOnce(collection, isWanted) {
      followUser();
      // No list means that the collection is not held here; an empty one means that it holds
      // nothing wanted.
      const held = replica.get(collection);
      return held && [...held.visible.values()].filter(({ data }) => isWanted(data));
    },
    hasUnsentWrites: async () => queueOf(replica).length > 0,
    setOnline(online) {
      connection.online = online;
    },
    refuseWrites(refuse) {
      connection.refuseWrites = refuse;
    },
    userChanged() {
      followUser();
      connection.wake();
    },
    async close() {
      if (closed) return;
      // Set before anything else, so that new calls fail from now on and a second `close` returns
      // at once. The storage is closed last, after the connection that uses it.
      closed = true;
      listeners.stopAll();
      for (const reject of openReads) reject(closedError());
      unsubscribe();
      await connection.close();
      await storage.close();
    },
  };
}

function closedError(): DatabaseError {
  return databaseError('unavailable', 'The database is closed.');
}
