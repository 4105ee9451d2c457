import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { getFormattedDate, getFormattedTime, showPlanFor } from '@/core/dates';
import type { Plan } from '@/core/documents';
import { getPlanRecurrencePatternRuleText, isRecurring } from '@/core/getters/plan';
import { Logger } from '@/core/logging/logger';
import { getPlanPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { PopUpKey } from '@/core/vocabulary';
import type { IconShapeAndColor } from '@/model/recurrence/statusIcon';
import { deletePlan } from '@/operations/plans';
import { toggleDontSchedule } from '@/operations/tasks';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { OnHoldIcon, PlanIcon, RecurringPlanIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { Chip } from './Chip';
import { DurationChip } from './DurationChip';
import { IconButton } from './IconButton';
import { PlanStatusIcon } from './PlanStatusIcon';
import { MARGIN_BOTTOM, MARGIN_LEFT, MARGIN_RIGHT } from './styles';
import { type ChipMargins, getMargins, useChipFrame } from './useChipFrame';

interface TimeChipProps extends ChipMargins {
  readonly start?: string | null;
  readonly end?: string | null;
  readonly isAllDay?: boolean | null;
  readonly showDate?: boolean;
}

export const TimeChip = memo(function TimeChip({
  start,
  end,
  isAllDay,
  showDate,
  ...margins
}: TimeChipProps) {
  const { palette, typography } = useTheme();
  if (!start && !end) return null;
  const from = start && (showDate ? getFormattedDate(start) : getFormattedTime(start));
  return (
    <Text
      numberOfLines={1}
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
  return (
    <View style={[styles.recurring, { marginRight }]}>
      {onPress ? <IconButton label="Recurring task" icon={icon} onPress={onPress} /> : icon}
    </View>
  );
});

interface PlanChipProps extends ChipMargins {
  readonly taskId: string;
  /** Without one the chip reads "No plan". */
  readonly plan?: Plan | null;
  readonly isInherited?: boolean;
  readonly allowEmptyChip?: boolean;
  readonly isDim?: boolean;
  readonly disableOnPress?: boolean;
}

/** One plan of a task. A press edits it; a long press deletes it, or takes the task out of an inherited one. */
export const PlanChip = memo(function PlanChip(props: PlanChipProps) {
  const { taskId, plan, isInherited = false, allowEmptyChip = true } = props;
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const frame = useChipFrame(props);

  const open = () => {
    Logger.consoleLog('called', 'PlanChip', 'onPress');
    dispatch(
      togglePopUp(
        PopUpKey.PLAN,
        getPlanPopupValue(null, taskId, plan?.id ?? null, false, undefined, true, isInherited),
      ),
    );
  };
  const offerRemoval = () => {
    Logger.consoleLog('called', 'PlanChip', 'onLongPress');
    if (!plan) return;
    showZtActionSheetWithOptions([isInherited ? 'Exclude this sub-task from inherited plan' : 'Delete'], () =>
      dispatch(isInherited ? toggleDontSchedule(taskId) : deletePlan(plan.id, taskId, false)),
    );
  };
  const text = isRecurring(plan)
    ? getPlanRecurrencePatternRuleText(plan)
    : plan && showPlanFor(plan.start ?? null, plan.end ?? null);
  return (
    <Chip
      text={plan ? (text ?? '') : 'No plan'}
      leftIcon={plan ? undefined : <PlanIcon />}
      containerStyle={frame}
      isHidden={!plan && !allowEmptyChip}
      isDim={props.isDim}
      disableOnPress={props.disableOnPress}
      onPress={open}
      onLongPress={offerRemoval}
    />
  );
});

interface PlanSnippetRowProps extends ChipMargins {
  readonly taskId: string;
  readonly plan: Plan;
  /** Minutes. */
  readonly duration: number | null | undefined;
  readonly isInherited?: boolean;
  readonly isDurationInherited?: boolean;
  readonly hasOnHoldIcon?: boolean | null;
  readonly iconShapeAndColor?: IconShapeAndColor;
}

/** The line of one plan: its period, its duration and what the scheduler made of it. */
export const PlanSnippetRow = memo(function PlanSnippetRow(props: PlanSnippetRowProps) {
  const { taskId, plan, isInherited } = props;
  const margins = getMargins({
    marginBottom: MARGIN_BOTTOM,
    marginRight: MARGIN_RIGHT,
    marginLeft: MARGIN_LEFT,
    ...props,
  });
  return (
    <View style={[styles.planRow, margins, isInherited && styles.dim]}>
      <PlanChip taskId={taskId} plan={plan} isInherited={isInherited} marginRight={8} />
      <DurationChip
        taskId={taskId}
        planId={plan.id}
        taskDuration={props.duration}
        isDim={props.isDurationInherited}
        marginRight={24}
      />
      {props.hasOnHoldIcon && (
        <View style={styles.onHold}>
          <OnHoldIcon />
        </View>
      )}
      <PlanStatusIcon taskId={taskId} planId={plan.id} iconShapeAndColor={props.iconShapeAndColor} />
    </View>
  );
});

const styles = StyleSheet.create({
  // Browsers would squeeze a text to make room for the chips beside it.
  time: { flexShrink: 0, marginRight: 12 },
  recurring: { flexDirection: 'row', alignItems: 'center', marginBottom: 7 },
  planRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', rowGap: 8 },
  dim: { opacity: 0.5 },
  onHold: { marginRight: 10 },
});
