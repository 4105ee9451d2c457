import { convertToValidDateFormat, type DateInput, isValidDate } from '@/core/dates';
import type { SchedulingOutcome, SessionId } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { Logger } from '@/core/logging/logger';
import { ApiService } from '@/core/rest/apiService';
import { getIdToken } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { isObject, isObjectEmpty } from '@/core/utils';
import { MessageType } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { type MaybeId, query, reportRefusal } from '@/operations/commands';
import { getCompetitorsForPrioritize, type PrioritizeList } from '@/priorities/competitors';
import { getRecurringPlan } from '@/queries/planReadings';
import { findPlan } from '@/queries/plans';
import { hasInheritedPlan } from '@/queries/settings';
import { isLeaveWithCheckActiveSubTasks } from '@/queries/subtasks';
import { hasDirectPlan } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { CompletionComponent } from '@/services/partialCompletion/types';

/** Why an item can't be prioritised, or the dialog's next step. */
export const prioritizeItem = (taskId: MaybeId, planId: MaybeId, sessionId?: SessionId | null) =>
  query((state): { readonly error?: string; readonly nextComponent?: CompletionComponent } => {
    const task = find(taskId, state);
    if (!task || !planId) return { error: ServiceMessages.errorDataIntegrity };
    const recurringPlan = getRecurringPlan(task, state);
    const plan = findPlan(planId, state) ?? (isSession(sessionId) ? recurringPlan : undefined);
    if (!plan) return { error: 'Please give your task a plan (e.g. Flexible) before prioritizing.' };

    const { PRIORITIZE_COMPONENT, SELECT_SESSIONS_COMPONENT_FOR_PARTIAL_COMPONENT } = CompletionComponent;
    if (recurringPlan) {
      return isLeaveWithCheckActiveSubTasks(task, state)
        ? {
            nextComponent: isSession(sessionId)
              ? PRIORITIZE_COMPONENT
              : SELECT_SESSIONS_COMPONENT_FOR_PARTIAL_COMPONENT,
          }
        : { error: 'This task will not schedule. Please see sub-tasks.' };
    }
    if (plan.taskId === task.id) return { nextComponent: PRIORITIZE_COMPONENT };
    return hasInheritedPlan(task) && !hasDirectPlan(task)
      ? { error: 'This task inherits a plan. To prioritize this task, give it a flexible plan first.' }
      : { error: 'The plan does not seem to be set correctly for this task.' };
  });

/** An outcome is empty where the server named none. */
export interface ShadowResult {
  readonly competitors: PrioritizeList | readonly never[];
  readonly planOutCome: SchedulingOutcome;
  readonly taskOutCome: SchedulingOutcome;
  readonly sessionOutCome: SchedulingOutcome;
}

const noResult: ShadowResult = { competitors: [], planOutCome: {}, taskOutCome: {}, sessionOutCome: {} };

function readRecord(record: unknown, key: string | undefined): object | undefined {
  const value: unknown = key && isObject(record) && Reflect.get(record, key);
  return isObject(value) ? value : undefined;
}

/** Asks the server how a plan or a session would be scheduled with other dates. Nothing is stored. */
export const shadowScheduling =
  (
    planId: MaybeId,
    sessionId: SessionId | null | undefined,
    taskId: MaybeId,
    start: DateInput,
    end: DateInput,
  ): Operation<Promise<ShadowResult>> =>
  async (dispatch, getState, { getFirebase }) => {
    const state = getState();
    const task = find(taskId, state);
    const recurringPlan = getRecurringPlan(task, state);
    const plan = recurringPlan ?? findPlan(planId, state);
    const fitsTask = recurringPlan
      ? isLeaveWithCheckActiveSubTasks(task, state)
      : isSession(sessionId) || !taskId || plan?.taskId === taskId;
    if (!plan || !fitsTask || (start && !isValidDate(start)) || !end || !isValidDate(end)) {
      const details = { task: taskId, planObj: plan?.id, start, end, sessionId };
      Logger.logError('shadowScheduling', null, 'invalid_params_for_shadow', details);
      dispatch(reportRefusal(ServiceMessages.errorDataIntegrity));
      return noResult;
    }

    const firstDay = start && convertToValidDateFormat(start);
    const lastDay = convertToValidDateFormat(end);
    const session =
      task && isSession(sessionId)
        ? {
            ...getSessionProps(task, sessionId).exception,
            sessionId,
            ...(firstDay && { deferredDate: firstDay }),
            end: lastDay,
          }
        : undefined;
    const tried = session ? plan : { ...plan, ...(firstDay && { start: firstDay }), end: lastDay };
    const isSameAccount = () => getState().firebase.auth.uid === state.firebase.auth.uid;
    try {
      const response = await ApiService.shadowScheduling(
        () => getIdToken(getFirebase()),
        tried,
        session,
        taskId,
      );
      const outcomes = readRecord(response?.data, 'outcomes');
      const subjectId = taskId || plan.taskId;
      if (!isSameAccount() || !readRecord(outcomes, subjectId)) return noResult;
      const read = (key: string | undefined): SchedulingOutcome => readRecord(outcomes, key) ?? {};
      const taskOutCome = read(plan.taskId);
      const sessionOutCome = read(session && [sessionId?.start, sessionId?.number].filter(Boolean).join('-'));
      const outcome = isObjectEmpty(sessionOutCome) ? taskOutCome : sessionOutCome;
      const competitors = getCompetitorsForPrioritize(getState(), subjectId, sessionId, outcome);
      return { competitors, planOutCome: session ? {} : read(plan.id), taskOutCome, sessionOutCome };
    } catch (error) {
      if (isSameAccount())
        dispatch({ type: ActionType.RESCHEDULE_ERROR, payload: { error, type: MessageType.FATAL_ERROR } });
      return noResult;
    }
  };
