import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import type { DocumentPath } from '@/platform/documents/types';
import { idOf, type SentBatch } from './batches';
import { getPath } from './changeSets';
import type { WaitingWrite } from './journal';
import { settlesPlans, type Write } from './writes';

/** Writes and the batch whose answer holds for them. */
export interface Sent {
  readonly writes: readonly Write[];
  readonly batch: SentBatch;
}

/**
 * This client's deletions stand, so what it still writes to such a document, or for the plans of such a task,
 * comes to nothing. Unless the server refuses the deletion: then it has refused these writes too.
 */
export function leaveOutDeleted(
  writes: readonly Write[],
  waiting: readonly WaitingWrite[],
  state: RootState,
) {
  const deletedIds = new Set(ShareCodeValues.deletedItemIds);
  const deletions = new Map(
    waiting.flatMap(({ write, batch }) => (write.type === 'delete' ? [[write.path, batch] as const] : [])),
  );
  const kept: Write[] = [];
  const sent: Sent[] = [];
  for (const write of writes) {
    const { type, path, group } = write;
    const deleted = [path, ...(type === 'delete' ? [] : [getPath('tasks', group)])].filter((each) =>
      deletedIds.has(idOf(each)),
    );
    const batch = deleted.map((each) => deletions.get(each)).find((deletion) => deletion !== undefined);
    if (batch) sent.push({ writes: [write], batch });
    // One that is there all the same has been brought back.
    else if (deleted.every((each) => isLoaded(each, state))) kept.push(write);
  }
  return { kept, sent };
}

export const isLoaded = (path: DocumentPath, { firestore }: RootState): boolean =>
  Object.values(firestore.data).some((documents) => documents?.[idOf(path)]);

/**
 * A task's list of plans is written as a whole, so it rests on what came before. Where that is not confirmed,
 * the batch also updates a document that came with it: the server refuses the update of a missing one, and
 * with it the whole batch. Otherwise it could take the later list and refuse the plans of the earlier one.
 */
export function getFootholds(writes: readonly Write[], waiting: readonly WaitingWrite[]): readonly Write[] {
  const latest = new Map(
    waiting.flatMap(({ write }) => (write.type === 'set' ? [[write.group, write] as const] : [])),
  );
  const tasks = new Set(writes.filter(settlesPlans).map(({ group }) => group));
  return [...tasks].flatMap((group): Write[] => {
    const former = latest.get(group);
    if (!former) return [];
    return [{ type: 'update', path: former.path, fields: { updatedAt: former.fields.updatedAt }, group }];
  });
}
