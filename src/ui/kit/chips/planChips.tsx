/*
 * Shows when a task happens: a line of text for a time span, a mark for recurrence and a chip for
 * a plan. The three components are independent and keep no state. The plan chip sends a press to
 * the plan popup and a long press to an action sheet, whose single option calls back to the owner.
 * It takes its margins from the common chip frame, while the time text puts them straight into its
 * own style.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { getFormattedDate, getFormattedTime, showPlanFor } from '@/core/dates';
import type { Plan } from '@/core/documents';
import { getPlanRecurrencePatternRuleText, isRecurring } from '@/core/getters/plan';
import { Logger } from '@/core/logging/logger';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { PlanIcon, RecurringPlanIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { MAX_ROW_FONT_SCALE } from '@/ui/kit/theme/fontScale';
import { Chip } from './Chip';
import { IconButton } from './IconButton';
import { type ChipMargins, useChipFrame } from './useChipFrame';

interface TimeChipProps extends ChipMargins {
  readonly start?: string | null;
  readonly end?: string | null;
  readonly isAllDay?: boolean | null;
  readonly showDate?: boolean;
}

/**
 * The margins come last in the style, so a given marginRight replaces the default of 12.
 */
export const TimeChip = memo(function TimeChip({
  start,
  end,
  isAllDay,
  showDate,
  ...margins
}: TimeChipProps) {
  const { palette, typography } = useTheme();
  // This comes before the check for a whole day, so an all-day entry without a start and an end
  // draws nothing either.
  if (!start && !end) return null;
  // showDate turns only the start into a date; the end is shown as a time in both cases. A missing
  // start or end is filtered out before the join, so that no dash is left over.
  const from = start && (showDate ? getFormattedDate(start) : getFormattedTime(start));
  return (
    <Text
      numberOfLines={1}
      maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
      style={[typography.normal14px, styles.time, { color: palette.neutralShare4.main, ...margins }]}
    >
      {isAllDay ? 'All day' : [from, end && getFormattedTime(end)].filter(Boolean).join(' - ')}
    </Text>
  );
});

interface RecurringChipProps {
  /** Without it only the icon is shown. */
  readonly text?: string | null;
  readonly onPress?: () => void;
  readonly useListStyle?: boolean;
  /** Of the icon alone. */
  readonly marginRight?: number;
}

export const RecurringChip = memo(function RecurringChip({
  text,
  onPress,
  useListStyle,
  marginRight,
}: RecurringChipProps) {
  // An empty text counts as none and leads to the icon alone.
  if (text) {
    const icon = <RecurringPlanIcon width={9} height={12} />;
    return (
      <Chip
        text={text}
        leftIcon={icon}
        useListStyle={useListStyle}
        onPress={onPress}
        disableOnPress={!onPress}
      />
    );
  }
  const icon = <RecurringPlanIcon />;
  const label = 'Recurring task';
  // An icon that can't be pressed gets its name from this view. With onPress the button inside has
  // the name, and a second one here would make a screen reader meet it twice.
  return (
    <View {...(!onPress && { role: 'img', 'aria-label': label })} style={[styles.recurring, { marginRight }]}>
      {onPress ? <IconButton label={label} icon={icon} onPress={onPress} /> : icon}
    </View>
  );
});

interface PlanChipProps extends ChipMargins {
  readonly taskId: string;
  /** Without one the chip reads "No plan". */
  readonly plan?: Plan | null;
  /**
   * Changes the wording of the removal option and nothing else here.
   */
  readonly isInherited?: boolean;
  readonly allowEmptyChip?: boolean;
  readonly isDim?: boolean;
  readonly disableOnPress?: boolean;
  /** Deletes the plan, or takes the task out of an inherited one. */
  readonly onRemove: () => void;
}

/** One plan of a task. A press edits it; a long press offers its removal. */
export const PlanChip = memo(function PlanChip(props: PlanChipProps) {
  const { taskId, plan, isInherited = false, allowEmptyChip = true } = props;
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const frame = useChipFrame(props);

  // Without a plan the planId is undefined, so the request names only the task.
  const open = () => {
    Logger.consoleLog('called', 'PlanChip', 'onPress');
    dispatch(openPopUp('PLAN', { taskId, planId: plan?.id }));
  };
  // The sheet gets one option, so the callback has no need to look at an index. Both wordings end
  // in the same onRemove, and the owner has to know which of the two removals it stands for.
  const offerRemoval = () => {
    Logger.consoleLog('called', 'PlanChip', 'onLongPress');
    showZtActionSheetWithOptions([isInherited ? 'Exclude this sub-task from inherited plan' : 'Delete'], () =>
      props.onRemove(),
    );
  };
  // A recurring plan is described by its rule, another one by its start and end, with null for a
  // side that is undefined.
  const text = isRecurring(plan)
    ? getPlanRecurrencePatternRuleText(plan)
    : plan && showPlanFor(plan.start ?? null, plan.end ?? null);
  // "No plan" is kept for a missing plan; one that has no text to show gets an empty text instead.
  // The long press is left out without a plan, as there is nothing to remove.
  return (
    <Chip
      setting="Plan"
      text={plan ? (text ?? '') : 'No plan'}
      leftIcon={plan ? undefined : <PlanIcon />}
      containerStyle={frame}
      isHidden={!plan && !allowEmptyChip}
      isDim={props.isDim}
      disableOnPress={props.disableOnPress}
      onPress={open}
      onLongPress={plan ? offerRemoval : undefined}
    />
  );
});

const styles = StyleSheet.create({
  // Browsers would squeeze a text to make room for the chips beside it.
  time: { flexShrink: 0, marginRight: 12 },
  recurring: { flexDirection: 'row', alignItems: 'center', marginBottom: 7 },
});
