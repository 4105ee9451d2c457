import { addToDeletedItemIds, removeFromDeletedItemIds } from '@/core/shared/accessors';
import { type DocumentPath, type Documents, MAX_BATCH_SIZE } from '@/platform/documents/types';
import type { Write } from './writes';

/** A batch that the database has, and what the server says to it. */
export class SentBatch {
  answer: 'waiting' | 'accepted' | 'refused' = 'waiting';
  /** Why the server refused it. */
  reason: unknown;
  /** Never fails. */
  readonly whenAnswered: Promise<void>;

  constructor(
    readonly writes: readonly Write[],
    commit: Promise<void>,
  ) {
    const deletedIds = writes.filter(({ type }) => type === 'delete').map(({ path }) => idOf(path));
    addToDeletedItemIds(...deletedIds);
    this.whenAnswered = commit.then(
      () => {
        this.answer = 'accepted';
      },
      (reason: unknown) => {
        this.answer = 'refused';
        this.reason = reason;
        removeFromDeletedItemIds(...deletedIds);
      },
    );
  }
}

export const idOf = (path: DocumentPath): string => path.slice(path.lastIndexOf('/') + 1);

/** All batches are filled before the first one is committed: a value that cannot be stored stops everything. */
export function sendInBatches(writes: readonly Write[], documents: Documents): readonly SentBatch[] {
  const filled = pack(writes).map((ofBatch) => {
    const batch = documents.batch();
    for (const { type, path, fields } of ofBatch) {
      if (type === 'delete') batch.delete(path);
      else batch[type](path, fields);
    }
    return { batch, ofBatch };
  });
  return filled.map(({ batch, ofBatch }) => new SentBatch(ofBatch, batch.commit()));
}

/** Each batch keeps the order of the writes. */
function pack(writes: readonly Write[]): readonly (readonly Write[])[] {
  const groups = new Map<string, Write[]>();
  for (const write of writes) {
    const group = groups.get(write.group);
    if (group) group.push(write);
    else groups.set(write.group, [write]);
  }
  const batchOf = new Map<Write, number>();
  let batch = -1;
  let room = 0;
  for (const group of groups.values()) {
    // No batch can take in a larger group as a whole.
    for (let start = 0; start < group.length; start += MAX_BATCH_SIZE) {
      const part = group.slice(start, start + MAX_BATCH_SIZE);
      if (part.length > room) {
        batch += 1;
        room = MAX_BATCH_SIZE;
      }
      room -= part.length;
      for (const write of part) batchOf.set(write, batch);
    }
  }
  return Array.from({ length: batch + 1 }, (_, number) =>
    writes.filter((write) => batchOf.get(write) === number),
  );
}
