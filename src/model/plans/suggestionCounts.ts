import type { SessionException, Task, User } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { isRecurring } from '@/core/getters/plan';
import { getSuggestionCount, getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import type { Changes } from '@/model/changes/changes';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { findPlan, getAllDirectPlans } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { itemIsIncludedSuggestion } from './liveSuggestions';

/** How many open suggestions go away together with the plan. */
export function getReducedSuggestionCountInRemovePlan(state: RootState, planId: string): number {
  const plan = findPlan(planId, state);
  if (!plan || !itemIsIncludedSuggestion(plan)) return 0;
  if (!isRecurring(plan)) return 1;
  const { exceptions } = find(plan.taskId, state)?.recurrenceInfo ?? {};
  return exceptions?.filter(itemIsIncludedSuggestion).length ?? 0;
}

/** How many suggestions a command's changes of tasks settle. */
export function countResolvedSuggestions(state: RootState, tasks: Changes<Task> = noEntries): number {
  let count = 0;
  for (const { original, changes } of Object.values(tasks)) {
    const exceptions = changes.recurrenceInfo?.exceptions;
    count += exceptions
      ? exceptions.filter((exception) => hasJustReceivedStatus(original, exception)).length
      : getAllDirectPlans(original.id, state).filter(
          (plan) => !isRecurring(plan) && itemIsIncludedSuggestion(plan),
        ).length;
  }
  return count;
}

function hasJustReceivedStatus(
  task: Task,
  { sessionId, status, schedulingOutcome }: SessionException,
): boolean {
  if (!status || !schedulingOutcome?.hot || schedulingOutcome.dismiss) return false;
  const former = getSessionProps(task, sessionId).exception;
  return Boolean(former && !former.status);
}

/** The number of open suggestions that the store and the user's document get, and what else the latter gets. */
export function getSuggestionCountChanges(
  state: RootState,
  newCount: number | null | undefined,
  decrement?: number | null,
  recurringLinearList?: boolean,
): { readonly suggestionCount: number | null; readonly userChanges: Partial<User> } {
  const base = newCount ?? getSuggestionCount(state);
  const suggestionCount = decrement ? Math.max(0, (base ?? 0) - decrement) : base;
  const { schedulingInfo, suggestionPrefs } = getUser(state) ?? {};
  const isNewChoice =
    typeof recurringLinearList === 'boolean' && recurringLinearList !== suggestionPrefs?.recurringLinearList;
  // While the scheduler runs, the count in the document is its own.
  const isNewCount =
    schedulingInfo && !schedulingInfo.inProgress && schedulingInfo.suggestionCount !== suggestionCount;
  return {
    suggestionCount,
    userChanges: {
      ...(isNewChoice && { suggestionPrefs: { ...suggestionPrefs, recurringLinearList } }),
      ...(isNewCount && { schedulingInfo: { ...schedulingInfo, suggestionCount } }),
    },
  };
}
