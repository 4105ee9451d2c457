/*
 * Turns the user's answer to a suggestion into a change set, which is returned and not written
 * here. Applying, dismissing and editing a date follow the same path: the id of the shown item is
 * looked up in the state, the stored item is checked, and the update is built from that stored
 * item. A plan gets an update of its own, while a session is an exception inside its task, so its
 * change goes through replaceException. In a batch, each row is worked out against the collector's
 * state, and its changes go into the collector only if it gave no error.
 */
import { convertToValidDateFormat, getMomentForDate, getNowEpoch, isAfter } from '@/core/dates';
import type { Plan, SchedulingOutcome, SessionException, SessionId, Task } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { PlanType, SessionStatus } from '@/core/vocabulary';
import { type ChangeSet, createUpdateObject, type ServiceTexts } from '@/model/changes/changes';
import { Collector } from '@/model/changes/collector';
import { itemIsIncludedSuggestion } from '@/model/plans/liveSuggestions';
import { deletePlanOrDueDate } from '@/model/plans/removePlans';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { replaceException } from '@/model/recurrence/replaceException';
import { getRecurringPlan, hasRecurringPlan } from '@/queries/planReadings';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { SuggestionPrimaryAction } from './vocabulary';

/** What of a row of suggestions says what to do. */
export interface AppliedSuggestion {
  readonly task?: Task | null;
  readonly plan?: Plan | null;
  readonly sessionProps?: SessionException | null;
  readonly primaryAction?: SuggestionPrimaryAction;
}

/** Takes the rows in turn. One that is refused leaves the changes of the others as they are. */
export function applySuggestion(
  state: RootState,
  rows: readonly AppliedSuggestion[],
): ChangeSet & ServiceTexts {
  const collector = new Collector(state, { tasks: {}, plans: {} });
  let refusal: string | undefined;
  for (const row of rows) {
    const { error, ...changes } = applySuggestionOnItem(collector.state, row);
    // Keeps the first error only: if rows 2 and 4 are refused, the text of row 2 is returned,
    // together with the changes of the rows that passed.
    refusal ??= error;
    if (!error) collector.add(changes);
  }
  return refusal ? { ...collector.changes, error: refusal } : collector.changes;
}

/** Reads the documents anew: the row can be older than the last change. */
export function applySuggestionOnItem(
  state: RootState,
  { task: shownTask, plan: shownPlan, sessionProps, primaryAction }: AppliedSuggestion,
): ChangeSet & ServiceTexts {
  const task = find(shownTask?.id, state);
  // A task that is gone gives an empty change set without an error, so a batch passes over it and
  // reports nothing.
  if (!task) return {};
  // Session data decides before the plan does. Only the session's id is taken from the row; the
  // exception itself is read from the stored task.
  if (sessionProps) return applyOnSession(state, task, sessionProps.sessionId, primaryAction);
  const plan = findPlan(shownPlan?.id, state);
  // The stored plan must still have an outcome and belong to this very task, otherwise a row that
  // pairs the two wrongly would change a plan of another task.
  if (!plan?.schedulingOutcome || plan.taskId !== task.id) return {};
  if (primaryAction === SuggestionPrimaryAction.DE_SCHEDULE) {
    return deletePlanOrDueDate(state, task.id, { planId: plan.id });
  }
  // SKIP and NONE end in the empty change set here, because a plan can only be moved or removed.
  return primaryAction === SuggestionPrimaryAction.APPLY_SUGGESTION
    ? moveToSuggestedDate(state, task, plan, plan.schedulingOutcome)
    : {};
}

/** Where the plan or session stood before, for the user who wonders what became of it. */
export const getPlanChangeOnApplySuggestion = (
  oldStart: string | null | undefined,
  oldEnd: string | null | undefined,
) => ({
  auto: false,
  action: 'Apply Suggestions',
  timestamp: getNowEpoch(),
  oldStart: oldStart ?? null,
  oldEnd: oldEnd ?? null,
});

