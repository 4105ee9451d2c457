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
    this.whenAnswered = commit.then(
      () => {
        this.answer = 'accepted';
      },
      (reason: unknown) => {
        this.answer = 'refused';
        this.reason = reason;
        removeFromDeletedItemIds(...getDeletedIds(writes));
      },
    );
  }
}

export const idOf = (path: DocumentPath): string => path.slice(path.lastIndexOf('/') + 1);

const getDeletedIds = (writes: readonly Write[]): readonly string[] =>
  writes.filter(({ type }) => type === 'delete').map(({ path }) => idOf(path));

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
  addToDeletedItemIds(getDeletedIds(writes));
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
  const footholds = new Set<DocumentPath>();
  for (const group of groups.values()) {
    // No batch can take in a larger group as a whole.
    for (let start = 0; start < group.length; start += MAX_BATCH_SIZE) {
      const whole = group.slice(start, start + MAX_BATCH_SIZE);
      let part = whole.filter(({ isFoothold, path }) => !(isFoothold && footholds.has(path)));
      if (part.length > room) {
        batch += 1;
        room = MAX_BATCH_SIZE;
        footholds.clear();
        part = whole;
      }
      for (const { isFoothold, path } of part) if (isFoothold) footholds.add(path);
      room -= part.length;
      for (const write of part) batchOf.set(write, batch);
    }
  }
  const batches = Array.from({ length: batch + 1 }, (): Write[] => []);
  for (const write of writes) batches[batchOf.get(write) ?? -1]?.push(write);
  return batches;
}
