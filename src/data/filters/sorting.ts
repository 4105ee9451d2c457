import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { ListRow } from '@/core/store/state';
import { isObject } from '@/core/utils/objects';
import type { Timestamp } from '@/platform/documents/types';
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

/** Rows without a key come last. */
function compareKeys(a: SortKey, b: SortKey): number {
  if (a === undefined || b === undefined) return Number(a === undefined) - Number(b === undefined);
  return a < b ? -1 : a > b ? 1 : 0;
}

/** Rows with equal keys keep their order. Descending turns everything round: rows without a key come first. */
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
    .sort((a, b) => direction * compareKeys(a.key, b.key))
    .map(({ row }) => row);
}

export const applySort = <Row extends ListRow>(
  { sort, sortOrder }: FilterObject,
  rows: readonly Row[],
): readonly Row[] =>
  typeof sort === 'string' && sort ? advancedFilteredSort(rows, sort, sortOrder === SortOrder.DESC) : rows;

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
