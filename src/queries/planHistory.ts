import { recordsOfDocuments } from '@/core/arrival/takeIn';
import type { Plan } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { collections } from '@/core/shared/collections';
import type { Documents } from '@/platform/documents/types';

/** A plan as it was when it was last changed or deleted, kept so that undoing a completion can bring it back. */
export interface PlanHistoryEntry extends Plan {
  readonly lastAction?: string;
}

/** At most one entry. */
export async function loadLastPlanHistoryRelatedToTask(
  taskId: string,
  userId: string,
  firestore: Documents,
): Promise<readonly PlanHistoryEntry[]> {
  const { TASKS, PLAN_HISTORY } = collections;
  const { documents } = await firestore.readQuery({
    collection: `${TASKS}/${taskId}/${PLAN_HISTORY}`,
    where: [
      ['userId', '==', userId],
      ['taskId', '==', taskId],
    ],
    orderBy: { field: 'updatedAt', descending: true },
    limit: 1,
  });
  const entries = recordsOfDocuments(PLAN_HISTORY, documents);
  // The query itself counts as a read.
  Logger.sendReadCount(PLAN_HISTORY, entries.length + 1, '', entries[0]?.id);
  return entries;
}
