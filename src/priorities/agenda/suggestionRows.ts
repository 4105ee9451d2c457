/*
 * Turns the scheduling outcomes of plans and sessions into one sorted list of suggestion rows. The
 * filtered tasks that aren't in the trash are gathered by id first; plans are then matched to
 * them, and their sessions are read from the recurrence exceptions. Each row gets a rank from its
 * outcome and statuses that flow from the task down to its plan or session. The keys of the listed
 * sessions are returned too, in the same form as the list in the task state that can restrict
 * which sessions are shown.
 */
import type { Plan, SchedulingOutcome, SessionException, Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { getUser } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { SchedulingStatus, SessionStatus } from '@/core/vocabulary';
import { isDeScheduledItem } from '@/model/recurrence/timeFrame';
import { getCardKey } from '@/priorities/board/cards';
import { getRecurringPlan } from '@/queries/planReadings';
import { findPlan, getFilteredPlans } from '@/queries/plans';
import { isDueDateInherited } from '@/queries/settings';
import { sortSuggestionByPlan } from '@/queries/sorting';
import { getDueDate, inTrashTask, isCompleteTask } from '@/queries/taskPredicates';
import { getFilteredTasks } from '@/queries/tasks';
import { getPlanRow, getSessionDataRowInSuggestion } from '@/services/suggestions/rows';
import { checkSuggestionLifeTimeValidity } from '@/services/suggestions/suggestionData';
import { SuggestionPrimaryAction, SuggestionStatusOrder } from '@/services/suggestions/vocabulary';

/**
 * Some values differ from their keys: COMPLETED is 'COMPLETE' and SKIPPED is 'SKIP'. Compare
 * against the constants, not against strings spelled like the keys.
 */
export const ActiveStatus = {
  ACTIVE: 'ACTIVE',
  TRASH: 'TRASH',
  DELETE: 'DELETE',
  COMPLETED: 'COMPLETE',
  SKIPPED: 'SKIP',
} as const;
export type ActiveStatus = (typeof ActiveStatus)[keyof typeof ActiveStatus];

const { ACTIVE, TRASH, DELETE, COMPLETED, SKIPPED } = ActiveStatus;

/**
 * Completion is tested before the trash, so a completed task in the trash counts as completed. A
 * task that isn't found counts as deleted.
 */
export function getActiveStatusOfTask(task: Task | null | undefined): ActiveStatus {
  if (!task) return DELETE;
  if (isCompleteTask(task)) return COMPLETED;
  return inTrashTask(task) ? TRASH : ACTIVE;
}

/**
 * A plan has no completed state of its own here: once its task is completed, it counts as deleted.
 */
export function getPlanActiveStatusAccordingTask(taskStatus: ActiveStatus): ActiveStatus {
  if (taskStatus === COMPLETED || taskStatus === DELETE) return DELETE;
  return taskStatus === TRASH ? TRASH : ACTIVE;
}

export function getSessionActiveStatusAccordingTask(
  { status }: SessionException,
  taskStatus: ActiveStatus,
): ActiveStatus {
  // The task's state outranks the session's. A completed session of a trashed task therefore comes
  // out as SKIP, and its own status counts just while the task is active.
  if (taskStatus === DELETE || taskStatus === COMPLETED) return taskStatus;
  if (taskStatus === TRASH || status === SessionStatus.SKIPPED) return SKIPPED;
  return status === SessionStatus.COMPLETED ? COMPLETED : ACTIVE;
}

export function getSuggestionStatusOrder({
  status,
  suggestedDate,
  unscheduledReason,
}: SchedulingOutcome): SuggestionStatusOrder | null {
  // The two parts are joined into a member name of SuggestionStatusOrder, so they must match its
  // spelling. An UNSCHEDULED outcome without a date and with the reason OUT_OF_BUDGET reads
  // UNSCHEDULED_WITHOUT_SUGGESTION_BUDGET. Missed plans ignore the budget part.
  const suggestion = suggestedDate ? 'WITH_SUGGESTION' : 'WITHOUT_SUGGESTION';
  const budget = unscheduledReason === 'OUT_OF_BUDGET' ? '_BUDGET' : '';
  switch (status) {
    case SchedulingStatus.SCHEDULED:
      return SuggestionStatusOrder.SCHEDULED_WITH_IGNORED_PREFERENCES;
    case SchedulingStatus.UNSCHEDULED:
      return SuggestionStatusOrder[`UNSCHEDULED_${suggestion}${budget}`];
    case SchedulingStatus.MISSED_PLAN:
      return SuggestionStatusOrder[`MISSED_THE_PLAN_${suggestion}`];
    default:
      // Other statuses, or none, have no rank.
      return null;
  }
}

/**
 * Undefined unless both the task and a session id are there, so that a bare task id can't pass for
 * the key of a session.
 */
export const getKeyFromTaskSession = (
  task: Task | null | undefined,
  session: SessionException | null | undefined,
): string | undefined => (task && session?.sessionId ? getCardKey(task.id, session.sessionId) : undefined);

/** With plans of its own, the task's inherited ones don't count. */
export const findFirstRelatedPlan = (
  { zentConfig, inheritedConfigs }: Task,
  state: RootState,
): Plan | undefined => findPlan(zentConfig?.plans?.[0] ?? inheritedConfigs?.plans?.[0], state);

function toPlanRow(task: Task, plan: Plan, outcome: SchedulingOutcome) {
  // Trashed tasks were dropped before this point, so the status is ACTIVE or COMPLETE here, and
  // that of the plan ACTIVE or DELETE.
  const taskStatus = getActiveStatusOfTask(task);
  return {
    ...getPlanRow(task, plan, outcome),
    dueDate: getDueDate(task) ?? null,
    inheritedDueDate: isDueDateInherited(task),
    suggestionStatusOrder: getSuggestionStatusOrder(outcome),
    taskStatus,
    planStatus: getPlanActiveStatusAccordingTask(taskStatus),
  };
}

/** A session for which no date is found, or one after the other, is offered for skipping. */
function toSessionRow(task: Task, session: SessionException, plan: Plan, outcome: SchedulingOutcome) {
  // The sessionProps are taken out of the row, which carries the session itself instead.
  const { sessionProps, ...row } = getSessionDataRowInSuggestion(task, session, plan, outcome);
  const { APPLY_SUGGESTION, SKIP } = SuggestionPrimaryAction;
  // The suggested date of a descheduled session is ignored. Under triage the row's first date is
  // offered in place of a suggestion. With 2026-06-19 as the date, the action is APPLY_SUGGESTION
  // and second holds that day; without a date both are SKIP and the picker is hidden.
  const suggested = isDeScheduledItem(session.suggestionInfo) ? undefined : outcome.suggestedDate;
  const date = outcome.triage ? row.first : suggested;
  const taskStatus = getActiveStatusOfTask(task);
  return {
    ...row,
    session,
    primaryAction: date ? APPLY_SUGGESTION : SKIP,
    second: date || SKIP,
    showDatePicker: Boolean(date),
    suggestionStatusOrder: getSuggestionStatusOrder(outcome),
    taskStatus,
    ...(taskStatus === COMPLETED && { planStatus: DELETE }),
    sessionStatus: getSessionActiveStatusAccordingTask(session, taskStatus),
  };
}

/** The suggestions for plans and for sessions in one list, by their last days. */
export function getSuggestionFilterData(state: RootState) {
  Logger.consoleLog('prepare suggestion data');
  // Leaving trashed tasks out here removes the rows of their plans and of their sessions alike,
  // since both are found through this map.
  const tasks = new Map(
    getFilteredTasks(state).flatMap((task) => (inTrashTask(task) ? [] : [[task.id, task]])),
  );
  // A plan without a task in the map or without an outcome yields an empty array, which flatMap
  // drops.
  const planRows = getFilteredPlans(state).flatMap((plan) => {
    const task = tasks.get(plan.taskId ?? '');
    return task && plan.schedulingOutcome ? toPlanRow(task, plan, plan.schedulingOutcome) : [];
  });
  // The session keys that the state holds from before. They matter while keepFilteredData is set:
  // a session that has become hot since then stays out of the list.
  const listedKeys = new Set(state.taskReducer.taskWithSessionKeyInSuggestion);
  const sessionRows = [...tasks.values()].flatMap((task) => {
    const plan = getRecurringPlan(task, state);
    return (task.recurrenceInfo?.exceptions ?? []).flatMap((session) => {
      const outcome = session.schedulingOutcome;
      const isListed =
        !ShareCodeValues.keepFilteredData || listedKeys.has(getKeyFromTaskSession(task, session));
      // Without a recurring plan none of the task's sessions is shown, and an outcome has to be
      // hot to count.
      return plan && outcome?.hot && isListed ? toSessionRow(task, session, plan, outcome) : [];
    });
  });
  // Sorted after merging, so plans and sessions interleave; the keys below are collected in this
  // order.
  const result = sortSuggestionByPlan([...planRows, ...sessionRows]);
  return {
    result,
    error: null,
    suggestionValidity: checkSuggestionLifeTimeValidity(getUser(state)),
    taskWithSessionKeyInSuggestion: result.flatMap(
      (row) => ('session' in row && getKeyFromTaskSession(row.task, row.session)) || [],
    ),
  };
}
