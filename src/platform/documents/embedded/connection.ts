import type { Write } from '@/platform/documents/batch';
import { databaseError, isNamed, newerDataText, storageText } from '@/platform/documents/errors';
import type { DatabaseError, DocumentPath } from '@/platform/documents/types';
import { EarlyCollections } from './earlyCollections';
import { exchange, type Reply, type Request, type Transaction } from './exchange';
import type { Log } from './listeners';
import type { QueuedBatch } from './records';
import type { RecordStorage } from './storage';

/** What the connection serves: the documents of whoever is signed in. */
export interface Client {
  readonly userId: string | null;
  readonly held: ReadonlySet<string>;
  readonly wanted: ReadonlySet<string>;
  /** `touched` are the paths of the batches that were answered, given up or came from elsewhere. */
  receive(news: Pick<Reply, 'changes' | 'collections'>, touched: readonly DocumentPath[]): void;
  fail(error: DatabaseError, unreadable: ReadonlySet<string>): void;
}

interface Outcome {
  readonly resolve: () => void;
  readonly reject: (error: DatabaseError) => void;
}

interface ServerBatch extends Outcome {
  readonly writes: readonly Write[];
}

/** Carries batches to the storage and news back, one exchange after another. */
export class Connection {
  refuseWrites = false;
  private version: number | undefined;
  private readonly early = new EarlyCollections();
  /** Batches in the storage that wait for an answer, those of other tabs too. */
  private stored: readonly QueuedBatch[] = [];
  /** Own batches that are not in the storage yet. */
  private fresh: readonly QueuedBatch[] = [];
  private serverBatches: readonly ServerBatch[] = [];
  private transactions: readonly (Transaction & Outcome)[] = [];
  /** The promises of this tab's batches, by batch id. */
  private readonly outcomes = new Map<string, Outcome>();
  /** Off after a failure, until something new happens: reading may still work where writing does not. */
  private maySend = true;
  private requested = false;
  private closed = false;
  private running: Promise<void> | undefined;

  constructor(
    private readonly storage: RecordStorage,
    private readonly log: Log,
    private isOnline: boolean,
    private readonly client: Client,
    /** Those to read for whoever is signed in before anybody asks, one group after another. */
    private unread: readonly (readonly string[])[],
  ) {}

  get online(): boolean {
    return this.isOnline;
  }

  set online(online: boolean) {
    this.isOnline = online;
    this.wake();
  }

  /** All unanswered batches, in the order in which they apply. */
  get queue(): readonly QueuedBatch[] {
    return [...this.stored, ...this.fresh];
  }

  /** Those of the wanted collections that are there already. */
  takeEarly(): Reply['collections'] {
    return this.early.take(this.client.wanted);
  }

  send(batch: QueuedBatch): Promise<void> {
    this.fresh = [...this.fresh, batch];
    this.wake();
    return new Promise((resolve, reject) => {
      this.outcomes.set(batch.id, { resolve, reject });
    });
  }

  sendAsServer(writes: readonly Write[]): Promise<void> {
    this.wake();
    return new Promise((resolve, reject) => {
      this.serverBatches = [...this.serverBatches, { writes, resolve, reject }];
    });
  }

  transact(transaction: Transaction): Promise<void> {
    this.wake();
    return new Promise((resolve, reject) => {
      this.transactions = [...this.transactions, { ...transaction, resolve, reject }];
    });
  }

  /** Turns to the storage soon: to send, to read what is wanted, or to look for news. */
  wake(): void {
    if (this.closed) return;
    this.maySend = true;
    this.requested = true;
    this.running ??= this.run();
  }

  /** Resolves when the tab knows all that is in the storage now. */
  async catchUp(): Promise<void> {
    this.wake();
    await this.running;
  }

  /** Hands everything that is left to the storage, and nothing after that. */
  async close(): Promise<void> {
    await this.running;
    this.closed = true;
  }

  private async run(): Promise<void> {
    try {
      // What happens in one go travels together.
      await Promise.resolve();
      while (this.requested) {
        this.requested = false;
        await this.exchange();
      }
    } finally {
      this.running = undefined;
    }
  }

