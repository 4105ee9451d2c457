import type { DateInput } from '@/core/dates';
import type { SessionId } from '@/core/documents';
import { getUser } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import type { RecurrenceInfoChangesAction, SessionStatus, SkipActionType } from '@/core/vocabulary';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { generateSessionIdsAndMergeWithRecurrenceInfo } from '@/model/recurrence/sessionList';
import { hasChanges, type MaybeId, query, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { refreshSessionCard } from '@/operations/priorities/cards';
import { handleTaskChangesAndManageSuggestionCount } from '@/operations/suggestions/counts';
import { findPlan } from '@/queries/plans';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { find } from '@/queries/tasks';
import { skip as getSkipChanges, setTimeFrame } from '@/services/sessions/actions';
import { applyActionOnSelectedSessions as getSessionChanges } from '@/services/sessions/sessions';

/** A session that has a status is no longer suggested. */
const writeSessions =
  (taskId: string, changes: ChangeSet & ServiceTexts): Operation<boolean> =>
  (dispatch) => {
    if (!dispatch(writeChanges(changes, reportAs('UPDATE_TASK', [taskId])))) return false;
    dispatch(handleTaskChangesAndManageSuggestionCount(changes.tasks));
    return true;
  };

const errorNoSessionInPeriod = 'No session was skipped: none has to be done within this period.';

/** Skips sessions or the days from `from` to `to`, or pauses the task, or lets it go on. */
export const skip =
  (
    taskId: MaybeId,
    planId: MaybeId,
    sessionIds: readonly SessionId[] | null | undefined,
    from: DateInput,
    to: DateInput,
    type: SkipActionType,
    isSkipping: boolean,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const task = find(taskId, state);
    if (!task || !isSkipping) return false;
    // A pause needs no plan.
    const plan = findPlan(planId, state) ?? { id: planId ?? '' };
    const request = { type, plan, sessionIds: sessionIds ?? [], from, to };
    const changes = getSkipChanges(state, getFirestore(), task, request);
    const error =
      type === 'SKIP_PERIOD_OF_SESSIONS' && !hasChanges(changes) ? errorNoSessionInPeriod : undefined;
    return dispatch(writeSessions(task.id, { ...changes, warning: undefined, error }));
  };

const statusOfAction: Readonly<Partial<Record<RecurrenceInfoChangesAction, SessionStatus>>> = {
  TRASH: 'DELETED',
  SKIP: 'SKIPPED',
  COMPLETE: 'COMPLETED',
  UNDO_TRASH: 'REMOVE_FROM_EXCEPTION',
  UNDO_SKIP: 'REMOVE_FROM_EXCEPTION',
  UNDO_COMPLETE: 'REMOVE_FROM_EXCEPTION',
};

/** With the plan, the subtasks that follow it get the same status. */
export const applyActionOnSelectedSessions =
  (
    taskId: string,
    planId: MaybeId,
    sessionIds: readonly SessionId[],
    action: RecurrenceInfoChangesAction,
  ): Operation<boolean> =>
  (dispatch, getState) => {
    const status = statusOfAction[action];
    if (!status) return false;
    const changes = getSessionChanges(getState(), taskId, { planId, sessionIds, status, action });
    if (!hasChanges(changes) || !dispatch(writeSessions(taskId, changes))) return false;
    if (action === 'SKIP' || action === 'UNDO_SKIP')
      dispatch(refreshSessionCard(changes.tasks?.[taskId], sessionIds[0]));
    return true;
  };

export const getAvailableSessions = (taskId: MaybeId, planId: MaybeId, from?: DateInput, to?: DateInput) =>
  query((state) => {
    const task = find(taskId, state);
    const isLeaf = isLeaveWithCheckActiveSubTasks(task, state);
    const plan = findPlan(planId, state);
    return generateSessionIdsAndMergeWithRecurrenceInfo(task, plan, getUser(state), from, to, false, isLeaf);
  });

/** Gives the session a first and a last day of its own. Without both it gets those of its plan back. */
export const updateTimeFrameOfSessionId =
  (
    taskId: MaybeId,
    sessionId: SessionId | null | undefined,
    from: DateInput,
    to: DateInput,
  ): Operation<boolean> =>
  (dispatch, getState) => {
    const state = getState();
    const task = find(taskId, state);
    if (!task) return false;
    const changes = setTimeFrame(state, task, sessionId, from, to);
    return dispatch(writeChanges(changes, reportAs('UPDATE_TASK', [taskId])));
  };
