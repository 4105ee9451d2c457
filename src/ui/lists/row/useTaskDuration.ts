import { shallowEqual, useSelector } from 'react-redux';
import type { SessionId, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { getDurationFromInput } from '@/model/plans/durations';
import { hasPlan, isDoNotScheduled } from '@/queries/taskPredicates';

interface DurationQuery {
  readonly task: Task | null | undefined;
  readonly planId?: string | null;
  readonly sessionId?: SessionId | null;
  readonly durationParam?: number | null;
}

export const getTaskDurationValue = (
  ...minutes: readonly (number | null | undefined)[]
): number | undefined => minutes.find((value) => typeof value === 'number');

/** The minutes that are left of a task, a plan or a session. Only work that gets scheduled has a default. */
export function selectTaskDuration(
  state: RootState,
  { task, planId, sessionId, durationParam }: DurationQuery,
) {
  const found = task ? getDurationFromInput(state, task, planId, sessionId) : undefined;
  const taskDuration = getTaskDurationValue(found?.duration?.remainingTime);
  const taskDefaultDuration =
    !isDoNotScheduled(task) && hasPlan(task) ? getTaskDurationValue(found?.defaultDuration) : undefined;
  const isTaskDefaultDuration =
    getTaskDurationValue(durationParam, taskDuration) === undefined && taskDefaultDuration !== undefined;
  return { taskDuration, taskDefaultDuration, isTaskDefaultDuration };
}

export const useTaskDuration = (query: DurationQuery) =>
  useSelector((state: RootState) => selectTaskDuration(state, query), shallowEqual);
