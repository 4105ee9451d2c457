import { toDatabaseError } from '@/platform/documents/errors';
import type { DatabaseError, Stop } from '@/platform/documents/types';
import type { ChangedDocument, HeldCollection, Replica } from './replica';

export type Log = (message: string, error: unknown) => void;

/** What a listener follows, turned into snapshots. An error that a method throws ends the listener. */
export interface Source<Snapshot> {
  readonly collection: string;
  first(collection: HeldCollection): Snapshot;
  /** No value when the changes do not concern the listener. */
  next(collection: HeldCollection, changes: readonly ChangedDocument[]): Snapshot | undefined;
}

interface Listener {
  readonly collection: string;
  /** Works out what there is to tell, and leaves the telling to the returned function. */
  prepare(collection: HeldCollection, changes: readonly ChangedDocument[]): (() => void) | undefined;
  fail(error: unknown): void;
}

/** The running listeners, each under its stop function. A callback that throws disturbs none of the others. */
export class Listeners {
  private readonly running = new Map<Stop, Listener>();

  constructor(private readonly log: Log) {}

  /** The collections that are listened to. */
  get collections(): readonly string[] {
    return [...this.running.values()].map(({ collection }) => collection);
  }

  /** Calls back neither within this call nor after the returned function ran. */
  add<Snapshot>(
    open: () => Source<Snapshot>,
    onSnapshot: (snapshot: Snapshot) => void,
    onError = (error: DatabaseError) => this.log('A listener failed.', error),
  ): Stop {
    let stopped = false;
    const stop = () => {
      stopped = true;
      this.running.delete(stop);
    };
    const fail = (error: unknown) => {
      this.running.delete(stop);
      queueMicrotask(() => {
        if (!stopped) this.call(() => onError(toDatabaseError(error)));
      });
    };
    try {
      const source = open();
      let next: Source<Snapshot>['next'] = (collection) => {
        next = (...news) => source.next(...news);
        return source.first(collection);
      };
      this.running.set(stop, {
        collection: source.collection,
        prepare(...news) {
          const snapshot = next(...news);
          return snapshot && (() => onSnapshot(snapshot));
        },
        fail,
      });
    } catch (error) {
      fail(error);
    }
    return stop;
  }

  /** Tells the listeners what changed. All is worked out before the first callback, which may write again. */
  deliver(replica: Replica, mayDeliver: () => boolean): void {
    const changes = replica.takeChanges();
    const calls: [Stop, () => void][] = [];
    for (const [stop, listener] of this.running) {
      const collection = replica.get(listener.collection);
      if (!collection) continue;
      try {
        const call = listener.prepare(collection, changes.get(listener.collection) ?? []);
        if (call) calls.push([stop, call]);
      } catch (error) {
        listener.fail(error);
      }
    }
    for (const [stop, call] of calls) {
      if (this.running.has(stop) && mayDeliver()) this.call(call);
    }
  }

  /** Ends the listeners on the collections that `concerns` picks. */
  fail(error: DatabaseError, concerns: (collection: string) => boolean): void {
    for (const listener of [...this.running.values()]) {
      if (concerns(listener.collection)) listener.fail(error);
    }
  }

  stopAll(): void {
    for (const stop of [...this.running.keys()]) stop();
  }

  private call(callback: () => void): void {
    try {
      callback();
    } catch (error) {
      this.log("A listener's callback threw an error.", error);
    }
  }
}
