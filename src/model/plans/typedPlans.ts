import { extendDateWithDuration } from '@/core/dates';
import type { RootState } from '@/core/store/state';
import { addChangeSets, type ChangeSet, type ServiceTexts } from '@/model/changes/changes';
import type { Documents } from '@/platform/documents/types';
import { withChanges } from '@/queries/index/workingState';
import { find } from '@/queries/tasks';
import { updateRemainingTime } from './durations';
import { setPlan } from './setPlan';
import type { InLineParsingObject, PlanActionType, PlanRequest } from './typedSettings';

/**
 * Sets the typed plans one after the other, the due date last, and then the typed time. The changes hold nothing of
 * the subtasks.
 */
export function setTypedPlans(
  state: RootState,
  documents: Documents,
  taskId: string,
  typed: InLineParsingObject,
): ChangeSet & ServiceTexts {
  let current = state;
  let changes: ChangeSet = {};
  let warning: string | undefined;
  let reducedFromSuggestion = 0;
  const take = (result: ChangeSet & ServiceTexts) => {
    const { tasks, plans, events } = result;
    const own = tasks?.[taskId];
    const step: ChangeSet = { plans, events, ...(own && { tasks: { [taskId]: own } }) };
    changes = addChangeSets(changes, step);
    current = withChanges(current, step);
    warning ||= result.error ?? result.warning;
    reducedFromSuggestion += result.reducedFromSuggestion ?? 0;
  };

  for (const kind of sortKinds(typed.planActionTypes ?? [])) {
    take(setPlan(current, documents, taskId, getRequest(kind, typed)));
  }
  if (typed.duration !== undefined) {
    const addedPlans = Object.values(changes.plans ?? {}).filter(({ method }) => method === 'ADD');
    const change = { planId: addedPlans.at(-1)?.original.id, minutes: typed.duration };
    take(updateRemainingTime(current, find(taskId, current), change));
  }
  return { ...changes, warning, reducedFromSuggestion };
}

const sortKinds = (kinds: readonly PlanActionType[]): readonly PlanActionType[] => [
  ...kinds.filter((kind) => kind !== 'HAS_DUE_DATE'),
  ...kinds.filter((kind) => kind === 'HAS_DUE_DATE'),
];

function getRequest(kind: PlanActionType, typed: InLineParsingObject): PlanRequest {
  const { start, end, dueDate, duration, recurringObject: recurrence } = typed;
  if (kind === 'HAS_DUE_DATE') return { action: kind, end: dueDate };
  const request = { start, end, recurrence, replacesPlans: true };
  if (kind !== 'HAS_FIXED_PLAN') {
    return { ...request, action: recurrence ? 'HAS_RECURRING_PLAN' : 'HAS_DATED_PLAN' };
  }
  // A typed time counts more than a typed end, for the plan and for its block on the calendar.
  return { ...request, action: kind, end: start && duration ? extendDateWithDuration(start, duration) : end };
}
