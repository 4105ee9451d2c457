/*
 * Shows the favourites tree as a flat list of rows. useTreeRows works out the rows from the tree's
 * items, the root and the expanded favourites in the store, and DraggableList draws each as a
 * FavoriteTreeSnippet. The hook's expand handler goes down to the rows, which call it on a press
 * on the arrow before they tell the store.
 */
import { memo, useCallback, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import type { RootState, Tree } from '@/core/store/state';
import { ViewFilter } from '@/core/vocabulary';
import { useRowFontScale } from '@/ui/kit/theme/fontScale';
import { DraggableList } from '@/ui/lists/draggable/DraggableList';
import { FAVORITE_ROW_HEIGHT } from '@/ui/lists/layout/rowLayout';
import { FavoriteTreeSnippet } from '@/ui/lists/row/FavoriteTreeSnippet';
import type { TreeRow } from './treeItems';
import { useTreeRows } from './useTreeRows';

interface FavoritesTreeProps {
  readonly tree: Tree;
  readonly onFavoriteItemPress: (task: Task) => void;
  /** A press only reports the task, and leaves the outline where it is. */
  readonly preventDefaultOnItemPress?: boolean;
}

/** The favourites as a tree that is as high as its rows, up to a window's height. Nothing is dragged here. */
export const FavoritesTreeSection = memo(function FavoritesTreeSection({
  tree,
  onFavoriteItemPress,
  preventDefaultOnItemPress,
}: FavoritesTreeProps) {
  // The root chosen by re-rooting is kept with the tree it was chosen in. When another tree object
  // arrives, the comparison below fails and that tree's own rootId applies, with no effect needed
  // to reset the state.
  const [ownRoot, setOwnRoot] = useState<{ readonly tree: Tree; readonly id: string }>();
  const { rows, listRef, handleExpandCollapseInState } = useTreeRows({
    items: tree.items,
    rootId: ownRoot?.tree === tree ? ownRoot.id : tree.rootId,
    maxIndent: 10,
    expanded: useSelector((state: RootState) => state.favoriteReducer.expandedFavorite),
    onReRoot: (id) => setOwnRoot({ tree, id }),
  });
  // Stays the same function until a handler or the press mode changes, so that the memo of
  // FavoriteTreeSnippet can skip rows whose own values are unchanged.
  const renderItem = useCallback(
    (row: TreeRow) => (
      <FavoriteTreeSnippet
        taskId={row.id}
        indent={row.indent}
        isExpanded={row.isExpanded}
        hasChildren={row.hasChildren}
        handleExpandCollapseInState={handleExpandCollapseInState}
        onFavoriteItemPress={onFavoriteItemPress}
        preventDefaultOnItemPress={preventDefaultOnItemPress}
      />
    ),
    [handleExpandCollapseInState, onFavoriteItemPress, preventDefaultOnItemPress],
  );
  // Must be worked out just as FavoriteTreeSnippet does it, or the rows and the places the list
  // gives them drift apart.
  const rowHeight = FAVORITE_ROW_HEIGHT * useRowFontScale();
  const getHeight = useCallback(() => rowHeight, [rowHeight]);
  // With rows 40 high and a window of 800, 5 rows make a section of 200, while 30 rows would need
  // 1200 and are held to 800. Without rows the height is 0.
  const height = Math.min(rows.length * rowHeight, useWindowDimensions().height);
  return (
    <View style={[styles.section, { height }]}>
      <DraggableList
        items={rows}
        lastFilter={ViewFilter.TREE}
        renderItem={renderItem}
        getHeight={getHeight}
        listRefParam={listRef}
        hasFooter={false}
        isDragDisabled
      />
    </View>
  );
});

/**
 * flexShrink lets the section become lower than the height worked out above when its container has
 * less room.
 */
const styles = StyleSheet.create({ section: { flexShrink: 1, paddingLeft: 24 } });
