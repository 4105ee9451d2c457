import { endAtMidnight, getMinutesBetween, isStartOrEndOfDay } from '@/core/dates';
import type { Plan, WorkDuration } from '@/core/documents';

/*
 * An appointment for whole days only says when, and not how long its work takes. What it has in minutes is the length
 * of those days, which is of no use for another plan.
 */

/** Stored with an end at 23:59:59, or at the midnight after it. */
export const isWholeDays = ({ type, start, end }: Partial<Plan> = {}): boolean =>
  Boolean(
    type === 'FIXED' && start && end && isStartOrEndOfDay(start) && isStartOrEndOfDay(endAtMidnight(end)),
  );

/** Minutes that somebody has entered for the work are another number, and stay. */
function getMinutesOfDays(plan: Plan): number {
  const { remainingTime, completedTime } = plan.duration ?? {};
  if (!remainingTime || !isWholeDays(plan)) return 0;
  const length = getMinutesBetween(plan.start, endAtMidnight(plan.end ?? ''));
  return remainingTime + (completedTime ?? 0) === length ? remainingTime : 0;
}

/** The work without the minutes that the given plans have for their days. */
export function withoutDays(
  duration: WorkDuration | null | undefined,
  plans: readonly Plan[],
): WorkDuration | null | undefined {
  const ofDays = plans.reduce((sum, plan) => sum + getMinutesOfDays(plan), 0);
  if (!duration || ofDays === 0) return duration;
  const minutes = (duration.remainingTime ?? 0) - ofDays;
  return { ...duration, remainingTime: minutes > 0 ? minutes : null };
}
