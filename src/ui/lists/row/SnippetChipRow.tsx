/*
 * Draws the line of icons and chips below a row's title. getRowChips decides from the row's state
 * which kinds appear and in which order, and the draw table turns each kind into an element. The
 * functions in the table get the props of the whole line and pick what they need, so nothing is
 * looked up in the store here.
 */
import { Fragment, type ReactNode, useMemo } from 'react';
import type { Plan } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getRowChips, type RowChip } from '@/model/views/rowChips';
import { getDueDate } from '@/queries/taskPredicates';
import { Box } from '@/ui/kit/box/Box';
import {
  DurationChip,
  PlanStatusIcon,
  RecurringChip,
  TagTimeMapBudgetChipList,
  TimeChip,
  ZtDueDateChip,
} from '@/ui/kit/chips';
import { CloseIcon, DependentIcon, OnHoldIcon, PinIcon, TaskShortNoteIcon } from '@/ui/kit/icons';
import { scaleWithRowTexts } from '@/ui/kit/theme/fontScale';
import { CHIP_LIST_HEIGHT } from '@/ui/lists/layout/rowLayout';
// Not from the index: the grammar is loaded with the popups.
import { getRecurringChipsLabel } from '@/ui/phrases/recurringPlans';
import { getCaptureTypeIcon, getExternalCalendarIcon } from './sourceIcons';
import type { SnippetState } from './useListSnippetState';

/**
 * Room to the right of the icons and of the chips that are given a margin.
 */
const GAP = 18;
/** The list look of the chips has this much room below it. */
const RAISE = 8;

/**
 * Without an icon there is no box either, so a source that sourceIcons doesn't know leaves no gap
 * and no label for a screen reader.
 */
const drawIcon = (label: string, icon: ReactNode) =>
  icon ? (
    <Box role="img" aria-label={label} style={styles.icon}>
      {icon}
    </Box>
  ) : null;

interface ChipRowProps {
  readonly row: SnippetState;
  /** The event's time begins with its day. */
  readonly isTriage?: boolean;
  /** Names the session of a task without a plan of its own. */
  readonly parentPlan?: Plan;
  /**
   * Reaches PlanStatusIcon only, so it changes nothing on a row that shows the recurring chip.
   */
  readonly ignorePlanStatusText?: boolean;
}

/**
 * Typed by RowChip, so a new kind doesn't compile until it has an entry here. The entries are
 * functions, so that only the kinds chosen for a row create elements.
 */
const draw: Readonly<Record<RowChip, (props: ChipRowProps) => ReactNode>> = {
  ON_HOLD: () => drawIcon('On hold', <OnHoldIcon />),
  DEPENDENCIES: () => drawIcon('Has dependencies', <DependentIcon />),
  SKIPPED: () => drawIcon('Skipped', <CloseIcon />),
  CAPTURE_SOURCE: ({ row }) => drawIcon('Captured task', getCaptureTypeIcon(row.task)),
  CALENDAR_SOURCE: ({ row }) => drawIcon('From another calendar', getExternalCalendarIcon(row.event)),
  TIME: ({ row: { event }, isTriage }) => (
    <TimeChip
      marginRight={GAP}
      marginBottom={RAISE}
      start={event?.start}
      end={event?.end}
      isAllDay={event?.allDay}
      showDate={isTriage}
    />
  ),
  // A recurring plan takes the place of the status icon. Its chip has the list look, which brings
  // its own room below, so only the other branch passes RAISE.
  PLAN: ({ row, parentPlan, ignorePlanStatusText }) =>
    row.hasRecurringPlan ? (
      <RecurringChip
        text={getRecurringChipsLabel(row.directPlans, row.sessionId, parentPlan)}
        useListStyle
        marginRight={GAP}
      />
    ) : (
      <PlanStatusIcon
        iconShapeAndColor={row.iconShapeAndColor}
        ignoreText={ignorePlanStatusText}
        disableOnPress
        marginRight={GAP}
        marginBottom={RAISE}
      />
    ),
  // selectedTags is undefined for a task without tags. The shared noItems then stands in, where a
  // literal [] would be a new array at each draw.
  TAGS: ({ row }) => (
    <TagTimeMapBudgetChipList
      isTag
      items={row.selectedTags ?? noItems}
      hideAddMore
      disableWrapping
      useListStyle
      disableOnPress
    />
  ),
  NOTE: () => drawIcon('Has a note', <TaskShortNoteIcon />),
  DURATION: ({ row }) => (
    <DurationChip
      taskDuration={row.shownDuration}
      eventDuration={row.eventDuration}
      isDim={row.isTaskDefaultDuration}
      useListStyle
      disableOnPress
    />
  ),
  PINNED: () => drawIcon('Pinned', <PinIcon />),
  DUE_DATE: ({ row }) => <ZtDueDateChip dueDate={getDueDate(row.task)} useListStyle disableOnPress />,
};

/** The second line of a row, which sums up its task or event. Presses on it are presses on the row. */
export function SnippetChipRow(props: ChipRowProps) {
  const maxHeight = scaleWithRowTexts(CHIP_LIST_HEIGHT);
  // A maximum and not a fixed height: a row without chips gives this line no room at all.
  const lineStyle = useMemo(() => ({ ...styles.line, maxHeight }), [maxHeight]);
  return (
    <Box style={lineStyle}>
      {getRowChips(props.row).map((chip) => (
        <Fragment key={chip}>{draw[chip](props)}</Fragment>
      ))}
    </Box>
  );
}

/**
 * With pointerEvents set to 'none' a press falls through to the row, so a handler on a chip in
 * this line wouldn't run.
 */
const styles = {
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    marginLeft: 31,
    pointerEvents: 'none',
  },
  icon: { marginRight: GAP, marginBottom: RAISE },
} as const;
