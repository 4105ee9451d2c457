/*
 * Decides what a flat screen lists, asks the store for it and hands the rows on to be drawn. Mode,
 * props and route params come down to two facts: whether a filter's result is shown, and whether
 * this is that filter's own screen. A mode with a view loads the view; a filter screen empties the
 * old result at once and loads its filter a little later. The rows come back through
 * `useFlatListData`, and two nested loading views cover the wait.
 */
import { memo, useEffect, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getAdvanceFilterById, getLastFilter, getToggleFilter, isAllDataLoaded } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { setMainLeftPaneSelectedId } from '@/core/uiState/actions';
import { AppScreens, ViewFilter } from '@/core/vocabulary';
import {
  clearAdvancedFiltered,
  getIdAfterDeletingFilter,
  loadAdvanceFilter,
  refreshAdvanceFilter,
} from '@/operations/filters';
import { loadFilter } from '@/operations/views';
import { interactionScheduler } from '@/ui/kit/interactions';
import { LOADING_TYPE, LoadingView } from '@/ui/kit/loading';
import { ScreenHeader } from '@/ui/lists/chrome/ScreenHeader';
import { ListHeader } from '@/ui/lists/header/ListHeader';
import { useKeptPresent } from '@/ui/lists/useKeptPresent';
import { navigate } from '@/ui/shell/navigation/reference';
import { useRouteParams } from '@/ui/shell/navigation/useRouteParams';
import { useFlatListData } from './useFlatListData';
import { ZtFlatList } from './ZtFlatList';

export const ZtFlatListMode = {
  IS_TODAY: 'today',
  IS_TRASH: 'trash',
  AdvancedFilter: 'advancedFilter',
} as const;
export type ZtFlatListMode = (typeof ZtFlatListMode)[keyof typeof ZtFlatListMode];

/**
 * A saved filter has no entry, so its mode gives no view: nothing is loaded by the container
 * itself, and the loading state doesn't wait for the store to name one.
 */
const viewOfMode: Readonly<Partial<Record<ZtFlatListMode, ViewFilter>>> = {
  today: ViewFilter.TODAY,
  trash: ViewFilter.TRASH,
};

/**
 * Milliseconds. Changes that follow each other faster than this restart the timer, so only the
 * last one runs the filter.
 */
const FOLLOW_UP_DELAY = 50;

