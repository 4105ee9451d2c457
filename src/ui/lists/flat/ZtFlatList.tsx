/*
 * Puts rows on screen together with their header, swipes, drops, spinner and placeholder. They
 * come in as `items`, pass through the sort-and-drop hook and reach the draggable list as
 * `sortedList`, along with callbacks for a row's height, kind and content. Height and content read
 * one cache of measured sizes. The spinner flag lives in the store and also serves schedule runs,
 * so the filter's timer and cleanup turn it off only when no run is going on.
 */
import { memo, useCallback, useEffect, useMemo } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getSchedulingInProgress, getShowFullPageSpinner } from '@/core/selectors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import { toggleShowFullPageSpinner } from '@/core/uiState/actions';
import { getItemUniqueKey } from '@/core/uiState/itemKeys';
import { AgendaSectionType, ViewFilter } from '@/core/vocabulary';
import { isFixedEvent } from '@/queries/eventDisplay/kinds';
import { LOADING_TYPE, LoadingView } from '@/ui/kit/loading';
import { DraggableList } from '@/ui/lists/draggable/DraggableList';
import { useRowSwipes } from '@/ui/lists/draggable/useRowSwipes';
import { ListFooter } from '@/ui/lists/footer/ListFooter';
import { ListHeader } from '@/ui/lists/header/ListHeader';
import { useCollapseHeaderOnScroll } from '@/ui/lists/header/useCollapseHeaderOnScroll';
import { calculateNumberOfLines, type RowSize } from '@/ui/lists/layout/rowLayout';
import { useRowLayout } from '@/ui/lists/layout/useRowLayout';
import { ListSnippet } from '@/ui/lists/row/ListSnippet';
import { EmptyListPlaceholder } from './EmptyListPlaceholder';
import { type FlatRow, getFlatListIsSessionCompleted, getItemData } from './rowData';
import { FlatListDateSectionHeader, FlatListPlusSection } from './sectionRows';
import { useFlatListSortAndDrop } from './useFlatListSortAndDrop';

/**
 * Milliseconds without a change in the number of rows before the spinner ends. Rows arriving at 0
 * and at 600 end it at 1600, not at 1000.
 */
const SPINNER_TIMEOUT = 1000;

interface ZtFlatListProps {
  readonly items: readonly FlatRow[];
  readonly lastFilter: ViewFilter;
  readonly isDragDisabled: boolean;
  readonly isInAdvancedFilter: boolean;
  readonly isInAdvancedFilterPopUp: boolean;
  /** On the screen of a saved filter. */
  readonly advancedFilterId: string | undefined;
}

const getItemType = (row: FlatRow) => (row.isSection ? 'section' : 'item');

/** A schedule run ends its spinner itself. */
const endFilterSpinner = (): Operation => (dispatch, getState) => {
  // The state is read when the operation runs, not when the timer was set, so a schedule run that
  // began during the wait keeps its spinner. The first test matters as well: without it, a spinner
  // that is already off would be toggled for nothing.
  const state = getState();
  if (getShowFullPageSpinner(state) && !getSchedulingInProgress(state)) {
    dispatch(toggleShowFullPageSpinner(false));
  }
};

/** Opening a saved filter starts the spinner. It ends once the rows have settled, or with the list. */
function useFilterSpinner(isInAdvancedFilter: boolean, rowCount: number): boolean {
  const dispatch = useDispatch<AppDispatch>();
  // The flag in the store can be on for other reasons, so outside a filter it counts as off here
  // and starts no timer.
  const isOn = useSelector(getShowFullPageSpinner) && isInAdvancedFilter;
  // biome-ignore lint/correctness/useExhaustiveDependencies: more rows start the wait anew
  useEffect(() => {
    if (!isOn) return;
    const timer = setTimeout(() => dispatch(endFilterSpinner()), SPINNER_TIMEOUT);
    // Runs before the next wait begins and when the list goes, so at most one timer is pending.
    return () => clearTimeout(timer);
  }, [isOn, rowCount, dispatch]);
  useEffect(() => {
    // The cleanup is the whole effect. Leaving the list clears the timer above, and without this
    // the spinner would stay on with nothing left to end it.
    if (isInAdvancedFilter) return () => dispatch(endFilterSpinner());
  }, [isInAdvancedFilter, dispatch]);
  return isOn;
}

