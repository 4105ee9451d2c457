/*
 * Reads plan fields by path, giving undefined for what is missing.
 */
import type { Plan } from '@/core/documents';
import { gettersOf, noEntries } from '@/core/getters/field';

type MaybePlan = Plan | null | undefined;

const field = gettersOf<MaybePlan>();

export const getPlanId = field('id');
export const getPlanStart = field('start');
export const getPlanEnd = field('end');
export const getPlanRemainingTime = field('duration.remainingTime');
export const getPlanCompletedTime = field('duration.completedTime');
/**
 * A plan without an outcome gives the shared frozen object, the same reference on each call, so a
 * comparison by identity sees no change. A stored null is still handed over as null.
 */
export const getPlanSchedulingOutcome = field('schedulingOutcome', noEntries);
export const getPlanSchedulingOutcomeStatus = field('schedulingOutcome.status');
export const getPlanSchedulingOutcomeInvalid = field('schedulingOutcome.invalid');
export const getPlanSchedulingOutcomeSlack = field('schedulingOutcome.slack');
export const getPlanSchedulingOutcomeUnscheduledReason = field('schedulingOutcome.unscheduledReason');
export const getPlanSchedulingOutcomeHot = field('schedulingOutcome.hot');
