import { namesOf } from '@/core/vocabulary';

/** The words of stored filters. Each value is stored as its name. */

type ValueOf<Table> = Table[keyof Table];

export const DateRangeType = namesOf(
  'TODAY',
  'TOMORROW',
  'THIS_WEEK',
  'NEXT_WEEK',
  'THIS_MONTH',
  'NEXT_X_DAYS',
  'PAST_X_DAYS',
  'ANY_DATE_IN_PAST',
  'ABSOLUTE',
  'FLEXIBLE',
);
export type DateRangeType = ValueOf<typeof DateRangeType>;

export const PlanStatus = namesOf(
  'NOT_PLANNED',
  'PLANNED',
  'UNSCHEDULED',
  'SCHEDULED',
  'OVERDUE',
  'ON_HOLD',
  'MISSED_PLAN',
);
export type PlanStatus = ValueOf<typeof PlanStatus>;

export const SchedulingPlanType = namesOf('SCHEDULABLE', 'CASCADING');
export type SchedulingPlanType = ValueOf<typeof SchedulingPlanType>;

/** In lower case, these are the names of the sort keys that each row carries. */
export const SortField = namesOf(
  'NAME',
  'PLAN_END',
  'DUE_DATE',
  'TREE_ORDER',
  'ZONE',
  'STATUS',
  'DURATION',
  'CREATED_AT',
  'START_TIME',
  'COMPLETION_TIME',
);
export type SortField = ValueOf<typeof SortField>;

export const SortOrder = namesOf('ASC', 'DESC');
export type SortOrder = ValueOf<typeof SortOrder>;

/** What a run does with the rows of the run before it. */
export const FilterNextAction = namesOf(
  'CONTINUE',
  'KEYWORD_SEARCH_ON_OLD_RESULT',
  'DO_SORT_ON_OLD_RESULT',
  'RETURN_EMPTY_LIST',
  'RETURN_OLD_RESULT',
);
export type FilterNextAction = ValueOf<typeof FilterNextAction>;

/** Whether a table has the text among its values. Stored texts can be anything. */
export const isValueOf = <Value extends string>(
  table: Readonly<Record<Value, Value>>,
  text: unknown,
): text is Value => typeof text === 'string' && Object.hasOwn(table, text);
