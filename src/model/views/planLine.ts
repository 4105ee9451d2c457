/*
 * Puts one plan into words for the summary: where it comes from, how much time is left and by when
 * it is due. A recurring plan is told by its rule text alone; for the others describePeriod words
 * the start and end.
 */
import {
  getFormattedDate,
  getFormattedDuration,
  isSameDate,
  isToday,
  isTomorrow,
  toLastDay,
} from '@/core/dates';
import type { Plan, Task } from '@/core/documents';
import { isRecurring } from '@/core/getters/plan';
import type { RootState } from '@/core/store/state';
import { PlanType } from '@/core/vocabulary';
import { getRemainingTime } from '@/model/plans/durations';
import { hasPlanInDirectPlan } from '@/queries/taskPredicates';

/** The plan in words, as a recurring or as a single one. Neither where a recurring plan has no text. */
export function getPlanPropsForPlanSummery(
  plan: Plan,
  task: Task,
  state: RootState,
): { readonly recurring?: string; readonly normal?: string } {
  const source = hasPlanInDirectPlan(plan.id, task) ? '' : 'Inherited: ';
  if (isRecurring(plan)) {
    const ruleText = plan.recurrencePattern?.ruleText;
    return ruleText ? { recurring: source + ruleText } : {};
  }
  // No space is set between duration and period, so the duration text has to bring its own.
  const { remainingTime } = getRemainingTime(task.id, plan.id, state, task);
  return { normal: `${source}${getFormattedDuration(remainingTime) ?? ''}${describePeriod(plan)}` };
}

function describePeriod({ type, start, end }: Plan): string {
  const endText = end && getFormattedDate(type === PlanType.FIXED ? toLastDay(end) : end);
  if (!endText) return start ? `to start from ${getFormattedDate(start)}` : 'Flexible';
  if (type === PlanType.FIXED) return `to be completed ${endText}`;
  // Only a period within one day names the day itself: start and end on 10 April give "on 10 Apr",
  // a start on 6 March gives "by 10 Apr".
  if (!start || !isSameDate(start, end)) return `to be completed by ${endText}`;
  return isToday(end) || isTomorrow(end) ? `to be completed ${endText}` : `to be completed on ${endText}`;
}
