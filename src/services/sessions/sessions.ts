import type { RecurrenceInfo, SessionId, Task, WorkDuration } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import type { RecurrenceInfoChangesAction, SessionStatus } from '@/core/vocabulary';
import { type ChangeSet, createUpdateObject } from '@/model/changes/changes';
import { settlePlans } from '@/model/plans/settlePlans';
import { applyActionOnSessionId } from '@/model/recurrence/exceptionChanges';
import { find } from '@/queries/tasks';
import { applySessionChangesToInheritedSessions, getTimeAfterDoneSessions } from './actions';

export interface SessionChange {
  /** The recurring plan. Subtasks that follow it take the status over. */
  readonly planId: string | null | undefined;
  readonly sessionIds: readonly SessionId[];
  readonly status?: SessionStatus | null;
  readonly duration?: WorkDuration | null;
  readonly deferredDate?: string | null;
  readonly action: RecurrenceInfoChangesAction;
  /** Saves looking it up. */
  readonly task?: Task;
}

export function applyActionOnSelectedSessions(
  state: RootState,
  taskId: string,
  { planId, sessionIds, status, duration, deferredDate, task = find(taskId, state) }: SessionChange,
): ChangeSet {
  const now = getTimeAfterDoneSessions(state, taskId, planId);
  // A missing session is refused here, and logged.
  const recurrenceInfo = sessionIds.reduce<RecurrenceInfo>(
    (info, sessionId) => applyActionOnSessionId(info, sessionId, status, duration, null, deferredDate, now),
    task?.recurrenceInfo ?? {},
  );
  const sessions = sessionIds.filter(isSession);
  if (!task || sessions.length === 0) return { tasks: {}, events: {} };

  return settlePlans(state, {
    tasks: {
      [task.id]: createUpdateObject<Task>(task, { recurrenceInfo }, 'UPDATE'),
      ...(status && applySessionChangesToInheritedSessions(state, task, planId, sessions, status, now)),
    },
    events: {},
  });
}
