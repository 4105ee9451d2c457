/*
 * Shows a chip saying that a sub-task is left out of its parent's plan, and offers in an action
 * sheet to include it again.
 */
import { memo } from 'react';
import { useDispatch } from 'react-redux';
import type { AppDispatch } from '@/core/store/operation';
import { toggleDontSchedule } from '@/operations/tasks';
import { Chip, type ChipMargins, useChipFrame } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';

interface ExcludedFromPlanChipProps extends ChipMargins {
  readonly taskId: string;
  readonly disableOnPress?: boolean;
}

export const ExcludedFromPlanChip = memo(function ExcludedFromPlanChip({
  taskId,
  disableOnPress,
  ...margins
}: ExcludedFromPlanChipProps) {
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  // Nothing is written until the option is chosen. The operation gets only the task's id and no
  // target state, so the chip belongs only on a task that is excluded at present.
  const offerInclusion = () =>
    showZtActionSheetWithOptions(['Include this sub-task in the inherited plan'], () =>
      dispatch(toggleDontSchedule(taskId)),
    );
  return (
    <Chip
      text="Task is excluded from its parent task plan"
      containerStyle={useChipFrame(margins)}
      disableOnPress={disableOnPress}
      onPress={offerInclusion}
      onLongPress={offerInclusion}
    />
  );
});