/**
 * Makes the suggested date the plan's end and uses the suggestion up. The outcome keeps its other
 * fields, whereas suggestionInfo, the record of repeated suggestions, starts again from null. A
 * fixed plan becomes a dynamic one by this.
 */
function moveToSuggestedDate(
  state: RootState,
  task: Task,
  plan: Plan,
  schedulingOutcome: SchedulingOutcome,
): ChangeSet {
  const end = schedulingOutcome.suggestedDate ?? null;
  const isFixed = plan.type === PlanType.FIXED;
  // A start after the new end is pulled back to it, so that the plan does not end before it
  // begins: with start 2025-03-12 and suggested date 2025-03-10, both become 2025-03-10. An
  // earlier start is left out of the changes. The history entry reads the old dates from plan,
  // which this object does not alter.
  const changes: Partial<Plan> = {
    schedulingOutcome: { ...schedulingOutcome, suggestedDate: null },
    suggestionInfo: null,
    end,
    planChange: getPlanChangeOnApplySuggestion(plan.start, plan.end),
    ...(end && plan.start && isAfter(plan.start, end) && { start: end }),
    ...(isFixed && { type: PlanType.DYNAMIC }),
  };
  const plans = { [plan.id]: createUpdateObject<Plan>(plan, changes, 'UPDATE') };
  // In this state the plan itself still counts as fixed, so it has to be excluded by its id;
  // otherwise the task's flag could not be cleared.
  const hasOtherFixedPlan = getAllDirectPlans(task.id, state).some(
    ({ id, type }) => id !== plan.id && type === PlanType.FIXED,
  );
  // The task is touched only when its last fixed plan has just become dynamic and its flag says
  // that it has one. In the other cases the flag is still right, or was not set.
  if (!isFixed || !task.zentConfig?.hasFixedPlan || hasOtherFixedPlan) return { plans };
  const zentConfig = { hasFixedPlan: false };
  return { tasks: { [task.id]: createUpdateObject<Task>(task, { zentConfig }, 'UPDATE') }, plans };
}

function applyOnSession(
  state: RootState,
  task: Task,
  sessionId: SessionId | undefined,
  action: SuggestionPrimaryAction | undefined,
): ChangeSet {
  const { exception } = getSessionProps(task, sessionId);
  // Without a stored exception there is no outcome to act on, so a session that has meanwhile lost
  // it is left alone.
  if (!isSession(sessionId) || !exception) return {};
  if (action === SuggestionPrimaryAction.APPLY_SUGGESTION) {
    const { sessionWindow } = getRecurringPlan(task, state)?.recurrencePattern ?? {};
    // The window includes the start day, hence the minus one: a start of 2025-03-06 with a window
    // of 2 ends on 2025-03-07. A missing window, or one of 0, counts as one day.
    const lastDay = getMomentForDate(sessionId.start).add((sessionWindow || 1) - 1, 'day');
    // The spread comes first so that the fields after it win. The new end is read from the old
    // exception, which is why the outcome can be set to null in the same object. A plan keeps the
    // rest of its outcome when applied; a session drops all of it.
    return replaceException(task, {
      ...exception,
      suggestionInfo: null,
      schedulingOutcome: null,
      end: exception.schedulingOutcome?.suggestedDate ?? null,
      planChange: getPlanChangeOnApplySuggestion(sessionId.start, convertToValidDateFormat(lastDay)),
    });
  }
  // For a session DE_SCHEDULE and SKIP come to the same: it stays in the task and is marked as
  // skipped. NONE or a missing action changes nothing.
  if (action !== SuggestionPrimaryAction.DE_SCHEDULE && action !== SuggestionPrimaryAction.SKIP) return {};
  return replaceException(task, {
    ...exception,
    suggestionInfo: null,
    schedulingOutcome: null,
    status: SessionStatus.SKIPPED,
    statusChangedAt: getNowEpoch(),
    planChange: null,
  });
}

