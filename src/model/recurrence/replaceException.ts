import type { RecurrenceInfo, SessionException, SessionId, Task } from '@/core/documents';
import { isSameSession } from '@/core/getters/session';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { getSessionProps } from './exceptions';

/** With the session's record at the end of the list, or without any where none is given. */
export function withException(
  recurrenceInfo: RecurrenceInfo,
  sessionId: SessionId | undefined,
  exception?: SessionException,
): RecurrenceInfo {
  const others = (recurrenceInfo.exceptions ?? []).filter(
    (other) => !isSameSession(other.sessionId, sessionId),
  );
  return { ...recurrenceInfo, exceptions: exception ? [...others, exception] : others };
}

/** Stores what is known about a session now. */
export function replaceException(task: Task, changed: SessionException): { readonly tasks: Changes<Task> } {
  const { recurrenceInfo } = getSessionProps(task, changed.sessionId);
  const changes = { recurrenceInfo: withException(recurrenceInfo, changed.sessionId, changed) };
  return { tasks: { [task.id]: createUpdateObject<Task>(task, changes, 'UPDATE') } };
}