/** Runs the screen's saved filter whenever it changes, and leaves the screen once the filter is deleted. */
function useSavedFilter(isFilterScreen: boolean, filterId: string | undefined): void {
  const dispatch = useDispatch<AppDispatch>();
  const filter = useSelector((state: RootState) => getAdvanceFilterById(state, filterId));
  // Before the filters have been delivered, a missing one has not been deleted.
  const isLoaded = useSelector(isAllDataLoaded);
  // Not read in the effect below, only listed as its dependency, so that a change of it runs the
  // filter again.
  const toggleFilter = useSelector(getToggleFilter);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the rows of another filter go at once
  useLayoutEffect(() => {
    // A layout effect runs before the screen is painted and before the delayed load below is set
    // up, so rows of the former filter don't show under the new one.
    if (!isFilterScreen) return;
    dispatch(loadFilter(ViewFilter.FILTER));
    dispatch(clearAdvancedFiltered(false));
  }, [isFilterScreen, filterId, dispatch]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: applying the quick filter empties the stored rows
  useEffect(() => {
    if (!isFilterScreen || !isLoaded) return;
    // Clearing the timer can't take back a follow-up that it has already handed to the scheduler.
    // If the filter changes after 80 ms while an interaction is still going on, the timer has
    // fired at 50, and this flag makes the old follow-up do nothing.
    let isCurrent = true;
    const followUp = () => {
      if (!isCurrent) return;
      // The stored rows are emptied again just before loading, as this effect also runs without a
      // change of screen or filter id, when the layout effect above does not.
      if (filter) {
        dispatch(clearAdvancedFiltered(false));
        dispatch(loadAdvanceFilter(filter.id));
        dispatch(setMainLeftPaneSelectedId(filter.id));
        return;
      }
      // Everything is loaded and the filter is still missing, so it has been deleted. The
      // operation names what to show next: another filter, or a task to open in the tree.
      const { isFilter, id } = dispatch(getIdAfterDeletingFilter());
      if (isFilter) navigate(AppScreens.ADVANCE_FILTER, { isAdvancedFilter: true, filterId: id });
      else navigate(AppScreens.TASK_TREE_SCREEN, { taskId: id });
    };
    const timer = setTimeout(() => interactionScheduler.runAfterInteractions(followUp), FOLLOW_UP_DELAY);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [isFilterScreen, isLoaded, filter, toggleFilter, dispatch]);
  // A filter that is missing is not refreshed; leaving the screen is up to the effect above.
  useKeptPresent(() => filter && dispatch(refreshAdvanceFilter(filter.id)), isFilterScreen && isLoaded);
}

interface ContainerProps {
  readonly mode?: ZtFlatListMode;
  readonly isInAdvancedFilter?: boolean;
  /** The preview inside the filter editor, which loads and clears its own result. */
  readonly isInAdvancedFilterPopUp?: boolean;
  /** With `eventId`: lists the members of that bundle. */
  readonly isBundleList?: boolean;
  /**
   * Has no effect unless `isBundleList` is set.
   */
  readonly eventId?: string;
}

/** The body of each screen that lists tasks flat: Today, the Trash, a saved filter and the editor's preview. */
export const ZtFlatListContainer = memo(function ZtFlatListContainer(props: ContainerProps) {
  const { mode, isInAdvancedFilterPopUp = false, isBundleList, eventId } = props;
  const dispatch = useDispatch<AppDispatch>();
  const { isAdvancedFilter, filterId } = useRouteParams();
  // One of the three is enough, so a screen can be a filter by its route alone, without a mode or
  // prop.
  const isInAdvancedFilter = Boolean(
    props.isInAdvancedFilter || isAdvancedFilter || mode === ZtFlatListMode.AdvancedFilter,
  );
  // The preview shows a filter's result too, but must not run the saved filter, clear the stored
  // rows or navigate away, all of which depend on this being true.
  const isFilterScreen = isInAdvancedFilter && !isInAdvancedFilterPopUp;
  const isLoaded = useSelector(isAllDataLoaded);
  const lastFilter = useSelector(getLastFilter);

  // Undefined without a mode; the store's current view is then listed as it is.
  const view = mode && viewOfMode[mode];
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again once there is something to list
  useLayoutEffect(() => {
    if (view) dispatch(loadFilter(view));
  }, [view, isLoaded, dispatch]);
  useSavedFilter(isFilterScreen, filterId);

  const { filteredItems, isLoading, isDragDisabled, isEmptySearchResult } = useFlatListData({
    isInAdvancedFilter,
    isInAdvancedFilterPopUp,
    bundleEventId: isBundleList ? eventId : undefined,
  });
  // An empty search takes the screen header away as well. The return has to stay below the hooks,
  // which must run on each render.
  if (isEmptySearchResult) return null;
  // The outer loading view waits for the data, the inner one for the rows and for the store to
  // catch up with the mode. Going from Today to the Trash, `view` is the Trash while `lastFilter`
  // is still Today, so it counts as loading until both agree.
  return (
    <View style={styles.screen}>
      {!isInAdvancedFilterPopUp && <ScreenHeader />}
      <LoadingView type={LOADING_TYPE.DATA_LOADING} isLoading={!isLoaded}>
        {mode === ZtFlatListMode.IS_TODAY && <ListHeader hasHeader />}
        <LoadingView isLoading={isLoading || (view !== undefined && view !== lastFilter)}>
          <ZtFlatList
            items={filteredItems}
            lastFilter={lastFilter}
            isDragDisabled={isDragDisabled}
            isInAdvancedFilter={isInAdvancedFilter}
            isInAdvancedFilterPopUp={isInAdvancedFilterPopUp}
            advancedFilterId={isFilterScreen ? filterId : undefined}
          />
        </LoadingView>
      </LoadingView>
    </View>
  );
});

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: '#fff' } });
