/*
 * Draws one row of the favourites tree: a pressable colour circle and name, with an arrow beside
 * them when the row has children. The parent passes only the task's id and its place in the tree,
 * and the row looks the task up in the store itself. A press on the name moves the main left pane
 * to the task, unless the parent prevents that, and then reports the task. A press on the arrow
 * tells the list first and the store second.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getColor } from '@/core/colors';
import type { Task } from '@/core/documents';
import { getMainLeftPaneSelectedId } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { setMainLeftPaneSelectedId } from '@/core/uiState/actions';
import { ExpandCollapseAction } from '@/core/vocabulary';
import { toggleExpandCollapseFavorite, updateBreadCrumbsStack } from '@/operations/views';
import { find } from '@/queries/tasks';
import { ColorCircle } from '@/ui/kit/chips';
import { useTheme } from '@/ui/kit/theme';
import { MAX_ROW_FONT_SCALE, useRowFontScale } from '@/ui/kit/theme/fontScale';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { FAVORITE_ROW_HEIGHT } from '@/ui/lists/layout/rowLayout';
import { ExpandArrow } from './ExpandArrow';

/**
 * Left padding per level: a row at indent 2 starts 2 * 24 = 48 from the edge.
 */
const LEVEL_WIDTH = 24;

interface FavoriteTreeSnippetProps {
  readonly taskId: string;
  readonly indent: number;
  readonly isExpanded: boolean;
  readonly hasChildren: boolean;
  /** The floating copy of a dragged row. */
  readonly isHoverElement?: boolean;
  readonly preventDefaultOnItemPress?: boolean;
  readonly handleExpandCollapseInState: (taskId: string, isExpanded: boolean) => void;
  readonly onFavoriteItemPress: (task: Task) => void;
}

export const FavoriteTreeSnippet = memo(function FavoriteTreeSnippet(props: FavoriteTreeSnippetProps) {
  const { taskId, indent, isExpanded, isHoverElement } = props;
  const { palette, typography } = useTheme();
  const fontScale = useRowFontScale();
  const dispatch = useDispatch<AppDispatch>();
  const task = useSelector((state: RootState) => find(taskId, state));
  // Compared inside the selector, so that a new selection by itself redraws just the row that
  // loses it and the row that gains it.
  const isSelected = useSelector((state: RootState) => getMainLeftPaneSelectedId(state) === taskId);
  // This return has to stay below the hooks, since React needs the same hooks in each render and
  // the task may leave the store while the row is mounted.
  if (!task) return null;

  const zoomIn = () => {
    if (!props.preventDefaultOnItemPress) {
      dispatch(updateBreadCrumbsStack(taskId));
      dispatch(setMainLeftPaneSelectedId(taskId));
    }
    // Runs in both cases: preventDefaultOnItemPress holds back the two dispatches above, not the
    // report to the parent.
    props.onFavoriteItemPress(task);
  };
  const toggle = () => {
    // The list gets the state before the press, while the store gets the change that follows from
    // it: an open row passes true here and REMOVE below.
    props.handleExpandCollapseInState(taskId, isExpanded);
    dispatch(toggleExpandCollapseFavorite([task], ExpandCollapseAction[isExpanded ? 'REMOVE' : 'ADD']));
  };
  return (
    <View
      style={[
        styles.row,
        { height: FAVORITE_ROW_HEIGHT * fontScale },
        isSelected && { backgroundColor: palette.neutralShare10.main },
        isHoverElement && styles.floating,
      ]}
    >
      <TouchableWrapper
        role="button"
        aria-label={task.name || 'Unnamed task'}
        isTouchableOpacity
        onPress={zoomIn}
        style={[styles.task, { paddingLeft: indent * LEVEL_WIDTH }]}
      >
        <ColorCircle color={getColor(task)} />
        <Text
          numberOfLines={2}
          maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
          style={[typography.normal14px, styles.name, { color: palette.neutralShare1.main }]}
        >
          {task.name}
        </Text>
      </TouchableWrapper>
      {props.hasChildren && !isHoverElement && (
        <ExpandArrow label={`Favorites in ${task.name ?? ''}`} isExpanded={isExpanded} onPress={toggle} />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: 24 },
  floating: { backgroundColor: '#dcdcdc', borderRadius: 4 },
  task: { flex: 1, alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center' },
  name: { flexShrink: 1, marginLeft: 14 },
});