  private async exchange(): Promise<void> {
    const { wanted } = this.client;
    const { version, stored, fresh, serverBatches, transactions, refuseWrites } = this;
    const held = new Set([...this.client.held, ...this.early.names]);
    const early = (this.client.userId !== null && this.unread[0]) || [];
    const request: Request = {
      ...{ version, refuseWrites, transactions },
      held,
      wanted: new Set([...wanted, ...early].filter((collection) => !held.has(collection))),
      online: this.isOnline && this.maySend,
      queue: stored,
      batches: fresh,
      serverBatches: serverBatches.map(({ writes }) => writes),
    };
    this.serverBatches = [];
    this.transactions = [];
    const ofServer = [...serverBatches, ...transactions];
    const reply = await this.ask(request);
    this.fresh = this.fresh.slice(fresh.length);
    if ('code' in reply) {
      this.giveUp(request, reply, wanted);
      for (const { reject } of ofServer) reject(reply);
      return;
    }

    this.version = reply.version;
    this.stored = reply.queue;
    const sent = [...stored, ...fresh];
    const answered = without(sent, reply.queue);
    // Somebody else may be signed in by now, and others may be listening.
    const news = this.early.sort(reply, new Set([...this.client.held, ...this.client.wanted]));
    this.client.receive(news, pathsOf([...answered, ...without(reply.queue, sent)]));
    if (early.length > 0) {
      this.unread = this.unread.slice(1);
      this.requested = true;
    }
    this.settle(reply, answered);
    const errors = [...reply.serverErrors, ...reply.transactionErrors];
    for (const [index, { resolve, reject }] of ofServer.entries()) {
      const error = errors[index];
      if (error) reject(error);
      else resolve();
    }
  }

  private async ask(request: Request): Promise<Reply | DatabaseError> {
    try {
      return await this.storage.write((records) => exchange(records, request));
    } catch (cause) {
      this.log("The device's storage failed.", cause);
      return databaseError(
        'unavailable',
        isNamed(cause, 'VersionError') ? newerDataText : storageText,
        cause,
      );
    }
  }

  private giveUp(request: Request, error: DatabaseError, wanted: ReadonlySet<string>): void {
    this.client.receive({ changes: new Map(), collections: new Map() }, pathsOf(request.batches));
    for (const { id } of request.batches) this.takeOutcome(id)?.reject(error);
    if (
      request.online ||
      request.batches.length + request.serverBatches.length + request.transactions.length > 0
    ) {
      // A full device may still be able to read.
      this.maySend = false;
      this.requested = true;
    } else {
      this.client.fail(error, wanted);
    }
  }

  private settle({ refusals, earlierRefusals }: Reply, answered: readonly QueuedBatch[]): void {
    for (const { batchId, code, message } of refusals) {
      if (this.outcomes.has(batchId)) continue;
      this.log(
        'A write that another tab or an earlier run had left was refused.',
        databaseError(code, message),
      );
    }
    const refused = new Map([...earlierRefusals, ...refusals].map((refusal) => [refusal.batchId, refusal]));
    for (const { id } of answered) {
      const refusal = refused.get(id);
      const outcome = this.takeOutcome(id);
      if (refusal) outcome?.reject(databaseError(refusal.code, refusal.message));
      else outcome?.resolve();
    }
  }

  private takeOutcome(batchId: string): Outcome | undefined {
    const outcome = this.outcomes.get(batchId);
    this.outcomes.delete(batchId);
    return outcome;
  }
}

function without(batches: readonly QueuedBatch[], excluded: readonly QueuedBatch[]): readonly QueuedBatch[] {
  const ids = new Set(excluded.map(({ id }) => id));
  return batches.filter(({ id }) => !ids.has(id));
}

function pathsOf(batches: readonly QueuedBatch[]): readonly DocumentPath[] {
  return batches.flatMap(({ writes }) => writes.map(({ path }) => path));
}
