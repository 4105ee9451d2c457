import type { SessionException, SessionId, Task, User, WorkDuration } from '@/core/documents';
import type { Changes } from '@/model/changes/changes';
import { getSessionProps, getSessionRemainingTime } from './exceptions';
import { replaceException } from './replaceException';

/**
 * Stores the work on a session. Minutes that it was never given stay those of its task: they are so again once all
 * of the work is taken back.
 */
export function replaceWorkOfSession(
  task: Task,
  sessionId: SessionId,
  worked: WorkDuration,
  user: User | null | undefined,
): { readonly tasks: Changes<Task> } {
  const { duration: former, ...others }: SessionException = getSessionProps(task, sessionId).exception ?? {
    sessionId,
  };
  const { remainingTime: left } = getSessionRemainingTime(task, sessionId, user);
  const addUp = (remaining = 0, completed = 0) => remaining + completed;
  const isGiven =
    (typeof former?.remainingTime === 'number' && !former.isOfTask) ||
    addUp(worked.remainingTime ?? 0, worked.completedTime) !== addUp(left ?? 0, former?.completedTime);
  if (isGiven) return replaceException(task, { ...others, duration: worked });
  return replaceException(task, {
    ...others,
    ...(worked.completedTime && { duration: { ...worked, isOfTask: true } }),
  });
}
