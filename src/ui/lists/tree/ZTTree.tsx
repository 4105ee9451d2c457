import { memo, useCallback, useEffect, useState } from 'react';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { getEnableSearch, getExpanded, getSearchExpanded, getSelectedTaskIds } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState, Tree } from '@/core/store/state';
import { updateSelectedData } from '@/core/uiState/actions';
import { getItemUniqueKey } from '@/core/uiState/itemKeys';
import { ViewFilter } from '@/core/vocabulary';
import { moveTasks } from '@/operations/tasks';
import { updateBreadCrumbsStack } from '@/operations/views';
import { DraggableList } from '@/ui/lists/draggable/DraggableList';
import type { Drop } from '@/ui/lists/draggable/types';
import { useRowSwipes } from '@/ui/lists/draggable/useRowSwipes';
import { ListFooter } from '@/ui/lists/footer/ListFooter';
import { ListHeader } from '@/ui/lists/header/ListHeader';
import { useCollapseHeaderOnScroll } from '@/ui/lists/header/useCollapseHeaderOnScroll';
import { ListSnippet } from '@/ui/lists/row/ListSnippet';
import { getTreeMove } from './treeDrop';
import type { TreeRow } from './treeItems';
import { useTreeRows } from './useTreeRows';

const maxIndent = 3;

const selectExpanded = (state: RootState) =>
  getEnableSearch(state) ? getSearchExpanded(state) : getExpanded(state);
const getHeight = (row: TreeRow) => row.height;
/** A row is recycled for one that looks like it, which changes the fewest views. */
const getLook = (row: TreeRow) => String(row.hasChildren);
const getTaskOfRow = (row: TreeRow) => row.data.fireStoreData;

/** The outline: the tasks below one root as indented rows, which are opened, closed and dragged into order. */
export const ZTTree = memo(function ZTTree({ rootId, items }: Tree) {
  const dispatch = useDispatch<AppDispatch>();
  const store = useStore<RootState>();
  const {
    rows: storedRows,
    listRef,
    handleExpandCollapseInState,
  } = useTreeRows({
    rootId,
    items,
    maxIndent,
    expanded: useSelector(selectExpanded),
    onReRoot: (id) => dispatch(updateBreadCrumbsStack(id)),
  });
  const [dropped, setDropped] = useState<Record<'before' | 'after', readonly TreeRow[]>>();
  const rows = dropped?.before === storedRows ? dropped.after : storedRows;

  const { onScroll, headerRef } = useCollapseHeaderOnScroll();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each zoom begins with the short header
  useEffect(() => {
    headerRef.current?.collapseHeader();
  }, [rootId]);

  const handleDrop = (drop: Drop) => {
    const selectedIds = getSelectedTaskIds(store.getState());
    const move = getTreeMove({ rows, items, maxIndent, selectedIds }, drop);
    if (!move) return;
    if (dispatch(moveTasks(move.taskIds, move.parent, move.previous, move.next))) {
      setDropped({ before: storedRows, after: move.rows });
    }
    dispatch(updateSelectedData([]));
  };

  const renderItem = useCallback(
    (row: TreeRow, _index: number, isHoverElement: boolean) => (
      <ListSnippet
        taskId={row.id}
        uniqueKey={getItemUniqueKey(row, ViewFilter.TREE)}
        indent={row.indent}
        isExpanded={row.isExpanded}
        hasChildren={row.hasChildren}
        isHoverElement={isHoverElement}
        handleExpandCollapseInState={handleExpandCollapseInState}
        height={row.height}
        numberOfLines={row.numberOfLines}
      />
    ),
    [handleExpandCollapseInState],
  );

  return (
    <>
      <ListHeader ref={headerRef} hasHeader isTree />
      <DraggableList
        items={rows}
        dataKey={rootId}
        lastFilter={ViewFilter.TREE}
        renderItem={renderItem}
        getHeight={getHeight}
        getItemType={getLook}
        handleDrop={handleDrop}
        onSwipe={useRowSwipes({ getSelectedItem: getTaskOfRow })}
        listRefParam={listRef}
        onScrollParam={onScroll}
      />
      <ListFooter isInTree />
    </>
  );
});
