/*
 * Shows the priority that holds for a task as a coloured chip and lets the user change or remove
 * it. The hook reads the list of levels from the store and picks the task's effective one; the
 * chip takes its name and colour from that level. A press offers the levels, a long press offers
 * removal, and both dispatch an operation.
 */
import { memo } from 'react';
import { shallowEqual, useDispatch, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { getPriorityMasterList } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { removePriority, updateTaskPriority } from '@/operations/priorities';
import { getPriorityLevelOfItemWithInheritance } from '@/queries/priorities/items';
import { Chip, type ChipMargins, ColorCircle, useChipFrame } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { ArrowIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';

/** The user's levels, and the one that holds for the task if it is among them. */
export function usePriorityLevels(task: Task | null | undefined) {
  // shallowEqual compares the list entry by entry, so a new array with the same entries causes no
  // render.
  const levels = useSelector(getPriorityMasterList, shallowEqual);
  const effective = getPriorityLevelOfItemWithInheritance(task)?.level;
  // level is undefined when no entry of the list matches the effective value, and the chip then
  // draws nothing.
  return { levels, level: levels.find(({ priorityLevel }) => priorityLevel === effective) };
}

interface PriorityChipProps extends ChipMargins {
  readonly task: Task | null | undefined;
  readonly isDim?: boolean;
  /** Fills its row, with an arrow at the right edge. */
  readonly isFullWidth?: boolean;
}

export const PriorityChip = memo(function PriorityChip({
  task,
  isDim,
  isFullWidth,
  ...margins
}: PriorityChipProps) {
  const dispatch = useDispatch<AppDispatch>();
  const { palette } = useTheme();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const { levels, level } = usePriorityLevels(task);
  const frame = useChipFrame(margins);
  // Must stay below the hooks, since React needs the same hooks in the same order on every render.
  // Past this line both task and level are defined, which the handlers rely on.
  if (!task || !level) return null;

  const choose = () =>
    showZtActionSheetWithOptions(
      levels.map(({ name }) => name),
      (index) => {
        // The options were made from levels in the same order, so the index leads back to the
        // level. An index outside the list dispatches nothing.
        const chosen = levels[index];
        if (chosen) dispatch(updateTaskPriority(task.id, chosen.priorityLevel));
      },
    );
  const offerRemoval = () =>
    showZtActionSheetWithOptions(['Remove Priority'], () => dispatch(removePriority(task)));
  // With || an empty colour falls back to the theme too, not just a missing one.
  const color = level.color?.sb || palette.primaryShade5.main;
  return (
    <Chip
      setting="Priority"
      text={level.name}
      leftIcon={<ColorCircle color={color} circleSize={12} containerSize={12} />}
      isDim={isDim}
      containerStyle={[frame, isFullWidth && { flexGrow: 1 }]}
      rightIcon={isFullWidth ? <ArrowIcon /> : undefined}
      floatRightIcon={isFullWidth}
      onPress={choose}
      onLongPress={isDim ? undefined : offerRemoval}
    />
  );
});
