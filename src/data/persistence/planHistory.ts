import type { Plan } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { namesOf } from '@/core/vocabulary';
import { type ChangeSet, FirestoreOperation } from '@/model/changes/changes';
import { isFromDueDate } from '@/model/plans/dueDates';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';

/** Why a plan went. Undoing a completion brings back only a plan that went with it. */
export const RemovePlanActionType = namesOf('DELETE_OR_NLP', 'COMPLETE');
export type RemovePlanActionType = keyof typeof RemovePlanActionType;

export interface PlanHistoryRecord extends Omit<Plan, 'id' | 'schedulingOutcome' | 'suggestionInfo'> {
  readonly lastAction: RemovePlanActionType;
  /** Of the task, where the plan went with its completion. By this its plans are found again. */
  readonly completedAt?: number;
  readonly planId: string;
  /** All plans that the task lost together, in its own order. */
  readonly removedIds: readonly string[];
}

/** Of two removals in the same millisecond, the second one must be found. */
let latestRecord = 0;

/** What each task keeps of the plans that a change set deletes, by task id, the newest record first. */
export function getPlanHistory(
  { plans = {}, tasks = {} }: ChangeSet,
  state: RootState,
  now: number,
): ReadonlyMap<string, readonly PlanHistoryRecord[]> {
  const getReason = (taskId: string): Pick<PlanHistoryRecord, 'lastAction' | 'completedAt'> => {
    const stored = find(taskId, state);
    const { completed, completedAt } = tasks[taskId]?.changes.zentConfig ?? {};
    return stored && !stored.zentConfig?.completed && completed
      ? { lastAction: 'COMPLETE', ...(completedAt && { completedAt }) }
      : { lastAction: 'DELETE_OR_NLP' };
  };
  const newest = Math.max(now, latestRecord + Object.keys(plans).length);
  latestRecord = newest;
  const deleted = new Map<string, Plan[]>();
  for (const [id, { method }] of Object.entries(plans)) {
    const plan = method === FirestoreOperation.DELETE ? findPlan(id, state) : undefined;
    if (plan?.taskId) deleted.set(plan.taskId, [...(deleted.get(plan.taskId) ?? []), plan]);
  }
  return new Map(
    [...deleted].map(([taskId, ofTask]) => {
      const reason = getReason(taskId);
      const ids = ofTask.map(({ id }) => id);
      const listedIds = find(taskId, state)?.zentConfig?.plans ?? [];
      const removedIds = ids.sort((a, b) => listedIds.indexOf(a) - listedIds.indexOf(b));
      // The plan that ends last is the one to find, so each record is a millisecond older than the one before.
      const records = ofTask
        .sort(compareByEnd)
        .map((plan, index) => ({ ...toRecord(plan), ...reason, removedIds, updatedAt: newest - index }));
      return [taskId, records];
    }),
  );
}

/** The latest end first, plans without one last. */
const compareByEnd = ({ end: a }: Plan, { end: b }: Plan): number =>
  (a ?? '') === (b ?? '') ? 0 : (a ?? '') > (b ?? '') ? -1 : 1;

/** A plan that came with a due date still goes along with it when it is back. */
const toRecord = (plan: Plan) => {
  const { id: planId, schedulingOutcome, suggestionInfo, planChange, ...kept } = plan;
  return { ...kept, ...(isFromDueDate(plan) && { planChange }), planId };
};
