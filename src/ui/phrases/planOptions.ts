import {
  type DateInput,
  type DateTime,
  getEndOfNextWeek,
  getEndOfThisWeek,
  getEndOfTomorrow,
  getMomentDate,
  getStartOfNextWeek,
  getStartOfThisWeek,
  getStartOfToday,
  getStartOfTomorrow,
  isValidDate,
} from '@/core/dates';
import type { PlanDates } from './planChecks';

export const popularPlanOptionsText = {
  flexible: 'Flexible',
  laterToday: 'Later Today',
  tomorrow: 'Tomorrow',
  thisWeek: 'This Week',
  nextWeek: 'Next Week',
} as const;

export type PopularPlanOption = (typeof popularPlanOptionsText)[keyof typeof popularPlanOptionsText];

export const PLAN_POP_UP_TAG_KEY = { END: 'end', START: 'start' } as const;
export const startTagPrefixText = 'Start from';
export const endTagPrefixText = 'Complete by';
export const someDayTagText = 'Flexible';
export const fixedPlanTagPrefixText = 'Scheduled as fixed time block on';

/** Null is an open side. */
export interface PlanPeriod {
  readonly planStart: DateTime | null;
  readonly planEnd: DateTime | null;
}

export function getPopularPlanOptionsDate(): Readonly<Record<PopularPlanOption, PlanPeriod>> {
  return {
    Flexible: { planStart: null, planEnd: null },
    'Later Today': { planStart: getStartOfToday(), planEnd: getStartOfToday() },
    Tomorrow: { planStart: getStartOfTomorrow(), planEnd: getEndOfTomorrow() },
    'This Week': { planStart: getStartOfThisWeek(), planEnd: getEndOfThisWeek() },
    'Next Week': { planStart: getStartOfNextWeek(), planEnd: getEndOfNextWeek() },
  };
}

const getFirstValidDate = (...dates: readonly DateInput[]): Date =>
  getMomentDate(dates.find((date) => date && isValidDate(date)) ?? getStartOfToday());

/** Where the picker of a plan's end starts. */
export const getPlanEndDateInDatePicker = (plan: PlanDates | null | undefined): Date =>
  getFirstValidDate(plan?.end, plan?.start);

/** The earliest date that the picker of a plan's end offers. */
export const getPlanMinimumDateInDatePicker = (plan: PlanDates | null | undefined): Date =>
  getFirstValidDate(plan?.start);
