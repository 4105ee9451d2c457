import { convertToValidDateFormat, type DateInput, isValidDate } from '@/core/dates';
import type { SessionId } from '@/core/documents';
import type { Operation } from '@/core/store/operation';
import { addShowSpinnerId, removeShowSpinnerId } from '@/core/uiState/actions';
import { ElementIds } from '@/core/uiState/elementIds';
import { updateRemainingTime } from '@/model/plans/durations';
import { deletePlanOrDueDate } from '@/model/plans/removePlans';
import { setPlan as getPlanChanges } from '@/model/plans/setPlan';
import { getReducedSuggestionCountInRemovePlan } from '@/model/plans/suggestionCounts';
import { PlanActionType } from '@/model/plans/typedSettings';
import type { RecurringComponentData } from '@/model/recurrence/wizardData';
import { type MaybeId, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { updateSuggestionCountInReduxAndUser } from '@/operations/suggestions/counts';
import { find } from '@/queries/tasks';
import { getChosenSettings, noteChoices } from './choices';

/** The control that waits for the write. */
function getElementId(taskId: string, planId: MaybeId, isDueDate: boolean): string {
  if (isDueDate) return `${ElementIds.detailedSnippetDueDateDetailsPrefixId}-${taskId}`;
  return planId
    ? `${ElementIds.planButtonPrefixId}-${planId}`
    : `${ElementIds.newPlanButtonPrefixId}-${taskId}`;
}

/** Gives the task a plan or a due date, or changes the plan that is named. */
export const setPlan =
  (
    taskId: string,
    planId: MaybeId,
    action: PlanActionType,
    start?: string | null,
    end?: string | null,
    recurrence?: RecurringComponentData | null,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const request = { action, planId, start, end, recurrence };
    const result = getPlanChanges(state, getFirestore(), taskId, request);
    const elementId = getElementId(taskId, planId, action === PlanActionType.HAS_DUE_DATE);
    dispatch(addShowSpinnerId(elementId, planId ? 'UPDATE' : 'ADD'));
    const outcome = { ...reportAs('SET_PLAN', [taskId, planId]), followUp: removeShowSpinnerId(elementId) };
    // A completed task refuses with a mere warning.
    if (!dispatch(writeChanges(result, outcome)) || !result.tasks) return false;
    dispatch(noteChoices(taskId, getChosenSettings(state, taskId, request)));
    return true;
  };

export const deletePlan =
  (planId: MaybeId, taskId: string, isDueDate = false): Operation<boolean> =>
  (dispatch, getState) => {
    const state = getState();
    const result = deletePlanOrDueDate(state, taskId, { planId, isDueDate });
    const elementId = getElementId(taskId, planId, isDueDate);
    dispatch(addShowSpinnerId(elementId, 'DELETE'));
    const outcome = { ...reportAs('SET_PLAN', [taskId]), followUp: removeShowSpinnerId(elementId) };
    if (!dispatch(writeChanges(result, outcome))) return false;
    const removed = Object.values(result.plans ?? {}).filter(({ method }) => method === 'DELETE');
    const counts = removed.map(({ original }) => getReducedSuggestionCountInRemovePlan(state, original.id));
    const settled = counts.reduce((sum, count) => sum + count, 0);
    if (settled > 0) dispatch(updateSuggestionCountInReduxAndUser(null, settled));
    return true;
  };

export const dueDateOnChange =
  (taskId: MaybeId, date: DateInput): Operation<boolean> =>
  (dispatch) => {
    if (!taskId || !date || !isValidDate(date)) return false;
    return dispatch(setPlan(taskId, null, PlanActionType.HAS_DUE_DATE, null, convertToValidDateFormat(date)));
  };

/** Sets the minutes that are left of a task, a plan or a session. Null takes them away. */
export const updateDuration =
  (
    taskId: MaybeId,
    planId: MaybeId,
    minutes: number | null,
    sessionId?: SessionId | null,
  ): Operation<boolean> =>
  (dispatch, getState) => {
    const state = getState();
    const result = updateRemainingTime(state, find(taskId, state), { planId, sessionId, minutes });
    if (!dispatch(writeChanges(result, reportAs('UPDATE_DURATION_ACTION', [taskId, planId])))) return false;
    if (taskId && minutes !== null) dispatch(noteChoices(taskId, ['duration']));
    return true;
  };
