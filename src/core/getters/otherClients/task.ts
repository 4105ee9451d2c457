/*
 * Reads a task's own settings beside those under `inheritedConfigs`, one path per getter. The two
 * functions at the end combine or reduce such reads.
 */
import type { Task } from '@/core/documents';
import { gettersOf, noEntries, noItems } from '@/core/getters/field';

type MaybeTask = Task | null | undefined;

const field = gettersOf<MaybeTask>();

export const getTaskParentName = field('parentName');
export const getTaskUpdatedAt = field('updatedAt');
export const getTaskColor = field('color');
export const getInTrash = field('inTrash');
/**
 * A task without plans yields the shared empty list, so callers can loop over it at once.
 */
export const getTaskZentConfigPlans = field('zentConfig.plans', noItems);
export const getTaskZentConfigBudgetZoneId = field('zentConfig.budgetZoneId');
export const getTaskZentConfigDontSchedule = field('zentConfig.dontSchedule');
export const getTaskInheritedConfigsBgColor = field('inheritedConfigs.color.bg');
export const getTaskInheritedConfigsTimeMapIds = field('inheritedConfigs.timeMapIds', noItems);
export const getTaskInheritedConfigsBudgetZoneId = field('inheritedConfigs.budgetZoneId');
export const getTaskInheritedConfigsDontSchedule = field('inheritedConfigs.dontSchedule');
export const getInheritedConfigsInTrash = field('inheritedConfigs.inTrash');
export const getTaskSchedulingOutcome = field('schedulingOutcome', noEntries);
export const getTaskSchedulingOutcomeInvalid = field('schedulingOutcome.invalid');
export const getTaskSchedulingOutcomeSlack = field('schedulingOutcome.slack');
export const getTaskSchedulingOutcomeUnscheduledReason = field('schedulingOutcome.unscheduledReason');
export const getTaskSchedulingOutcomeHot = field('schedulingOutcome.hot');
export const getTaskSchedulingOutcomeEventCount = field('schedulingOutcome.eventCount');

/**
 * The task's own mark wins when it is truthy; otherwise the inherited one is returned as it is.
 * With `inTrash: false` and no inherited configs the result is therefore undefined, not false.
 */
export const isTaskInTrash = (task: MaybeTask): boolean | null | undefined =>
  getInTrash(task) || getInheritedConfigsInTrash(task);

/**
 * Looks at inherited plans only. An empty list gives false like a missing one, since its length 0
 * is falsy.
 */
export const getTaskHasInheritedPlan = (task: MaybeTask): boolean =>
  Boolean(task?.inheritedConfigs?.plans?.length);
