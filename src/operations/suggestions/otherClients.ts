import { convertToValidDateFormat, type DateInput } from '@/core/dates';
import type { SessionId } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { MessageType } from '@/core/vocabulary';
import { integrityError } from '@/data/persistence/check';
import { startWrite } from '@/data/persistence/persist';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { type MaybeId, query, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { reschedule } from '@/operations/schedule';
import { getCompetitorsForPrioritize } from '@/priorities/competitors';
import * as rules from '@/priorities/planBudgets';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import {
  type AppliedSuggestion,
  applySuggestion,
  changeSuggestedDateManually,
  dismissFromSuggestion,
} from '@/services/suggestions/actions';

/** What takes the time that the task or its session needs. Nothing for a task that isn't loaded. */
export const getCompetitors = (taskId: MaybeId, _planId?: MaybeId, sessionId?: SessionId | null) =>
  query((state) => {
    const task = find(taskId, state);
    const item = isSession(sessionId) ? getSessionProps(task, sessionId).exception : task;
    return getCompetitorsForPrioritize(state, taskId, sessionId, item?.schedulingOutcome);
  });

/** Puts the user's own date in place of the suggested one. */
export const changeSuggestionManually =
  (row: AppliedSuggestion, date: DateInput): Operation<boolean> =>
  (dispatch, getState) => {
    const changes = changeSuggestedDateManually(
      getState(),
      row,
      row.task?.id ?? '',
      convertToValidDateFormat(date),
    );
    return dispatch(writeChanges(changes, reportAs('UPDATE_TASK')));
  };

/** The server schedules what it holds, so "Update Schedule" starts only once it has accepted the changes. */
export const applySuggestionAndUpdateSchedule =
  (rows: readonly AppliedSuggestion[]): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const { uid } = getState().firebase.auth;
    const isSameAccount = () => getState().firebase.auth.uid === uid;
    const report = (error: unknown, type: MessageType) =>
      isSameAccount() && dispatch({ type: ActionType.UPDATE_TASK_ERROR, payload: { error, type } });

    const { error: refusal, ...changes } = applySuggestion(getState(), rows);
    if (refusal) report({ message: refusal }, MessageType.LOGICAL_ERROR);
    const { hasPassed, whenEnded } = startWrite(getState, getFirestore(), changes);
    whenEnded.then(
      () => (isSameAccount() ? dispatch(reschedule()) : undefined),
      (failure: unknown) =>
        report(
          typeof failure === 'string' ? { message: failure } : failure,
          failure === integrityError ? MessageType.LOGICAL_ERROR : MessageType.FATAL_ERROR,
        ),
    );
    return hasPassed && !refusal;
  };

/** What was last done to the plan on the user's behalf, with the dates that it has now. */
export const getPlanChange = (planId: MaybeId) =>
  query((state) => {
    const plan = findPlan(planId, state);
    return plan?.planChange ? { ...plan.planChange, newStart: plan.start, newEnd: plan.end } : null;
  });

/** Triage is the scheduler's own business: the client has nothing to add to it. */
export const doTriage = () => query(() => undefined);

const write =
  (rule: (state: RootState) => ChangeSet & ServiceTexts): Operation<boolean> =>
  (dispatch, getState) =>
    dispatch(writeChanges(rule(getState()), reportAs('UPDATE_TASK')));

export const addBudgetForPlan = (taskId: MaybeId, planId: MaybeId, values: rules.BudgetValues) =>
  write((state) => rules.addBudgetForPlan(state, taskId, planId, values));

export const updateBudgetForPlan = (taskId: MaybeId, gid: MaybeId, values: rules.BudgetValues) =>
  write((state) => rules.updateBudgetForPlan(state, taskId, gid, values));

export const deleteBudgetForPlan = (taskId: MaybeId, gid: MaybeId) =>
  write((state) => rules.removeBudgetFromPlan(state, taskId, gid));

export const getBudgetProps = (taskId: MaybeId, gid: MaybeId) =>
  query((state) => rules.getBudgetProps(state, taskId, gid));

/** Takes a suggestion off the list without following it. */
export const dismiss =
  (taskId: string, planId?: string | null, sessionId?: SessionId | null): Operation =>
  (dispatch, getState) => {
    const state = getState();
    const task = find(taskId, state);
    if (!task) return;
    const changes = dismissFromSuggestion(state, task, findPlan(planId, state), sessionId);
    dispatch(writeChanges(changes, { successType: 'UPDATE_TASK_SUCCESS', errorType: 'UPDATE_TASK_ERROR' }));
  };
