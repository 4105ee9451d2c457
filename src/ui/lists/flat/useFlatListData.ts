/*
 * Picks the rows of a flat list and tells whether they are still awaited, may be dragged or are an
 * empty search. A filter's rows are read straight from the store. Others are worked out in a
 * layout effect and kept in local state with the view they belong to. Both hooks run on each
 * render, and the kind of list decides which result counts.
 */
import { useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { noItems } from '@/core/getters/field';
import {
  getBundleId,
  getEnableSearch,
  getFilteredData,
  getFilteredDataForPopup,
  getFilteredEvents,
  getFilteredTasks,
  getLastFilter,
  getSchedulingInProgress,
  getSearchedTasks,
} from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { ViewFilter } from '@/core/vocabulary';
import { getBundleData, getBundleMembers } from '@/operations/events';
import { getNextSevenDaysData, getTodayData, refreshView } from '@/operations/views';
import { useKeptPresent } from '@/ui/lists/useKeptPresent';
import { type FlatRow, sortBundleRows } from './rowData';
import { useFlatListSort } from './useFlatListSort';

export interface FlatListKind {
  readonly isInAdvancedFilter: boolean;
  readonly isInAdvancedFilterPopUp: boolean;
  /** The list shows the members of this bundle. */
  readonly bundleEventId: string | undefined;
}

/** The rows of the view in the store, or of a search or a bundle. They stand still during a schedule run. */
function useRowsOfView({ isInAdvancedFilter, bundleEventId }: FlatListKind) {
  const dispatch = useDispatch<AppDispatch>();
  const view = useSelector(getLastFilter);
  const tasks = useSelector(getFilteredTasks);
  const events = useSelector(getFilteredEvents);
  const found = useSelector(getSearchedTasks);
  const enableSearch = useSelector(getEnableSearch);
  const isScheduling = useSelector(getSchedulingInProgress);
  const bundleId = useSelector(getBundleId);
  const { sortTasks } = useFlatListSort(view);
  // Stays undefined until rows have been worked out, which the caller reports as loading.
  const [shown, setShown] = useState<{ readonly view: ViewFilter; readonly rows: readonly FlatRow[] }>();

  useEffect(() => {
    // Only asks for the members. The rows follow once the store has a bundle id, which runs the
    // layout effect below again.
    if (bundleEventId) dispatch(getBundleMembers(bundleEventId));
  }, [bundleEventId, dispatch]);

  const showRows = () => {
    const getRows = (): readonly FlatRow[] => {
      // The order of the tests is the precedence: a bundle comes before a search, and a search
      // before the view. A bundle that isn't in the store yet gives an empty list.
      if (bundleEventId) return bundleId ? sortBundleRows(dispatch(getBundleData()) ?? noItems) : noItems;
      if (enableSearch) return sortTasks(found);
      if (view === ViewFilter.TRASH) return sortTasks(tasks);
      if (view === ViewFilter.TODAY) return dispatch(getTodayData());
      return view === ViewFilter.NEXT_7_DAYS ? dispatch(getNextSevenDaysData()) : noItems;
    };
    const rows = getRows();
    // Returning the former object when nothing has changed lets React skip the render.
    setShown((former) => (former?.view === view && former.rows === rows ? former : { view, rows }));
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: the operations read the events themselves
  useLayoutEffect(() => {
    // During a schedule run the rows are worked out only if the view has changed. Switching from
    // Today to the Trash shows the Trash once and then holds it; the end of the run triggers the
    // effect again and brings the rows up to date.
    if (!isInAdvancedFilter && (!isScheduling || shown?.view !== view)) showRows();
  }, [
    isInAdvancedFilter,
    bundleEventId,
    bundleId,
    enableSearch,
    found,
    view,
    tasks,
    events,
    isScheduling,
    sortTasks,
  ]);
  useKeptPresent(() => {
    dispatch(refreshView(view));
    // An appointment that is over leaves the agenda without a change of its own.
    showRows();
  }, !isInAdvancedFilter && !bundleEventId);

  // Rows of the view shown before are never drawn as this one's.
  return shown?.view === view ? shown.rows : undefined;
}

export function useFlatListData(kind: FlatListKind) {
  const { isInAdvancedFilter, isInAdvancedFilterPopUp, bundleEventId } = kind;
  // The flag picks the selector, not whether the hook is called, so the order of hooks stays
  // fixed.
  const results = useSelector(isInAdvancedFilterPopUp ? getFilteredDataForPopup : getFilteredData);
  const rowsOfView = useRowsOfView(kind);
  // The search setting is ignored for filters and bundles, whose rows don't come from it.
  const isSearch = useSelector(getEnableSearch) && !isInAdvancedFilter && !bundleEventId;
  const isTrash = useSelector(getLastFilter) === ViewFilter.TRASH && !isInAdvancedFilter;
  const rows: readonly FlatRow[] | undefined = isInAdvancedFilter ? results : rowsOfView;
  // Missing rows count as loading and not as an empty search, since an undefined length is not 0.
  // The result stays the same object while its inputs do.
  return useMemo(
    () => ({
      filteredItems: rows ?? noItems,
      isLoading: rows === undefined,
      // A drop needs the agenda's rows.
      isDragDisabled: isInAdvancedFilter || isTrash || isSearch || Boolean(bundleEventId),
      isEmptySearchResult: isSearch && rows?.length === 0,
    }),
    [rows, isInAdvancedFilter, isTrash, isSearch, bundleEventId],
  );
}
