/*
 * Draws a row of a task list from top to bottom: the check box, name and arrow, then the chips,
 * then the parent's name in a flat list or a divider under a section. useListSnippetState reads
 * what there is to show, and its result feeds both useMobileListSnippet, which makes the press
 * handlers, and SnippetChipRow. The row's height is given by the list through the props, while the
 * sizes of the lines inside follow the scale of the row texts.
 */
import { memo, useContext, useMemo } from 'react';
import { StyleSheet, Text } from 'react-native';
import { Box } from '@/ui/kit/box/Box';
import { ColorCircle } from '@/ui/kit/chips';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { MAX_ROW_FONT_SCALE, scaleWithRowTexts } from '@/ui/kit/theme/fontScale';
import { CheckBox, TouchableWrapper } from '@/ui/kit/touchables';
import { SwipeByKey, swipeKeys } from '@/ui/lists/draggable/swipeByKey';
import {
  INDENT_PADDING,
  SNIPPET_DIVIDER_MARGIN_TOP,
  SNIPPET_PADDING_BOTTOM,
  SNIPPET_PADDING_TOP,
  SNIPPET_PARENT_HEIGHT,
  SNIPPET_SECTION_PADDING_TOP,
  TITLE_LINE_HEIGHT,
  TITLE_MARGIN_BOTTOM,
} from '@/ui/lists/layout/rowLayout';
import { ExpandArrow } from './ExpandArrow';
import { SnippetChipRow } from './SnippetChipRow';
import type { ListSnippetProps } from './types';
import { useListSnippetState } from './useListSnippetState';
import { useMobileListSnippet } from './useMobileListSnippet';

/** It ends with the first line: below it lie the icons and chips, which are pressed too. */
const boxTouchArea = { top: SNIPPET_PADDING_TOP, right: 23, bottom: 0, left: 23 };

/** The row of every task list: a task, an event or a session. It keeps no state, since lists recycle it. */
export const ListSnippet = memo(function ListSnippet(props: ListSnippetProps) {
  const { indent = 0, isExpanded = false, hasChildren = false, isHoverElement, isFlatList, height } = props;
  const { palette, typography } = useTheme();
  const row = useListSnippetState(props);
  const handlers = useMobileListSnippet(props, row);
  const { task, name, isCompleted } = row;
  const swipe = useContext(SwipeByKey);
  const lineHeight = scaleWithRowTexts(TITLE_LINE_HEIGHT);
  // As high as one line of the title, so that with the flex-start alignment of the first line the
  // box stays beside the first line of a name that wraps. The memo hands CheckBox the same object
  // until the line height changes.
  const boxStyle = useMemo(() => ({ width: 21, height: lineHeight }), [lineHeight]);
  // The root and the inbox draw nothing. A missing task passes, since the row may show an event
  // alone. The return must stay below the hooks.
  if (task?.isRoot || task?.isInbox) return null;

  // In a flat list a section looks like any other row: it gets neither the extra top padding nor
  // the divider, and its name isn't bold on its account.
  const isSection = !isFlatList && task?.type === 'SECTION';
  // Hidden children show on the check box, which is then drawn as a parent's and 22 wide instead
  // of 21.
  const isClosedParent = hasChildren && !isExpanded;
  const boxSize = isClosedParent ? 22 : 21;
  // The order counts: the floating copy keeps its own colour even when the dragged row is
  // selected.
  const background = isHoverElement
    ? 'neutralShare9'
    : row.isSelected
      ? 'neutralShare10'
      : 'appLayerBackground2';
  // Later styles win over earlier ones here. The left padding counts one step more than the
  // indent, so indent 0 gets one INDENT_PADDING and indent 2 gets three, but the floating style
  // comes last and sets it to 4 whatever the indent.
  return (
    <TouchableWrapper
      testID={isHoverElement ? undefined : 'row'}
      role="group"
      aria-label={row.isSelected ? `${name}, selected` : name}
      isTouchableWithoutFeedback
      onPress={handlers.containerOnPress}
      onLongPress={handlers.containerOnLongPress}
      onKey={(event) => {
        const action = swipeKeys[event.key];
        // Keys without a swipe leave before preventDefault, and so keep their usual effect.
        if (!action) return;
        event.preventDefault();
        swipe(props.uniqueKey, action);
      }}
      style={[
        styles.body,
        isSection && styles.section,
        { height, paddingLeft: INDENT_PADDING * (indent + 1), backgroundColor: palette[background].main },
        (isCompleted || row.isInheritedCompleted) && styles.completed,
        isHoverElement && styles.floating,
      ]}
    >
      <Box style={firstLine}>
        <CheckBox
          label={name || 'Unnamed task'}
          checked={isCompleted}
          isParent={isClosedParent}
          width={boxSize}
          height={boxSize}
          hitSlopValue={boxTouchArea}
          style={boxStyle}
          onPress={handlers.toggleCompletion}
        />
        <Text
          numberOfLines={props.numberOfLines || undefined}
          maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
          style={[
            typography[props.isFixedEventParam || isSection ? 'semiBold16px' : 'normal16px'],
            styles.name,
            { color: palette.neutralShare1.main, backgroundColor: row.taskBgColor },
            isCompleted && styles.struck,
          ]}
        >
          {name}
        </Text>
        {hasChildren && !isHoverElement && (
          <ExpandArrow
            label={`Subtasks of ${name}`}
            isExpanded={isExpanded}
            color={palette.neutralShare4.main}
            onPress={handlers.handleExpandCollapse}
            style={styles.arrow}
          />
        )}
      </Box>
      <SnippetChipRow row={row} />
      {isFlatList && <SnippetParentName parentName={task?.parentName} color={row.circleColor} />}
      {isSection && <HorizontalDivider marginTop={SNIPPET_DIVIDER_MARGIN_TOP} />}
    </TouchableWrapper>
  );
});

