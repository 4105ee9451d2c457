import type { SessionId, Task } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import type { ListRow, RootState } from '@/core/store/state';
import { SessionStatus } from '@/core/vocabulary';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { getSessionProps } from '@/model/recurrence/exceptions';
import type { Documents } from '@/platform/documents/types';
import { getRecurringPlan } from '@/queries/planReadings';
import { isCompleteTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { skip } from './actions';

/** A selected row of Today names the session's block, one of a filter or of the suggestions the session itself. */
export const getSessionOfRow = ({ event, sessionProps }: ListRow): SessionId | undefined =>
  [event?.sessionId, sessionProps?.sessionId].find(isSession);

/** The ids of the tasks that were selected as a whole, and not by one of their sessions. */
export const getIdsOfWholeTasks = (rows: readonly ListRow[]): readonly string[] =>
  rows.flatMap((row) => (getSessionOfRow(row) ? [] : (row.task?.id ?? row.id ?? [])));

/** By itself, or with its task. */
export const isSessionDone = (task: Task, sessionId: SessionId): boolean =>
  isCompleteTask(task) || getSessionProps(task, sessionId).exception?.status === SessionStatus.COMPLETED;

const errorSkipTask = 'Only sessions of recurring tasks can be skipped.';
const errorSkipCompletedSession = 'A completed session cannot be skipped.';

/** Skips the sessions among the rows. The error says why others were passed over. */
export function skipMultiSelect(
  state: RootState,
  documents: Documents,
  rows: readonly ListRow[],
): ChangeSet & ServiceTexts {
  const sessions = new Map<string, SessionId[]>();
  let error: string | undefined;
  for (const row of rows) {
    const task = find(row.task?.id, state);
    const sessionId = getSessionOfRow(row);
    if (!task || !sessionId) error ??= errorSkipTask;
    else if (isSessionDone(task, sessionId)) error ??= errorSkipCompletedSession;
    else if (!getRecurringPlan(task, state)) error ??= errorSkipTask;
    else sessions.set(task.id, [...(sessions.get(task.id) ?? []), sessionId]);
  }
  const collector = new Collector(state, { tasks: {}, plans: {}, events: {} });
  for (const [taskId, sessionIds] of sessions) {
    const working = collector.state;
    const task = find(taskId, working);
    const plan = getRecurringPlan(task, working);
    if (task && plan)
      collector.add(skip(working, documents, task, { type: 'SKIP_THIS_SESSIONS', plan, sessionIds }));
  }
  return { ...collector.changes, ...(error && { error }) };
}
