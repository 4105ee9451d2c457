import type { RecurrenceInfo, SessionException, SessionId, Task, User } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { getSessionKey } from '@/core/getters/session';
import type { RemainingTime } from '@/core/store/viewModels';
import { SessionStatus } from '@/core/vocabulary';
import { getDefaultDuration, getRemainingOfTask } from '@/queries/taskPredicates';

type ExceptionsBySession = ReadonlyMap<string, SessionException>;

const exceptionsBySession = new WeakMap<readonly SessionException[], ExceptionsBySession>();

/** A task that has been recurring for years has thousands of them, and its rows ask for one each. */
function indexExceptions(exceptions: readonly SessionException[]): ExceptionsBySession {
  const known = exceptionsBySession.get(exceptions);
  if (known) return known;
  const bySession = new Map<string, SessionException>();
  for (const exception of exceptions) {
    const key = getSessionKey(exception.sessionId);
    if (!bySession.has(key)) bySession.set(key, exception);
  }
  exceptionsBySession.set(exceptions, bySession);
  return bySession;
}

export interface SessionProps {
  readonly recurrenceInfo: RecurrenceInfo;
  readonly exceptions: readonly SessionException[];
  /** What is stored for the session. */
  readonly exception?: SessionException;
}

export function getSessionProps(
  task: Pick<Task, 'recurrenceInfo'> | null | undefined,
  sessionId: SessionId | null | undefined,
): SessionProps {
  const recurrenceInfo = task?.recurrenceInfo ?? noEntries;
  const exceptions = recurrenceInfo.exceptions ?? noItems;
  return { recurrenceInfo, exceptions, exception: indexExceptions(exceptions).get(getSessionKey(sessionId)) };
}

/** The session's own time, else its task's, else what the user gives every task. */
export function getSessionRemainingTime(
  task: Task,
  sessionId: SessionId,
  user: User | null | undefined,
): RemainingTime {
  const { duration } = getSessionProps(task, sessionId).exception ?? {};
  if (duration && 'remainingTime' in duration) {
    return { remainingTime: duration.remainingTime, inherited: false };
  }
  return { remainingTime: getRemainingOfTask(task) || getDefaultDuration(user), inherited: true };
}

/** What the user made of the session that a row shows. */
export const getSessionPropsStatus = (
  row: { readonly sessionProps?: SessionException | null } | null | undefined,
): SessionException['status'] => row?.sessionProps?.status;

const statusesOfDone: readonly unknown[] = [
  SessionStatus.COMPLETED,
  SessionStatus.SKIPPED,
  SessionStatus.DELETED,
];

export const isActiveSession = (row: { readonly sessionProps?: SessionException | null }): boolean =>
  !statusesOfDone.includes(getSessionPropsStatus(row));
