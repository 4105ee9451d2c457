import { memo } from 'react';
import { useDispatch } from 'react-redux';
import type { Task } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import type { AppDispatch } from '@/core/store/operation';
import { Chip, useChipFrame } from '@/ui/kit/chips';
import { openMovePicker } from '@/ui/shared/BreadCrumbChip';
import { useTaskBreadcrumb } from '@/ui/shared/useTaskBreadcrumb';

const LONGEST_PATH = 14;

interface QuickAddBreadCrumbChipProps {
  readonly task: Task | undefined;
  readonly disableOnPress: boolean;
}

/** The end of the path to the task. A press lets the user move the task. */
export const QuickAddBreadCrumbChip = memo(function QuickAddBreadCrumbChip({
  task,
  disableOnPress,
}: QuickAddBreadCrumbChipProps) {
  const dispatch = useDispatch<AppDispatch>();
  const { path } = useTaskBreadcrumb(task);
  // Whole characters, so that the cut halves no emoji.
  const characters = [...path];
  const text = characters.length > LONGEST_PATH ? `...${characters.slice(-LONGEST_PATH).join('')}` : path;

  function move() {
    Logger.consoleLog('called', 'QuickAddBreadCrumbChip', 'onPress');
    if (task) dispatch(openMovePicker(task.id));
  }
  return (
    <Chip
      text={text || 'Add parent'}
      containerStyle={useChipFrame({})}
      disableOnPress={disableOnPress}
      onPress={move}
    />
  );
});
