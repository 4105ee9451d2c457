import { type DateInput, getEndOfDayEpoch, getEpochOfDate, getFormattedDuration } from '@/core/dates';
import type { CriterionValue } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import { namesOf } from '@/core/vocabulary';
import { findCriterion, readCriteria } from './criteria';
import { CriteriaType, DateRangeType } from './vocabulary';

/** What can change in the filter editor's own state. */
export const REDUCER_TYPE = namesOf(
  'SET_TIME_MAP_OPERATION',
  'SET_TAG_OPERATION',
  'TOGGLE_TIME_MAP_OPERATION',
  'TOGGLE_TAG_OPERATION',
  'TITLE',
  'PLAN_STATUS',
  'CAPTURE_TYPE',
  'SELECTED_TASK_ID',
  'SEARCH_KEYWORDS',
  'IS_TIME_BLOCKED',
  'IS_RECURRING',
  'DURATION',
  'CASCADING_PLAN_TYPE',
  'IS_DEPENDENT',
  'IS_FAVORITE',
  'IS_COMPLETED',
  'PLAN_DATE_RANGE',
  'BLOCKS_DATE_RANGE',
  'DUE_DATE_DATE_RANGE',
  'COMPLETED_IN_DATE_RANGE',
  'CREATED_IN_DATE_RANGE',
  'UPDATED_IN_DATE_RANGE',
  'SORT',
  'SORT_ORDER',
  'IS_LEAF',
  'IS_SECTION',
  'LOAD_ALL',
  'PRIORITY',
  'IS_ON_HOLD',
);
export type REDUCER_TYPE = keyof typeof REDUCER_TYPE;

/** What a filter holds of one kind. Without a criterion the values are absent, in one without them they are null. */
export interface SelectedFilterValues {
  readonly type: CriteriaType;
  readonly exist: boolean;
  readonly list: readonly string[];
  readonly string?: string | null;
  readonly number?: number | null;
  readonly boolean?: boolean | null;
  readonly lowerBound?: number | null;
  readonly upperBound?: number | null;
}

export function getSelectedFilterValues(
  filter: FilterObject | null | undefined,
  type: CriteriaType,
): SelectedFilterValues {
  const value = findCriterion(readCriteria(filter), type)?.value;
  if (!value) return { type, list: noItems, exist: false };
  const { string = null, number = null, boolean = null, lowerBound = null, upperBound = null } = value;
  return { type, string, number, boolean, lowerBound, upperBound, list: value.list ?? noItems, exist: true };
}

interface DateRangeAction {
  readonly type: Extract<REDUCER_TYPE, `${string}_DATE_RANGE`>;
  readonly payload: CriterionValue;
}
type Dispatch = (action: DateRangeAction) => void;

const dateRangeActions: Readonly<Partial<Record<CriteriaType, DateRangeAction['type']>>> = {
  SCHEDULE_PLAN: REDUCER_TYPE.PLAN_DATE_RANGE,
  SCHEDULE_BLOCKS: REDUCER_TYPE.BLOCKS_DATE_RANGE,
  SCHEDULE_DUE: REDUCER_TYPE.DUE_DATE_DATE_RANGE,
  CREATED_IN: REDUCER_TYPE.CREATED_IN_DATE_RANGE,
  COMPLETED_IN: REDUCER_TYPE.COMPLETED_IN_DATE_RANGE,
  UPDATED_IN: REDUCER_TYPE.UPDATED_IN_DATE_RANGE,
};

/** Takes over a range that was chosen for a criterion. With the flag, plans must lie in it whole. */
export function applyDateRange(
  criteriaType: CriteriaType,
  value: CriterionValue,
  dispatch: Dispatch,
  endingFlag?: boolean,
): void {
  const type = dateRangeActions[criteriaType];
  if (!type) return;
  const isPlan = criteriaType === CriteriaType.SCHEDULE_PLAN;
  dispatch({ type, payload: isPlan ? { ...value, boolean: endingFlag } : value });
}

/** The last day counts whole. */
export function applyAbsoluteDateRange(
  criteriaType: CriteriaType,
  from: DateInput,
  to: DateInput,
  dispatch: Dispatch,
  endingFlag?: boolean,
): void {
  const range = {
    string: DateRangeType.ABSOLUTE,
    lowerBound: getEpochOfDate(from),
    upperBound: getEndOfDayEpoch(to),
  };
  applyDateRange(criteriaType, range, dispatch, endingFlag);
}

export function durationChipTextValue(
  value: Pick<CriterionValue, 'lowerBound' | 'upperBound'> | null | undefined,
): string | null {
  if (!value) return null;
  const [lower, upper] = [getFormattedDuration(value.lowerBound), getFormattedDuration(value.upperBound)];
  if (lower && upper) return `${lower} - ${upper}`;
  return lower ? `Greater than or equal: ${lower}` : `Less than or equal: ${upper ?? ''}`;
}
