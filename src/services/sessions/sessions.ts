import type { RecurrenceInfo, SessionId, Task, WorkDuration } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import type { RootState } from '@/core/store/state';
import type { EventAction, RecurrenceInfoChangesAction, SessionStatus } from '@/core/vocabulary';
import { type ChangeSet, createUpdateObject } from '@/model/changes/changes';
import { applyActionOnSessionId } from '@/model/recurrence/exceptionChanges';
import { find } from '@/queries/tasks';
import {
  applySessionChangesToInheritedSessions,
  updateOrDeleteRelatedEventsOfSessionIdAndTask,
} from './actions';

/** A session that is taken back leaves its events where they are, unless it was completed. */
const eventActions: { readonly [Action in RecurrenceInfoChangesAction]?: EventAction } = {
  COMPLETE: 'COMPLETE',
  UNDO_COMPLETE: 'UNDO_COMPLETE',
  SKIP: 'SKIP',
  TRASH: 'DELETE',
};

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
  { planId, sessionIds, status, duration, deferredDate, action, task = find(taskId, state) }: SessionChange,
): ChangeSet {
  // A missing session is refused here, and logged.
  const recurrenceInfo = sessionIds.reduce<RecurrenceInfo>(
    (info, sessionId) => applyActionOnSessionId(info, sessionId, status, duration, null, deferredDate),
    task?.recurrenceInfo ?? {},
  );
  const sessions = sessionIds.filter(isSession);
  if (!task || sessions.length === 0) return { tasks: {}, events: {} };

  // Subtasks keep what they took over, also when it is taken back above them.
  const isTakenOver = status && status !== 'REMOVE_FROM_EXCEPTION';
  const tasks = {
    [task.id]: createUpdateObject<Task>(task, { recurrenceInfo }, 'UPDATE'),
    ...(isTakenOver && applySessionChangesToInheritedSessions(state, task, planId, sessions, status)),
  };
  const eventAction = eventActions[action];
  return {
    tasks,
    events: eventAction
      ? updateOrDeleteRelatedEventsOfSessionIdAndTask(state, tasks, sessions, eventAction)
      : {},
  };
}
