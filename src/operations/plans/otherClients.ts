import type { SessionId, Task } from '@/core/documents';
import * as durations from '@/model/plans/durations';
import { type MaybeId, query } from '@/operations/commands';
import { getRecurringPlan } from '@/queries/planReadings';
import { find } from '@/queries/tasks';

/** The time that is set, beside the user's default. An empty record for a task that isn't loaded. */
export const getDuration = (taskId: MaybeId, planId?: MaybeId, sessionId?: SessionId | null) =>
  query((state): Partial<durations.EditedDuration> => {
    const task = find(taskId, state);
    return task ? durations.getDurationFromInput(state, task, planId, sessionId) : {};
  });

export const getRemainingTime = (taskId: string, planId?: MaybeId) =>
  query((state) => durations.getRemainingTime(taskId, planId, state));

export const hasRecurringPlan = (task: Task | null | undefined) =>
  query((state) => getRecurringPlan(task, state) !== undefined);
