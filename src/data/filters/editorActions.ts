import { type DateInput, getEndOfDayEpoch, getEpochOfDate } from '@/core/dates';
import type { CriterionValue } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import { findCriterion, readCriteria } from './criteria';
import { CriteriaType, criteriaTypes, criterionKinds } from './criterionKinds';
import { dateRange } from './valueForms';
import { DateRangeType } from './vocabulary';

type RecordOf<Type extends CriteriaType> = (typeof criterionKinds)[Type]['record'];
/** The fields of the filter editor's record that are a criterion by themselves. */
export type CriterionField = NonNullable<RecordOf<CriteriaType>>[0];
type CriterionAction = NonNullable<RecordOf<CriteriaType>>[1];

/** What can change in the filter editor's record. */
export type REDUCER_TYPE =
  | CriterionAction
  | 'SET_TIME_MAP_OPERATION'
  | 'SET_TAG_OPERATION'
  | 'TOGGLE_TIME_MAP_OPERATION'
  | 'TOGGLE_TAG_OPERATION'
  | 'TITLE'
  | 'SEARCH_KEYWORDS'
  | 'SORT'
  | 'SORT_ORDER'
  | 'LOAD_ALL';

/** Where the editor's record keeps a criterion. None for what is typed or comes from a picker. */
export const criterionRecords = criteriaTypes.flatMap((type) => {
  const { record } = criterionKinds[type];
  return record ? [{ type, field: record[0], action: record[1] }] : [];
});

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

type Dispatch = (action: { readonly type: CriterionAction; readonly payload: CriterionValue }) => void;

/** Takes over a range that was chosen for a criterion. With the flag, plans must lie in it whole. */
export function applyDateRange(
  criteriaType: CriteriaType,
  value: CriterionValue,
  dispatch: Dispatch,
  endingFlag?: boolean,
): void {
  const { value: form, record } = criterionKinds[criteriaType];
  if (form !== dateRange || !record) return;
  const isPlan = criteriaType === CriteriaType.SCHEDULE_PLAN;
  dispatch({ type: record[1], payload: isPlan ? { ...value, boolean: endingFlag } : value });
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
