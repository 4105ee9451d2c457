/*
 * Reads a plan's recurrence pattern, tells from it whether the plan recurs, and passes on
 * `getCreatedAt`.
 */
import type { Plan } from '@/core/documents';
import { gettersOf, noEntries } from './field';

export { getCreatedAt } from './createdAt';

type MaybePlan = Plan | null | undefined;

const field = gettersOf<MaybePlan>();

/**
 * May be null or undefined; `isRecurring` turns both into an empty object.
 */
export const getPlanRecurrencePattern = field('recurrencePattern');
export const getPlanRecurrencePatternRuleText = field('recurrencePattern.ruleText');

/** A pattern without any field is none. */
export const isRecurring = (plan: MaybePlan): boolean =>
  Object.keys(getPlanRecurrencePattern(plan) ?? noEntries).length > 0;
