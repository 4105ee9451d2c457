import type { Plan } from '@/core/documents';
import { gettersOf, noEntries } from './field';

export { getCreatedAt } from './createdAt';

type MaybePlan = Plan | null | undefined;

const field = gettersOf<MaybePlan>();

export const getPlanId = field('id');
export const getPlanStart = field('start');
export const getPlanEnd = field('end');
export const getPlanRecurrencePattern = field('recurrencePattern');
export const getPlanRemainingTime = field('duration.remainingTime');
export const getPlanCompletedTime = field('duration.completedTime');
export const getPlanSchedulingOutcome = field('schedulingOutcome', noEntries);
export const getPlanSchedulingOutcomeStatus = field('schedulingOutcome.status');
export const getPlanSchedulingOutcomeInvalid = field('schedulingOutcome.invalid');
export const getPlanSchedulingOutcomeSlack = field('schedulingOutcome.slack');
export const getPlanSchedulingOutcomeUnscheduledReason = field('schedulingOutcome.unscheduledReason');
export const getPlanSchedulingOutcomeHot = field('schedulingOutcome.hot');
export const getPlanRecurrencePatternRuleText = field('recurrencePattern.ruleText');

/** A pattern without any field is none. */
export const isRecurring = (plan: MaybePlan): boolean =>
  Object.keys(getPlanRecurrencePattern(plan) ?? noEntries).length > 0;
