import type { CaptureType } from '@/core/documents';
import { type NodeTimeMapOperation, namesOf } from '@/core/vocabulary';
import type { DateRangeType, PlanStatus, SchedulingPlanType, SortField, SortOrder } from './vocabulary';

/**
 * The choices of the filter editor: from the value to its label. They are listed in this order, and a choice comes
 * back as a position in it.
 */

type Labels<Value extends string> = Readonly<Partial<Record<Value, string>>>;

export const PLAN_STATUS_OPTIONS = {
  NOT_PLANNED: 'Not planned',
  PLANNED: 'Planned',
  SCHEDULED: 'Scheduled',
  UNSCHEDULED: 'Unscheduled',
  OVERDUE: 'Overdue',
  MISSED_PLAN: 'Missed the plan',
} as const satisfies Labels<PlanStatus>;

export const CAPTURE_TYPE_OPTIONS = {
  EMAIL: 'Email',
  ASANA: 'Asana',
  ZAPIER: 'Zapier',
  FIXED_EVENT: 'Calendar event',
} as const satisfies Labels<CaptureType>;

export const SORT_ORDER_OPTIONS = {
  ASC: 'Ascending',
  DESC: 'Descending',
} as const satisfies Labels<SortOrder>;

export const ADVANCED_FILTER_CASCADE_OPTION = {
  CASCADING: 'Has a cascading plan',
  SCHEDULABLE: 'Has a direct or cascaded plan',
} as const satisfies Labels<SchedulingPlanType>;

// Two answers each. The one that means "yes" comes first, but for the folder.
export const ADVANCED_FILTER_COMPLETED_STATUS_OPTION = {
  COMPLETE: 'Complete',
  INCOMPLETE: 'Incomplete',
} as const;
export const ADVANCED_FILTER_TIME_BLOCKED_OPTION = { TIME_BLOCK: 'Time Block', BUNDLE: 'Bundle' } as const;
export const ADVANCED_FILTER_RECURRING_OPTION = {
  RECURRING: 'Recurring',
  NONE_RECURRING: 'Non-recurring',
} as const;
export const ADVANCED_FILTER_DEPENDENT_OPTIONS = {
  DEPENDENT: 'Dependent on other task(s)',
  INDEPENDENT: 'Independent',
} as const;
export const ADVANCED_FILTER_LEAF_OPTION = { FOLDER: 'Folder', SUB_TASKS: 'Sub-task' } as const;
export const ADVANCED_FILTER_SECTION_OPTION = {
  SECTION: 'Is section',
  NOT_SECTION: 'Is not section',
} as const;
export const ADVANCED_FILTER_ON_HOLD_OPTION = {
  ON_HOLD: 'Is on hold',
  NOT_ON_HOLD: 'Is not on hold',
} as const;
export const ADVANCED_FILTER_FAVORITE_OPTIONS = {
  FAVORITE: 'In Favorites',
  NOT_FAVORITE: 'Not in Favorites',
} as const;

// Date ranges
export const ADVANCED_FILTER_DATE_RANGE_OPTIONS = {
  RELATIVE: 'Relative date range ...',
  ABSOLUTE: 'Absolute date range ...',
} as const;
/** With the second, a plan must lie in the range whole. */
export const ADVANCED_FILTER_PLAN_INCLUDING_OPTIONS = {
  INCLUDING: 'Plans including date range ...',
  ENDING: 'Plans ending in date range ...',
} as const;
export const ADVANCED_FILTER_RELATIVE_DATE_PRESENT_PAST_OPTIONS = {
  TODAY: 'Today',
  THIS_WEEK: 'This week',
  THIS_MONTH: 'This month',
  ANY_DATE_IN_PAST: 'Any date in the past',
  PAST_X_DAYS: 'Past   x   days',
} as const satisfies Labels<DateRangeType>;
export const ADVANCED_FILTER_RELATIVE_DATE_FUTURE_OPTIONS = {
  NEXT_X_DAYS: 'Next   x   days',
  NEXT_WEEK: 'Next week',
  TOMORROW: 'Tomorrow',
} as const satisfies Labels<DateRangeType>;
export const ADVANCED_FILTER_RELATIVE_EXTRA_OPTIONS = {
  FLEXIBLE: 'Flexible',
} as const satisfies Labels<DateRangeType>;
export const ADVANCED_FILTER_RELATIVE_DATE_OPTIONS = {
  ...ADVANCED_FILTER_RELATIVE_DATE_PRESENT_PAST_OPTIONS,
  ...ADVANCED_FILTER_RELATIVE_DATE_FUTURE_OPTIONS,
  ...ADVANCED_FILTER_RELATIVE_EXTRA_OPTIONS,
} as const;
export const ADVANCED_FILTER_QUICK_BOARD_FILTER = {
  TODAY: 'Today',
  THIS_WEEK: 'This week',
  THIS_MONTH: 'This month',
  NEXT_X_DAYS: 'Next   x   days',
} as const satisfies Labels<DateRangeType>;

export const ADVANCED_FILTER_OPERATION_OPTIONS = {
  AND: 'Match All',
  OR: 'Match Any',
} as const satisfies Labels<NodeTimeMapOperation>;

export const ADVANCED_FILTER_SORT_OPTIONS = {
  NAME: 'Name',
  DUE_DATE: 'Due date',
  TREE_ORDER: 'Outline order',
  ZONE: 'Zone',
  STATUS: 'Status',
  DURATION: 'Duration',
  CREATED_AT: 'Creation time',
  START_TIME: 'Start time',
  COMPLETION_TIME: 'Completion time',
} as const satisfies Labels<SortField>;

export const ADVANCED_FILTER_SUB_MENU_TYPE = namesOf(
  'TAG_TIME_MAP_ZONE',
  'PLAN_STATUS',
  'CAPTURE_TYPE',
  'COMPLETION_STATUS',
  'TIME_BLOCKED',
  'RECURRING',
  'CASCADE',
  'DEPENDENT',
  'SCHEDULE',
  'CREATED_COMPLETED',
  'DURATION',
  'RELATIVE_DATE_RANGE',
  'FAVORITE',
  'DATE_PICKER_OPTION',
  'SUB_TASKS',
  'SECTION',
  'PLAN_INCLUDING_RANGE',
  'PLANS_INCLUDING',
  'PLANS_ENDING',
  'PRIORITY',
  'ON_HOLD',
);
