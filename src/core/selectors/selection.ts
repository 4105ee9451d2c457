import { createSelector } from '@reduxjs/toolkit';
import { gettersOf, noEntries, noItems } from '@/core/getters/field';
import type { ListRow, RootState } from '@/core/store/state';
import { getItemUniqueKey } from '@/core/uiState/itemKeys';
import type { ViewFilter } from '@/core/vocabulary';
import { getPopUpArgsUniqueKeys } from './popups';

const field = gettersOf<RootState>();

export const getSelectedData = field('applicationReducer.selectedData', noItems);
export const getSelectedDataById = field('applicationReducer.selectedDataById', noEntries);
export const getFilteredData = field('applicationReducer.filteredData', noItems);
export const getFilteredDataForPopup = field('applicationReducer.filteredDataForPopup', noItems);

/** Whether a row shows as selected. The row that opened a popup does so too, unless popups don't count. */
export const isItemSelectedUtil = (state: RootState, itemKey: string, checkPopups = true): boolean =>
  (checkPopups && getPopUpArgsUniqueKeys(state).includes(itemKey)) ||
  Boolean(getSelectedDataById(state)[itemKey]);

/** In the order of selection. The sessions of one task give its id once; a task's own row always gives its id. */
export const getSelectedTaskIds = createSelector([getSelectedData], (rows): readonly string[] => {
  const ids: string[] = [];
  for (const row of rows) {
    const id = row.task ? row.task.id : row.id;
    if (id && !(row.task && ids.includes(id))) ids.push(id);
  }
  return ids;
});

export function populateSelectedDataById(
  rows: readonly ListRow[],
  view: ViewFilter | null | undefined,
  isAdvancedFilter?: boolean,
): Readonly<Record<string, string>> {
  return Object.fromEntries(
    rows.map((row) => {
      const key = getItemUniqueKey(row, view, isAdvancedFilter);
      return [key, key];
    }),
  );
}

const getResultRows = (state: RootState, forPopup?: boolean): readonly ListRow[] =>
  forPopup ? getFilteredDataForPopup(state) : getFilteredData(state);

/** The names that the rows of a saved filter can be sorted by. */
export const getAdvancedFilterSortOptions = createSelector([getResultRows], (rows): readonly string[] =>
  Object.keys(rows.find(({ sortOptions }) => sortOptions)?.sortOptions ?? noEntries).map((name) =>
    name.toUpperCase(),
  ),
);
