import type { Task, TaskDetails } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { recordOfDocument } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import type { Documents } from '@/platform/documents/types';

/** The newest first: that is the task's note, and the others are left over. */
export async function fetchLongNote(
  documents: Documents,
  taskId: string,
  userId: string,
  service = 'fetchLongNote',
): Promise<readonly TaskDetails[]> {
  const { TASK_DETAILS } = collections;
  const result = await documents.readQuery({
    collection: TASK_DETAILS,
    where: [
      ['userId', '==', userId],
      ['taskId', '==', taskId],
    ],
  });
  const notes = result.documents
    .map((document) => recordOfDocument<TaskDetails>(document))
    .sort((a, b) => (b.updatedAt ?? 0) - (a.updatedAt ?? 0));
  // The query itself counts as a read.
  Logger.sendReadCount(TASK_DETAILS, notes.length + 1, service, notes.length === 1 ? notes[0]?.id : null);
  return notes;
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
  const notes = await fetchLongNote(documents, task.id, userId);
  return Object.fromEntries(
    notes.map(({ id }) => [id, createUpdateObject<TaskDetails>({ id }, {}, 'DELETE')]),
  );
}
