import type { TimeMapOperation } from '@/core/documents';
import { namesOf } from '@/core/vocabulary';
import type { RecurringComponentData } from '@/model/recurrence/wizardData';

/** The kind of plan that is asked for. */
export const PlanActionType = namesOf(
  'HAS_NO_PLAN',
  'HAS_DATED_PLAN',
  'HAS_SOMEDAY_PLAN',
  'HAS_START_ONLY_PLAN',
  'HAS_RECURRING_PLAN',
  'HAS_FIXED_PLAN',
  'HAS_DUE_DATE',
);
export type PlanActionType = keyof typeof PlanActionType;

/** Settings for a task, read from its typed name or from its tags. A field is absent where nothing was said. */
export interface InLineParsingObject {
  /** The typed name without the parts that were understood. */
  readonly name?: string;
  readonly planActionTypes?: readonly PlanActionType[];
  /** "YYYY-MM-DD", with a time of day for a fixed plan. Null at both ends is a plan for any time. */
  readonly start?: string | null;
  readonly end?: string | null;
  readonly dueDate?: string | null;
  /** Minutes. */
  readonly duration?: number;
  readonly tagIds?: readonly string[];
  readonly parentId?: string;
  readonly timeMapIds?: readonly string[];
  readonly timeMapOperation?: TimeMapOperation;
  readonly budgetZoneId?: string;
  readonly timeBlocked?: boolean;
  readonly priorityLevel?: number;
  /** With a level: at its top, not at its bottom. */
  readonly addToTop?: boolean;
  /** A level alone doesn't make the task part of the schedule. */
  readonly donotSetFlexiblePlan?: boolean;
  /** A priority number, where no level is given. */
  readonly priority?: number | null;
  readonly recurringObject?: RecurringComponentData | null;
  readonly completed?: boolean;
  readonly inTrash?: boolean;
}

export interface PlanRequest {
  readonly action: PlanActionType;
  /** The plan to change. Without one, or with one that the task only takes over, it gets a new plan. */
  readonly planId?: string | null | undefined;
  readonly start?: string | null | undefined;
  readonly end?: string | null | undefined;
  readonly recurrence?: RecurringComponentData | null | undefined;
  /** The new plan takes the place of all plans that the task has itself. */
  readonly replacesPlans?: boolean | undefined;
}
