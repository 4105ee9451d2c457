import type { Operation } from '@/core/store/operation';
import type { DocumentPath, Documents } from '@/platform/documents/types';
import type { SentBatch } from './batches';
import type { Write } from './writes';

/** A change set from its first batch to its last, those of the second attempt included. */
export interface Command {
  readonly batches: SentBatch[];
  readonly whenEnded: Promise<void>;
  /** To be called when all is confirmed, or refused for good. */
  end(): void;
}

export interface WaitingWrite {
  readonly write: Write;
  readonly batch: SentBatch;
}

/**
 * What this client has written since the oldest change set that is still open. A change set that is tried
 * again is older than all that came after it, and must not undo any of that.
 */
export class Journal {
  /** In the order in which they began; true while open. */
  private readonly commands = new Map<Command, boolean>();
  /** The documents whose last write came to nothing. */
  private readonly refused = new Set<DocumentPath>();

  begin(): Command {
    let resolve = () => {};
    const whenEnded = new Promise<void>((done) => {
      resolve = done;
    });
    const end = () => {
      for (const { writes, answer } of command.batches) {
        for (const { path } of writes) this.refused[answer === 'refused' ? 'add' : 'delete'](path);
      }
      this.commands.set(command, false);
      for (const [oldest, isOpen] of this.commands) {
        if (isOpen) break;
        this.commands.delete(oldest);
      }
      resolve();
    };
    const command: Command = { batches: [], whenEnded, end };
    this.commands.set(command, true);
    return command;
  }

  /** Until then an earlier change set may still be tried again, and this one was made on top of it. */
  async whenEarlierOnesEnded(command: Command): Promise<void> {
    const commands = [...this.commands.keys()];
    await Promise.all(commands.slice(0, commands.indexOf(command)).map(({ whenEnded }) => whenEnded));
  }

  /** Whether the last write of a document still waits for its end. */
  isOpen(path: DocumentPath): boolean {
    return [...this.commands].some(([command, isOpen]) => isOpen && isAbout(command, path));
  }

  /** Whether the last write of a document has failed. Waits for its answer, at most as long as told. */
  async isRefused(path: DocumentPath, longestWait?: number): Promise<boolean> {
    const answers = [...this.commands.keys()]
      .filter((command) => isAbout(command, path))
      .map(({ whenEnded }) => whenEnded);
    await new Promise<unknown>((resolve) => {
      void Promise.all(answers).then(resolve);
      if (longestWait !== undefined) setTimeout(resolve, longestWait);
    });
    return this.refused.has(path);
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

const isAbout = ({ batches }: Command, path: DocumentPath) =>
  batches.some(({ writes }) => writes.some((write) => write.path === path));

const journals = new WeakMap<Documents, Journal>();

export function journalOf(documents: Documents): Journal {
  const journal = journals.get(documents) ?? new Journal();
  journals.set(documents, journal);
  return journal;
}

/** A full device refuses a write at once. A server may take hours, and nobody waits for that. */
const DEVICE_ANSWER = 250;

export const isWriteRefused =
  (path: DocumentPath): Operation<Promise<boolean>> =>
  (_dispatch, _getState, { getFirestore }) =>
    journalOf(getFirestore()).isRefused(path);

/**
 * Whether the device has what a command has just written to a document, as far as can be told soon. What was typed
 * stays until then.
 */
export const isWriteKept =
  (path: DocumentPath): Operation<Promise<boolean>> =>
  async (_dispatch, _getState, { getFirestore }) => {
    const documents = getFirestore();
    const journal = journalOf(documents);
    const longestWait = documents.needsNetwork ? DEVICE_ANSWER : undefined;
    return !journal.isOpen(path) || !(await journal.isRefused(path, longestWait));
  };
