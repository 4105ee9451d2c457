import type { Documents } from '@/platform/documents/types';
import type { SentBatch } from './batches';
import type { Write } from './writes';

/** A change set from its first batch to its last, those of the second attempt included. */
export interface Command {
  readonly batches: SentBatch[];
}

/**
 * What this client has written since the oldest change set that is still open. A change set that is tried
 * again is older than all that came after it, and must not undo any of that.
 */
export class Journal {
  /** In the order in which they began; true while open. */
  private readonly commands = new Map<Command, boolean>();
  private lastTurn: Promise<unknown> = Promise.resolve();

  begin(): Command {
    const command: Command = { batches: [] };
    this.commands.set(command, true);
    return command;
  }

  end(command: Command): void {
    this.commands.set(command, false);
    for (const [oldest, isOpen] of this.commands) {
      if (isOpen) break;
      this.commands.delete(oldest);
    }
  }

  /** Runs second attempts one after another. */
  inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const turn = this.lastTurn.then(work);
    this.lastTurn = turn.catch(() => {});
    return turn;
  }

  /** What later commands wrote and the server has not refused. */
  getBatchesAfter(command: Command): readonly SentBatch[] {
    const commands = [...this.commands.keys()];
    return commands
      .slice(commands.indexOf(command) + 1)
      .flatMap(({ batches }) => batches.filter(({ answer }) => answer !== 'refused'));
  }

  /** The writes for which there is no answer yet, in their order. */
  getWaiting(): readonly WaitingWrite[] {
    return [...this.commands.keys()]
      .flatMap(({ batches }) => batches)
      .filter(({ answer }) => answer === 'waiting')
      .flatMap((batch) => batch.writes.map((write) => ({ write, batch })));
  }
}

export interface WaitingWrite {
  readonly write: Write;
  readonly batch: SentBatch;
}

const journals = new WeakMap<Documents, Journal>();

export function journalOf(documents: Documents): Journal {
  const journal = journals.get(documents) ?? new Journal();
  journals.set(documents, journal);
  return journal;
}
