import type { Plan, SchedulingOutcome, SessionException, Task } from '@/core/documents';
import { noEntries, noItems } from '@/core/getters/field';
import { isObjectEmpty } from '@/core/utils';
import { createUpdateObject, type UpdateObject } from '@/model/changes/changes';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { getDirectPlanIds } from '@/queries/settings';
import { inTrashTask, isCompleteTask, isDoNotScheduled, isOnHoldTask } from '@/queries/taskPredicates';
import { isPlannedAnew, type Plans, type TaskChange } from './blocks';

type Outcome = SchedulingOutcome | null | undefined;

/** What the scheduler has found out and no longer holds, marked as such. */
export interface Outdated {
  readonly task?: Partial<Task>;
  readonly plans: readonly UpdateObject<Plan>[];
}

/** While one of them holds, the scheduler leaves the task out, and says no more than that. */
const exclusions = [isOnHoldTask, isDoNotScheduled, inTrashTask];

const isLetInOrOut = ({ before, after }: TaskChange): boolean =>
  before !== undefined && exclusions.some((isExcluded) => isExcluded(before) !== isExcluded(after));

const isValid = (outcome: Outcome): boolean =>
  Boolean(outcome && !isObjectEmpty(outcome) && !outcome.invalid);

const outdate = (schedulingOutcome: Outcome) => ({
  schedulingOutcome: { ...schedulingOutcome, invalid: true },
});

export function getOutdated(task: TaskChange, plans: Plans): Outdated {
  const { before, after } = task;
  if (!after || isCompleteTask(after) || inTrashTask(after)) return { plans: noItems };
  const isAnew = isLetInOrOut(task);
  const isOutdated = isAnew || isPlannedAnew(task, plans);
  const exceptions = after.recurrenceInfo?.exceptions ?? noItems;
  const updated = exceptions.map((exception) =>
    (isOutdated && isValid(exception.schedulingOutcome)) || isMoved(exception, before)
      ? { ...exception, ...outdate(exception.schedulingOutcome) }
      : exception,
  );
  const changes: Partial<Task> = {
    ...(isOutdated && isValid(after.schedulingOutcome) && outdate(after.schedulingOutcome)),
    ...(updated.some((exception, index) => exception !== exceptions[index]) && {
      recurrenceInfo: { ...after.recurrenceInfo, exceptions: updated },
    }),
  };
  const ownPlans = isAnew ? getDirectPlanIds(after).flatMap((id) => plans.find(id) ?? []) : noItems;
  return {
    ...(!isObjectEmpty(changes) && { task: changes }),
    plans: ownPlans
      .filter(({ schedulingOutcome }) => isValid(schedulingOutcome))
      .map((plan) => createUpdateObject<Plan>(plan, outdate(plan.schedulingOutcome), 'UPDATE')),
  };
}

/** A session for which all went well has no outcome stored, and gets one only to say that it waits. */
function isMoved(exception: SessionException, before: Task | undefined): boolean {
  if (!before || exception.schedulingOutcome?.invalid) return false;
  const { deferredDate, end }: Partial<SessionException> =
    getSessionProps(before, exception.sessionId).exception ?? noEntries;
  return (
    (exception.deferredDate ?? null) !== (deferredDate ?? null) || (exception.end ?? null) !== (end ?? null)
  );
}
