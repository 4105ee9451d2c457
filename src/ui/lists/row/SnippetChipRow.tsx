import { type ReactNode, useMemo } from 'react';
import type { Plan } from '@/core/documents';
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
import { getRecurringChipsLabel, includesRecurringPlan } from '@/ui/phrases';
import { getCaptureTypeIcon, getExternalCalendarIcon } from './sourceIcons';
import type { SnippetState } from './useListSnippetState';

const GAP = 18;
/** The list look of the chips has this much room below it. */
const RAISE = 8;

const spaced = (icon: ReactNode) => (icon ? <Box style={styles.icon}>{icon}</Box> : null);

interface ChipRowProps {
  readonly row: SnippetState;
  /** The event's time begins with its day. */
  readonly isTriage?: boolean;
  /** Names the session of a task without a plan of its own. */
  readonly parentPlan?: Plan;
  readonly ignorePlanStatusText?: boolean;
}

/** The second line of a row, which sums up its task or event. Presses on it are presses on the row. */
export function SnippetChipRow({ row, isTriage, parentPlan, ignorePlanStatusText }: ChipRowProps) {
  const { task, event, directPlans, selectedTags, shownDuration, eventDuration } = row;
  const dueDate = getDueDate(task);
  const maxHeight = scaleWithRowTexts(CHIP_LIST_HEIGHT);
  const lineStyle = useMemo(() => ({ ...styles.line, maxHeight }), [maxHeight]);
  const hasDuration = !row.hideDurationChip && (shownDuration !== undefined || eventDuration !== undefined);
  return (
    <Box style={lineStyle}>
      {spaced(task?.zentConfig?.onHold && <OnHoldIcon />)}
      {spaced(Boolean(task?.dependencies?.length) && <DependentIcon />)}
      {spaced(row.isEventSkipped && <CloseIcon />)}
      {spaced(getCaptureTypeIcon(task))}
      {spaced(getExternalCalendarIcon(event))}
      {row.hasTimeChip && (
        <TimeChip
          marginRight={GAP}
          marginBottom={RAISE}
          start={event?.start}
          end={event?.end}
          isAllDay={event?.allDay}
          showDate={isTriage}
        />
      )}
      {includesRecurringPlan(directPlans) || row.hasInheritedRecurringPlan ? (
        <RecurringChip
          text={getRecurringChipsLabel(directPlans, row.sessionId, parentPlan)}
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
      )}
      {selectedTags && selectedTags.length > 0 && (
        <TagTimeMapBudgetChipList
          isTag
          items={selectedTags}
          hideAddMore
          disableWrapping
          useListStyle
          disableOnPress
        />
      )}
      {spaced(Boolean(task?.shortNote) && <TaskShortNoteIcon />)}
      {hasDuration && (
        <DurationChip
          taskDuration={shownDuration}
          eventDuration={eventDuration}
          isDim={row.isTaskDefaultDuration}
          useListStyle
          disableOnPress
        />
      )}
      {spaced(event?.pinned && <PinIcon />)}
      {dueDate ? <ZtDueDateChip dueDate={dueDate} useListStyle disableOnPress /> : null}
    </Box>
  );
}

const styles = {
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    marginLeft: 31,
    pointerEvents: 'none',
  },
  icon: { marginRight: GAP, marginBottom: RAISE },
} as const;