/** Draws the rows of Today, the Trash or a filter, between the list's header and footer. */
export const ZtFlatList = memo(function ZtFlatList(props: ZtFlatListProps) {
  const { items, lastFilter, isDragDisabled, isInAdvancedFilter, isInAdvancedFilterPopUp, advancedFilterId } =
    props;
  // A filter requests no view, so the store still names the list shown before it.
  const isTrash = lastFilter === ViewFilter.TRASH && !isInAdvancedFilter;
  // From here on `sortedList` is what gets drawn and tested for emptiness. `items` still supplies
  // the Trash's ids and the row count that the spinner watches.
  const { sortedList, onDragEnd, sectionAddTaskOnClick, getItemDataFromContainer } = useFlatListSortAndDrop(
    items,
    lastFilter,
    isInAdvancedFilter,
  );
  // The header gets ids for the Trash alone, and null elsewhere. A row without an id adds nothing
  // to the array, as `flatMap` flattens the empty one away.
  const allItemsIds = useMemo(() => (isTrash ? items.flatMap(({ id }) => id ?? []) : null), [isTrash, items]);
  const onSwipe = useRowSwipes({ isFlatList: true, isTrash, isInAdvancedFilter, isInAdvancedFilterPopUp });
  const hasSpinner = useFilterSpinner(isInAdvancedFilter, items.length);

  const { onScroll, headerRef } = useCollapseHeaderOnScroll();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each filter begins with the full header
  useEffect(() => {
    headerRef.current?.expandHeader();
  }, [advancedFilterId]);

  const layout = useRowLayout({ inFlatList: true, isTrash, isInAdvancedFilter });
  // Each row object is measured once per layout, and the height given to the list is the one its
  // snippet is drawn with. A new layout starts an empty cache. Sizes are found by object identity,
  // so a changed row must come as a new object; one altered in place would keep its old height.
  // The weak keys let rows that are no longer used be collected.
  const { getSize, getHeight } = useMemo(() => {
    const sizes = new WeakMap<FlatRow, RowSize>();
    const getSize = (row: FlatRow) => {
      const size = sizes.get(row) ?? calculateNumberOfLines(row, layout);
      sizes.set(row, size);
      return size;
    };
    return { getSize, getHeight: (row: FlatRow) => getSize(row).height };
  }, [layout]);

  // The callback stays the same between renders until one of its dependencies changes. A new
  // layout reaches it through `getSize`.
  const renderItem = useCallback(
    (row: FlatRow, index: number, isHoverElement: boolean) => {
      // Comes before the test for sections, which would otherwise draw a plus row as a date
      // heading if it is marked as a section too.
      if (row.sectionType === AgendaSectionType.PLUS) {
        return <FlatListPlusSection onPress={() => sectionAddTaskOnClick(index)} />;
      }
      if (row.isSection) return <FlatListDateSectionHeader row={row} />;
      return (
        <ListSnippet
          {...getItemData(row, isInAdvancedFilter)}
          {...getSize(row)}
          uniqueKey={getItemUniqueKey(row, lastFilter, isInAdvancedFilter)}
          isHoverElement={isHoverElement}
          eventDurationParam={row.eventDuration}
          sessionIdParam={isInAdvancedFilter ? row.sessionProps?.sessionId : undefined}
          isCompletedParam={isInAdvancedFilter && getFlatListIsSessionCompleted(row)}
          isFixedEventParam={isFixedEvent(row.event)}
          getItemDataFromContainer={getItemDataFromContainer}
          isInAdvancedFilter={isInAdvancedFilter}
          isFlatList
        />
      );
    },
    [lastFilter, isInAdvancedFilter, getSize, sectionAddTaskOnClick, getItemDataFromContainer],
  );

  // The preview in the popup has no header of its own and no data key; elsewhere the key is the
  // filter's id, or else the view. The placeholder is for Today only, so an empty Trash or filter
  // shows none.
  return (
    <>
      <ListHeader
        ref={headerRef}
        hasHeader={isTrash || (isInAdvancedFilter && !isInAdvancedFilterPopUp)}
        advancedFilterId={advancedFilterId}
        isTrash={isTrash}
        taskIds={allItemsIds}
      />
      <LoadingView type={LOADING_TYPE.FLAT_LIST_LOADING} isLoading={hasSpinner}>
        <DraggableList
          items={sortedList}
          dataKey={isInAdvancedFilterPopUp ? undefined : (advancedFilterId ?? lastFilter)}
          lastFilter={lastFilter}
          isInAdvancedFilter={isInAdvancedFilter}
          renderItem={renderItem}
          getHeight={getHeight}
          getItemType={getItemType}
          handleDrop={onDragEnd}
          onSwipe={onSwipe}
          onScrollParam={onScroll}
          isDragDisabled={isDragDisabled}
          isFlatList
        />
      </LoadingView>
      <EmptyListPlaceholder
        show={!isInAdvancedFilter && sortedList.length === 0 && lastFilter === ViewFilter.TODAY}
      />
      <ListFooter />
    </>
  );
});
