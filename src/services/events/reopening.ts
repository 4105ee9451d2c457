import type { Plan, SessionId, Task, WorkDuration } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { isSession } from '@/core/getters/session';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { type ChangeSet, createUpdateObject } from '@/model/changes/changes';
import { getRelatedEvents } from '@/model/events/related';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { replaceException } from '@/model/recurrence/replaceException';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isDynamic } from '@/queries/eventDisplay/kinds';
import { indexOf } from '@/queries/index/sharedIndex';
import { getAllDirectPlans } from '@/queries/plans';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { getDefaultDuration } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';

/**
 * Done and remaining minutes of work that has just been opened again; `before` is the task as it was completed.
 * Completing it as a whole moved no minutes and ticked off all blocks, so nothing tells which of them were
 * counted. Their sum stays: the open blocks have to fit into what remains, and the others into what is done.
 */
export function shareOutMinutes(
  state: RootState,
  before: Task,
  sessionId: SessionId | null | undefined,
): ChangeSet {
  const task = find(before.id, state);
  if (!task || !isLeaveWithCheckActiveSubTasks(task, state)) return noEntries;
  const blocks = getRelatedEvents(indexOf(state).eventsOf(task.id), task.id, null, sessionId).filter(
    (event) => isDynamic(event) && !event.temp,
  );
  const minutesOf = (completed: boolean) =>
    blocks
      .filter((block) => Boolean(block.completed) === completed)
      .reduce((sum, block) => sum + getEventDuration(block), 0);

  const exception = isSession(sessionId) ? getSessionProps(task, sessionId).exception : undefined;
  const { remainingTime, completedTime = 0 } = exception?.duration ?? before.duration ?? {};
  const total = (remainingTime ?? getDefaultDuration(getUser(state)) ?? 0) + completedTime;
  const done = Math.max(0, Math.min(Math.max(completedTime, minutesOf(true)), total - minutesOf(false)));
  const duration: WorkDuration = { remainingTime: total - done, completedTime: done };
  if (exception)
    return done === completedTime ? noEntries : replaceException(task, { ...exception, duration });

  // Time that was never set stays so, and a fixed plan lasts as long as it says.
  const [plan] = getAllDirectPlans(task.id, state);
  if ((typeof remainingTime !== 'number' && done === completedTime) || plan?.type === 'FIXED')
    return noEntries;
  return {
    tasks: { [task.id]: createUpdateObject<Task>(task, { duration }, 'UPDATE') },
    ...(plan && { plans: { [plan.id]: createUpdateObject<Plan>(plan, { duration }, 'UPDATE') } }),
  };
}