/** Keeps the suggestion of a plan, a session or a whole task from being shown again. */
export function dismissFromSuggestion(
  state: RootState,
  task: Task | null | undefined,
  plan?: Plan | null,
  sessionId?: SessionId | null,
): ChangeSet {
  // The rows that the user sees can be older than the last change.
  const { resolved, ...changes } = dismiss(state, find(task?.id, state), plan, sessionId);
  const user = getUser(state);
  const count = user?.schedulingInfo?.suggestionCount;
  // The user document is written only if there is a count to lower and something was really
  // resolved.
  if (!user || !count || !resolved) return changes;
  // The stored count can lag behind the documents, so it stops at zero: a count of 2 with 3
  // resolved gives 0, not -1.
  const schedulingInfo = { ...user.schedulingInfo, suggestionCount: Math.max(0, count - resolved) };
  return { ...changes, users: { [user.id]: createUpdateObject(user, { schedulingInfo }, 'UPDATE') } };
}

/**
 * Adds the flag and keeps the rest of the outcome, the suggested date included. Spreading a
 * missing outcome adds no fields, so the result is then the flag alone.
 */
const dismissed = <Item extends { readonly schedulingOutcome?: SchedulingOutcome | null }>(item: Item) => ({
  schedulingOutcome: { ...item.schedulingOutcome, dismiss: true },
});

/** With how many suggestions that resolves. */
function dismiss(
  state: RootState,
  task: Task | undefined,
  shownPlan: Plan | null | undefined,
  sessionId: SessionId | null | undefined,
): ChangeSet & { readonly resolved: number } {
  const nothing = { tasks: {}, plans: {}, resolved: 0 };
  if (!task) return nothing;
  if (shownPlan) {
    const plan = findPlan(shownPlan.id, state);
    // An item dismissed before is no longer included, so dismissing it twice lowers the user's
    // count once.
    if (!plan || !itemIsIncludedSuggestion(plan)) return nothing;
    const plans = { [plan.id]: createUpdateObject<Plan>(plan, dismissed(plan), 'UPDATE') };
    return { tasks: {}, plans, resolved: 1 };
  }
  if (isSession(sessionId)) {
    const { exception } = getSessionProps(task, sessionId);
    if (!exception || !itemIsIncludedSuggestion(exception)) return nothing;
    // The empty sets stand first so that the result of replaceException overrides them.
    return { ...nothing, ...replaceException(task, { ...exception, ...dismissed(exception) }), resolved: 1 };
  }
  // With neither a plan nor a session given, the task itself is marked. Its plans or sessions are
  // not changed, only counted: three live ones make resolved 3.
  if (!itemIsIncludedSuggestion(task)) return nothing;
  const items = hasRecurringPlan(task, state)
    ? getSessionProps(task, null).exceptions
    : getAllDirectPlans(task.id, state);
  return {
    tasks: { [task.id]: createUpdateObject<Task>(task, dismissed(task), 'UPDATE') },
    plans: {},
    resolved: items.filter(itemIsIncludedSuggestion).length,
  };
}

/** The user's own date, "YYYY-MM-DD", in place of the suggested one. */
export function changeSuggestedDateManually(
  state: RootState,
  { sessionProps, plan: shownPlan }: AppliedSuggestion,
  taskId: string,
  suggestedDate: string,
): ChangeSet {
  // Only the outcome takes the new date. The end of the plan or session stays until the suggestion
  // is applied, and the flag tells the rows that the user chose the date.
  const edited = { suggestedDate, suggestionEdited: true };
  if (sessionProps) {
    const task = find(taskId, state);
    const { exception } = getSessionProps(task, sessionProps.sessionId);
    // The task is checked only here, after getSessionProps has been called with it. An exception
    // without an outcome has no suggestion to edit, and none is made up for it.
    if (!task || !exception?.schedulingOutcome) return {};
    const schedulingOutcome = { ...exception.schedulingOutcome, ...edited };
    return replaceException(task, { ...exception, schedulingOutcome });
  }
  const plan = findPlan(shownPlan?.id, state);
  if (!plan?.schedulingOutcome) return {};
  const schedulingOutcome = { ...plan.schedulingOutcome, ...edited };
  return { plans: { [plan.id]: createUpdateObject<Plan>(plan, { schedulingOutcome }, 'UPDATE') } };
}
