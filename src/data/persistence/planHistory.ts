import type { Plan } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { namesOf } from '@/core/vocabulary';
import { type ChangeSet, FirestoreOperation } from '@/model/changes/changes';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';

/** Why a plan went. Undoing a completion brings back only a plan that went with it. */
export const RemovePlanActionType = namesOf('DELETE_OR_NLP', 'COMPLETE');
export type RemovePlanActionType = keyof typeof RemovePlanActionType;

export interface PlanHistoryRecord
  extends Omit<Plan, 'id' | 'schedulingOutcome' | 'suggestionInfo' | 'planChange'> {
  readonly lastAction: RemovePlanActionType;
}

/** What each task keeps of the plans that a change set deletes, by task id, the newest record first. */
export function getPlanHistory(
  { plans = {}, tasks = {} }: ChangeSet,
  state: RootState,
  now: number,
): ReadonlyMap<string, readonly PlanHistoryRecord[]> {
  const isBeingCompleted = (taskId: string): boolean => {
    const stored = find(taskId, state);
    return Boolean(stored && !stored.zentConfig?.completed && tasks[taskId]?.changes.zentConfig?.completed);
  };
  const deleted = new Map<string, Plan[]>();
  for (const [id, { method }] of Object.entries(plans)) {
    const plan = method === FirestoreOperation.DELETE ? findPlan(id, state) : undefined;
    if (plan?.taskId) deleted.set(plan.taskId, [...(deleted.get(plan.taskId) ?? []), plan]);
  }
  return new Map(
    [...deleted].map(([taskId, ofTask]) => {
      const lastAction = RemovePlanActionType[isBeingCompleted(taskId) ? 'COMPLETE' : 'DELETE_OR_NLP'];
      // The plan that ends last is the one to find, so each record is a millisecond older than the one before.
      const records = ofTask
        .sort(compareByEnd)
        .map((plan, index) => ({ ...toRecord(plan), lastAction, updatedAt: now - index }));
      return [taskId, records];
    }),
  );
}

/** The latest end first, plans without one last. */
const compareByEnd = ({ end: a }: Plan, { end: b }: Plan): number =>
  (a ?? '') === (b ?? '') ? 0 : (a ?? '') > (b ?? '') ? -1 : 1;

const toRecord = ({
  id: _id,
  schedulingOutcome: _outcome,
  suggestionInfo: _suggestion,
  planChange: _change,
  ...kept
}: Plan) => kept;
