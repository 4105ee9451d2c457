import type { Criterion, Task } from '@/core/documents';
import {
  getAdvanceFilterById,
  getFilteredData,
  getFilteredDataForPopup,
  getRootNodeId,
} from '@/core/selectors';
import { type FilterObject, ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListRow, RootState, ToggleFilter } from '@/core/store/state';
import { isDeepEqual, keepList } from '@/core/utils/equality';
import { isObjectEmpty } from '@/core/utils/objects';
import { hasCompletedToggleCondition, hasSessionCompletedToggleCondition } from '@/queries/views';
import { findCriterion, readCriteria } from './criteria';
import { CriteriaType } from './criterionKinds';
import { makeKeywordTest } from './itemRules';
import { generateSessions } from './preparation';
import { filter } from './run';
import { applySort } from './sorting';
import { FilterNextAction } from './vocabulary';

type MaybeFilter = FilterObject | null | undefined;

/** What the rows of the filter that ran before are good for: nothing when the criteria differ. */
export function getNextActionForAdvanceFilter(
  cachedFilter: FilterObject,
  filterObject: FilterObject,
  _oldRows: readonly ListRow[],
  rootId: string | null | undefined,
  forKanban: boolean,
): FilterNextAction {
  if (forKanban) return FilterNextAction.CONTINUE;
  if (selectsNothing(filterObject, rootId)) return FilterNextAction.RETURN_EMPTY_LIST;
  const differs = (field: keyof FilterObject) => !isDeepEqual(cachedFilter[field], filterObject[field]);
  if (isObjectEmpty(cachedFilter) || differs('criteria')) return FilterNextAction.CONTINUE;
  if (differs('sort') || differs('sortOrder')) {
    // Without a sort the rows stand in the order of a run.
    return filterObject.sort ? FilterNextAction.DO_SORT_ON_OLD_RESULT : FilterNextAction.CONTINUE;
  }
  return differs('name') || differs('color') ? FilterNextAction.RETURN_OLD_RESULT : FilterNextAction.CONTINUE;
}

/** A new filter in the editor names the whole outline and nothing else. */
function selectsNothing(filterObject: FilterObject, rootId: string | null | undefined): boolean {
  const criteria = readCriteria(filterObject);
  const [first] = criteria;
  return (
    !first || (criteria.length === 1 && first.type === CriteriaType.PARENT && first.value.string === rootId)
  );
}

/**
 * The filter behind each list of rows. The list, the editor's preview and the priority board share one cache, so the
 * filter that ran last may have made other rows than those at hand. Rows that were changed since have no entry,
 * and are not used again.
 */
const filtersOfRows = new WeakMap<readonly ListRow[], FilterObject>();

/** The rows of a filter: of the given one, which needn't be stored, or else of the stored one. */
export function prepareDataForFilter(
  state: RootState,
  filterId: string | null | undefined,
  filterObject?: FilterObject | null,
  forPopup = false,
  forKanban = false,
): readonly ListRow[] {
  const wanted = filterObject ?? getAdvanceFilterById(state, filterId);
  if (!wanted || isObjectEmpty(wanted)) return [];
  const oldRows = forPopup ? getFilteredDataForPopup(state) : getFilteredData(state);
  const lastFilter = ShareCodeValues.filterObject;
  const cachedFilter = isObjectEmpty(lastFilter) ? lastFilter : (filtersOfRows.get(oldRows) ?? {});
  ShareCodeValues.filterObject = { ...wanted };
  const rows = getRows(state, wanted, cachedFilter, oldRows, forKanban);
  if (rows.length > 0) filtersOfRows.set(rows, wanted);
  return rows;
}

function getRows(
  state: RootState,
  filterObject: FilterObject,
  cachedFilter: FilterObject,
  oldRows: readonly ListRow[],
  forKanban: boolean,
): readonly ListRow[] {
  const rootId = getRootNodeId(state);
  const run = () =>
    keepList(
      oldRows,
      filter(state, () => generateSessions(state), filterObject, forKanban),
    );
  switch (getNextActionForAdvanceFilter(cachedFilter, filterObject, oldRows, rootId, forKanban)) {
    case FilterNextAction.RETURN_EMPTY_LIST:
      return [];
    case FilterNextAction.RETURN_OLD_RESULT:
      return oldRows;
    case FilterNextAction.DO_SORT_ON_OLD_RESULT:
      // A task that changed meanwhile stands there as it arrived, without anything to sort it by.
      return oldRows.every(({ sortOptions }) => sortOptions) ? applySort(filterObject, oldRows) : run();
    default:
      return run();
  }
}

/** The cards of the priority board, worked out afresh. */
export const prepareDataForKanban = (
  state: RootState,
  filterId: string | null | undefined,
  filterObject?: FilterObject | null,
) => ({ kanbanCandidates: prepareDataForFilter(state, filterId, filterObject, true, true) });

/** The former rows among which a filter's words can be looked for. */
export function keywordSearchInPreviousResult(
  rows: readonly ListRow[] | null | undefined,
  criteria: readonly Criterion[],
): readonly ListRow[] {
  const keywords = findCriterion(criteria, CriteriaType.KEYWORDS);
  const hasKeywords = keywords && makeKeywordTest(keywords.value);
  return (rows ?? []).filter((row) => !hasKeywords || hasKeywords(isTask(row) ? row : (row.task ?? {})));
}

/** The next run starts afresh. */
export function resetSharedValueForAdvancedFilter(): void {
  ShareCodeValues.filterObject = {};
}

/** The rows that the list's choice on completed items lets through. A filter on completion has the last word. */
export function applyToggleFilterOnAdvancedFilterItems(
  rows: readonly ListRow[],
  toggleFilter: ToggleFilter,
  filterObject: MaybeFilter,
): readonly ListRow[] {
  const criteria = readCriteria(filterObject);
  if (findCriterion(criteria, CriteriaType.COMPLETED) || findCriterion(criteria, CriteriaType.COMPLETED_IN)) {
    return rows;
  }
  const shown = rows.filter((row) =>
    isTask(row)
      ? hasCompletedToggleCondition(row, toggleFilter)
      : hasSessionCompletedToggleCondition(row.sessionProps, toggleFilter),
  );
  const kept = keepList(rows, shown);
  const usedFilter = filtersOfRows.get(rows);
  if (usedFilter) filtersOfRows.set(kept, usedFilter);
  return kept;
}

const isTask = (row: ListRow): row is ListRow & Task => !row.task && Boolean(row.id);
