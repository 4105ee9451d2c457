import { durationChipTextValue, type SelectedFilterValues } from '@/data/filters/editorActions';
import {
  ADVANCED_FILTER_CASCADE_OPTION,
  ADVANCED_FILTER_COMPLETED_STATUS_OPTION,
  ADVANCED_FILTER_DEPENDENT_OPTIONS,
  ADVANCED_FILTER_FAVORITE_OPTIONS,
  ADVANCED_FILTER_LEAF_OPTION,
  ADVANCED_FILTER_RECURRING_OPTION,
  ADVANCED_FILTER_TIME_BLOCKED_OPTION,
  PLAN_STATUS_OPTIONS,
} from '@/data/filters/editorTables';
import type { CriteriaType } from '@/data/filters/vocabulary';
import type { FieldAction } from '@/ui/filters/state/editorState';
import { getDateRangeTextValue, getLabel, type OptionTable } from './criterionTexts';

interface Choice {
  readonly label: string;
  readonly payload: string | boolean;
}

/** How a criterion of a single value is chosen and shown. */
export interface Control {
  readonly type: CriteriaType;
  /** Sets the criterion, and deletes it with null. */
  readonly action: FieldAction['type'];
  readonly chip: string;
  /** Stands before the value in the criterion's row. */
  readonly prefix: string;
  /** The entries of a sheet, or the editor that opens instead. */
  readonly chooser: readonly Choice[] | 'duration' | 'dateRange';
  readonly getText: (values: SelectedFilterValues) => string | null | undefined;
}

type Kind = Pick<Control, 'chooser' | 'getText'>;

const oneOf = (table: OptionTable): Kind => ({
  chooser: Object.entries(table).map(([payload, label]) => ({ label, payload })),
  getText: ({ string }) => getLabel(table, string),
});

function yesOrNo<Table extends OptionTable>(table: Table, yes: keyof Table): Kind {
  const chooser = Object.entries(table).map(([key, label]) => ({ label, payload: key === yes }));
  return {
    chooser,
    getText: ({ boolean }) => chooser.find(({ payload }) => payload === Boolean(boolean))?.label,
  };
}

const duration: Kind = { chooser: 'duration', getText: durationChipTextValue };
const dateRange: Kind = { chooser: 'dateRange', getText: getDateRangeTextValue };

const control = (
  type: CriteriaType,
  action: Control['action'],
  chip: string,
  prefix: string,
  kind: Kind,
): Control => ({
  type,
  action,
  chip,
  prefix,
  ...kind,
});

/** In the order of their chips. */
// biome-ignore format: one row for each criterion
export const chipControls: readonly Control[] = [
  control('STATUS', 'PLAN_STATUS', 'Planning Status', 'PLAN STATUS:', oneOf(PLAN_STATUS_OPTIONS)),
  control('COMPLETED', 'IS_COMPLETED', 'Completion Status', 'COMPLETED:', yesOrNo(ADVANCED_FILTER_COMPLETED_STATUS_OPTION, 'COMPLETE')),
  control('TIME_BLOCKED', 'IS_TIME_BLOCKED', 'Time Blocked', 'TIME BLOCKED:', yesOrNo(ADVANCED_FILTER_TIME_BLOCKED_OPTION, 'TIME_BLOCK')),
  control('RECURRING', 'IS_RECURRING', 'Recurring', 'RECURRING:', yesOrNo(ADVANCED_FILTER_RECURRING_OPTION, 'RECURRING')),
  control('SCHEDULING_PLAN_TYPE', 'CASCADING_PLAN_TYPE', 'Cascaded Plan', 'CASCADE:', oneOf(ADVANCED_FILTER_CASCADE_OPTION)),
  control('DEPENDENT', 'IS_DEPENDENT', 'Dependent', 'DEPENDENT:', yesOrNo(ADVANCED_FILTER_DEPENDENT_OPTIONS, 'DEPENDENT')),
  control('LEAF', 'IS_LEAF', 'Type', 'Type:', yesOrNo(ADVANCED_FILTER_LEAF_OPTION, 'SUB_TASKS')),
  control('FAVORITE', 'IS_FAVORITE', 'Favorites', 'FAVORITE:', yesOrNo(ADVANCED_FILTER_FAVORITE_OPTIONS, 'FAVORITE')),
  control('DURATION', 'DURATION', 'Duration', 'DURATION:', duration),
  control('SCHEDULE_PLAN', 'PLAN_DATE_RANGE', 'Plan', 'PLAN:', dateRange),
  control('SCHEDULE_BLOCKS', 'BLOCKS_DATE_RANGE', 'Schedule Blocks', 'SCHEDULED BLOCKS:', dateRange),
  control('SCHEDULE_DUE', 'DUE_DATE_DATE_RANGE', 'Due Date', 'DUE DATE:', dateRange),
  control('COMPLETED_IN', 'COMPLETED_IN_DATE_RANGE', 'Completed in', 'COMPLETED IN:', dateRange),
  control('UPDATED_IN', 'UPDATED_IN_DATE_RANGE', 'Last Edit in', 'UPDATED IN:', dateRange),
  control('CREATED_IN', 'CREATED_IN_DATE_RANGE', 'Created in', 'CREATED IN:', dateRange),
];

const rowOrder: readonly CriteriaType[] = [
  'STATUS',
  'TIME_BLOCKED',
  'RECURRING',
  'DURATION',
  'SCHEDULING_PLAN_TYPE',
  'DEPENDENT',
  'FAVORITE',
  'SCHEDULE_PLAN',
  'SCHEDULE_BLOCKS',
  'SCHEDULE_DUE',
  'CREATED_IN',
  'COMPLETED_IN',
  'UPDATED_IN',
  'COMPLETED',
  'LEAF',
];

export const rowControls = rowOrder.flatMap((row) => chipControls.filter(({ type }) => type === row));