interface ParentNameProps {
  readonly parentName?: string | null;
  readonly color?: string;
}

/**
 * The height is set rather than left to the text, so the line takes the same room when parentName
 * is missing.
 */
export function SnippetParentName({ parentName, color }: ParentNameProps) {
  const { palette, typography } = useTheme();
  return (
    <Box style={{ ...parentLine, height: scaleWithRowTexts(SNIPPET_PARENT_HEIGHT) }}>
      <ColorCircle color={color} containerSize={12} circleSize={12} />
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
        style={[typography.normal14px, styles.parentName, { color: palette.neutralShare7.main }]}
      >
        {parentName}
      </Text>
    </Box>
  );
}

const firstLine = { flexDirection: 'row', alignItems: 'flex-start' } as const;
/**
 * 31 is the check box's width of 21 and the name's left margin of 10, so this line starts below
 * the title. The chip line uses the same number; change them together.
 */
const parentLine = { flexDirection: 'row', alignItems: 'center', marginLeft: 31, marginTop: 8 } as const;

/**
 * The clipping in body also cuts off the wide touch area of ExpandArrow, which would otherwise
 * reach into the neighbouring rows.
 */
const styles = StyleSheet.create({
  body: {
    paddingTop: SNIPPET_PADDING_TOP,
    paddingBottom: SNIPPET_PADDING_BOTTOM,
    paddingRight: 24,
    overflow: 'hidden',
    outlineOffset: -2,
  },
  section: { paddingTop: SNIPPET_SECTION_PADDING_TOP },
  completed: { opacity: 0.5 },
  floating: { top: -30, left: 8, paddingLeft: 4, paddingRight: 4, borderRadius: 4 },
  name: {
    flexShrink: 1,
    // Otherwise the browser makes room for a long word beyond the row's edge.
    minWidth: 0,
    minHeight: TITLE_LINE_HEIGHT,
    lineHeight: TITLE_LINE_HEIGHT,
    marginLeft: 10,
    marginRight: 16,
    marginBottom: TITLE_MARGIN_BOTTOM,
  },
  struck: { textDecorationLine: 'line-through' },
  arrow: { marginLeft: 'auto', marginTop: -4 },
  parentName: { flexShrink: 1, marginLeft: 4 },
});
