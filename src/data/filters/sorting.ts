import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { ListRow } from '@/core/store/state';
import { isObject } from '@/core/utils/objects';
import type { Timestamp } from '@/platform/documents/types';
import { compareTexts } from '@/queries/sorting';
import { readCriteria } from './criteria';
import { CriteriaType } from './criterionKinds';
import { getCreatedAtText } from './sortKeys';
import { isValueOf, SortField, SortOrder } from './vocabulary';

type SortKey = string | number | undefined;

const isTimestamp = (value: unknown): value is Timestamp => isObject(value) && 'toDate' in value;

/** Nothing, zero and the empty text are no key. */
function getKey(row: ListRow, name: string): SortKey {
  const key = row.sortOptions?.[name];
  if (isTimestamp(key)) return getCreatedAtText(key);
  return typeof key === 'string' || typeof key === 'number' ? key || undefined : undefined;
}

/** Places in the outline, days and ids have an order of their own, which is no language's. */
function compareKeys(a: string | number, b: string | number, areNames: boolean): number {
  if (areNames) return compareTexts(String(a), String(b));
  return a < b ? -1 : a > b ? 1 : 0;
}

/** Rows with equal keys keep their order, and those without a key come last in both directions. */
export function advancedFilteredSort<Row extends ListRow>(
  rows: readonly Row[],
  sort: string,
  descending: boolean,
): readonly Row[] {
  const field = sort.toUpperCase();
  if (!isValueOf(SortField, field)) return rows;
  const direction = descending ? -1 : 1;
  return rows
    .map((row) => ({ row, key: getKey(row, field.toLowerCase()) }))
    .sort(({ key: a }, { key: b }) =>
      a === undefined || b === undefined
        ? Number(a === undefined) - Number(b === undefined)
        : direction * compareKeys(a, b, field === SortField.NAME),
    )
    .map(({ row }) => row);
}

/** A filter that was stored without an order is ascending. */
export const getSortOrder = ({ sortOrder }: FilterObject): SortOrder =>
  sortOrder === SortOrder.DESC ? SortOrder.DESC : SortOrder.ASC;

export const applySort = <Row extends ListRow>(filter: FilterObject, rows: readonly Row[]): readonly Row[] =>
  typeof filter.sort === 'string' && filter.sort
    ? advancedFilteredSort(rows, filter.sort, getSortOrder(filter) === SortOrder.DESC)
    : rows;

/** What the rows of a filter can be sorted by. */
export function getAvailableSort(filterObject: FilterObject | null | undefined): readonly SortField[] {
  const types = readCriteria(filterObject).map(({ type }) => type);
  return [
    SortField.COMPLETION_TIME,
    SortField.ZONE,
    SortField.TREE_ORDER,
    SortField.STATUS,
    SortField.DURATION,
    SortField.DUE_DATE,
    SortField.CREATED_AT,
    SortField.NAME,
    ...(types.includes(CriteriaType.SCHEDULE_BLOCKS) ? [SortField.START_TIME] : []),
    ...(types.includes(CriteriaType.SCHEDULE_PLAN) ? [SortField.PLAN_END] : []),
  ];
}
