import { recordsOfDocuments } from '@/core/arrival/takeIn';
import type { Task, TaskDetails } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { collections } from '@/core/shared/collections';
import { addChanges, type Changes, createUpdateObject } from '@/model/changes/changes';
import type { Documents } from '@/platform/documents/types';

/**
 * The newest first: that is the task's note, and the others are left over. No value where the task has a note that
 * isn't on the device, and the server can't be asked.
 */
export async function fetchLongNote(
  documents: Documents,
  { id: taskId, shortNote }: Pick<Task, 'id' | 'shortNote'>,
  userId: string,
  service = 'fetchLongNote',
): Promise<readonly TaskDetails[] | undefined> {
  const { TASK_DETAILS } = collections;
  const result = await documents.readQuery({
    collection: TASK_DETAILS,
    where: [
      ['userId', '==', userId],
      ['taskId', '==', taskId],
    ],
  });
  const notes = recordsOfDocuments(TASK_DETAILS, result.documents).sort(
    (a, b) => (b.updatedAt ?? 0) - (a.updatedAt ?? 0),
  );
  // The query itself counts as a read.
  Logger.sendReadCount(TASK_DETAILS, notes.length + 1, service, notes.length === 1 ? notes[0]?.id : null);
  return notes.length === 0 && shortNote && result.isUnconfirmed ? undefined : notes;
}

/** Only a task with a summary of its note has one. */
export async function fetchLongNoteAndDelete(
  documents: Documents,
  task: Task,
  userId: string,
): Promise<Changes<TaskDetails>> {
  if (!task.shortNote) return {};
  const details = { collection: collections.TASK_DETAILS, now: Date.now(), service: 'hard_delete' };
  Logger.logInfo('fetchLongNoteAndDelete', null, 'before_call_query', details);
  return toDeletions((await fetchLongNote(documents, task, userId)) ?? []);
}

const toDeletions = (notes: readonly TaskDetails[]): Changes<TaskDetails> =>
  Object.fromEntries(
    notes.map(({ id, taskId }) => [id, createUpdateObject<TaskDetails>({ id, taskId }, {}, 'DELETE')]),
  );

/** Up to here each note gets a query of its own, which spares reading those of the tasks that stay. */
const FEW_NOTES = 20;

/** The same for many tasks. */
export async function fetchLongNotesAndDelete(
  documents: Documents,
  tasks: readonly Task[],
  userId: string,
): Promise<Changes<TaskDetails>> {
  const noted = tasks.filter(({ shortNote }) => shortNote);
  if (noted.length <= FEW_NOTES) {
    const each = await Promise.all(noted.map((task) => fetchLongNoteAndDelete(documents, task, userId)));
    return addChanges(...each);
  }
  const collection = collections.TASK_DETAILS;
  const result = await documents.readQuery({ collection, where: [['userId', '==', userId]] });
  Logger.sendReadCount(collection, result.documents.length + 1, 'fetchLongNotesAndDelete', null);
  const ids = new Set<unknown>(noted.map(({ id }) => id));
  return toDeletions(
    recordsOfDocuments(collection, result.documents).filter(({ taskId }) => ids.has(taskId)),
  );
}
