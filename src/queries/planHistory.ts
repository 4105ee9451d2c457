import { recordsOfDocuments } from '@/core/arrival/takeIn';
import type { Plan, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { Logger } from '@/core/logging/logger';
import { collections } from '@/core/shared/collections';
import type { DocumentQuery, Documents } from '@/platform/documents/types';

/** A plan as it was when it was last changed or deleted, kept so that undoing a completion can bring it back. */
export interface PlanHistoryEntry extends Plan {
  readonly lastAction?: string;
  readonly completedAt?: number;
  /** The plan's own id, and those of all plans that the task lost together with it. Older entries have neither. */
  readonly planId?: string;
  readonly removedIds?: readonly string[];
}

/**
 * The plans that the task lost with its completion, in the order in which it had them. Null where some may be missing
 * on the device, and the server can't be asked.
 */
export async function loadPlansOfCompletion(
  { id, zentConfig }: Task,
  userId: string,
  documents: Documents,
): Promise<readonly PlanHistoryEntry[] | null> {
  const { completedAt, unplannedCompletion } = zentConfig ?? {};
  if (completedAt && unplannedCompletion === completedAt) return noItems;
  const { entries, isUnconfirmed } = completedAt
    ? await loadEntries(id, userId, documents, { where: [['completedAt', '==', completedAt]] })
    : { entries: noItems, isUnconfirmed: false };
  // A clock that stands still can give several completions the same time.
  const [newest] = [...entries].sort((a, b) => (b.updatedAt ?? 0) - (a.updatedAt ?? 0));
  if (newest) {
    const { removedIds = [] } = newest;
    const found = removedIds.flatMap((planId) => entries.find((entry) => entry.planId === planId) ?? []);
    return found.length < removedIds.length && isUnconfirmed ? null : found;
  }
  // Older entries don't say with which completion they came about.
  const older = await loadEntries(id, userId, documents, {
    orderBy: { field: 'updatedAt', descending: true },
    limit: 1,
  });
  const [latest] = older.entries;
  if (latest && !latest.planId) return [latest];
  return older.isUnconfirmed ? null : noItems;
}

async function loadEntries(
  taskId: string,
  userId: string,
  firestore: Documents,
  { where = [], ...query }: Omit<DocumentQuery, 'collection'>,
): Promise<{ readonly entries: readonly PlanHistoryEntry[]; readonly isUnconfirmed?: boolean }> {
  const { TASKS, PLAN_HISTORY } = collections;
  const { documents, isUnconfirmed } = await firestore.readQuery({
    collection: `${TASKS}/${taskId}/${PLAN_HISTORY}`,
    where: [['userId', '==', userId], ['taskId', '==', taskId], ...where],
    ...query,
  });
  const entries = recordsOfDocuments(PLAN_HISTORY, documents);
  // The query itself counts as a read.
  Logger.sendReadCount(PLAN_HISTORY, entries.length + 1, '', entries[0]?.id);
  return { entries, isUnconfirmed };
}
