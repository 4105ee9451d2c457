import { convertToValidDateFormat, type DateInput } from '@/core/dates';
import type { SessionId } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { MessageType } from '@/core/vocabulary';
import { integrityError } from '@/data/persistence/check';
import { startWrite } from '@/data/persistence/persist';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { type MaybeId, query, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { reschedule } from '@/operations/schedule';
import { getCompetitorsForPrioritize } from '@/priorities/competitors';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import {
  type AppliedSuggestion,
  applySuggestion,
  changeSuggestedDateManually,
} from '@/services/suggestions/actions';
import { prepareSuggestionData, type SuggestionSections } from '@/services/suggestions/suggestionData';
import { updateSuggestionCountInReduxAndUser } from './counts';

/** The rows of the suggestions screen, and whether their schedule is recent. Also stores how many they are. */
export const getSuggestionData =
  (
    recurringLinearList?: boolean,
  ): Operation<{ readonly result: SuggestionSections; readonly validity: boolean }> =>
  (dispatch, getState) => {
    const data = prepareSuggestionData(getState(), recurringLinearList);
    dispatch(
      updateSuggestionCountInReduxAndUser(data.suggestionCounter, null, data.updatedRecurringLinearList),
    );
    return { result: data.result, validity: data.suggestionValidity };
  };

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
