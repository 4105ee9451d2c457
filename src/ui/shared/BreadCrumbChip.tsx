import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { useDispatch } from 'react-redux';
import type { Task } from '@/core/documents';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { JumpDependentMovePopUpType } from '@/core/vocabulary';
import { Chip, getAddEditTaskChipStyle } from '@/ui/kit/chips';
import { ArrowIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { useTaskBreadcrumb } from './useTaskBreadcrumb';

export const openMovePicker = (taskId: string) =>
  openPopUp('JUMP_DEPENDENT_MOVE', { type: JumpDependentMovePopUpType.MOVE_TASKS, taskIds: [taskId] });

interface BreadCrumbChipProps {
  readonly task: Task | null | undefined;
  /** In place of the picker that moves the task. */
  readonly onPress?: () => void;
  /** The path ends with the task itself. */
  readonly showLastItem?: boolean;
  readonly allowEmptyChip?: boolean;
  readonly isDim?: boolean;
  readonly hideArrowIcon?: boolean;
  readonly textStyle?: StyleProp<TextStyle>;
  readonly containerStyle?: StyleProp<ViewStyle>;
}

/** The whole path to a task. */
export function BreadCrumbChip({
  task,
  onPress,
  showLastItem = false,
  allowEmptyChip = true,
  hideArrowIcon = false,
  isDim,
  textStyle,
  containerStyle,
}: BreadCrumbChipProps) {
  const dispatch = useDispatch<AppDispatch>();
  const theme = useTheme();
  const { path } = useTaskBreadcrumb(task, showLastItem);
  return (
    <Chip
      isDim={isDim}
      isFullWidth
      isHidden={!path && !allowEmptyChip}
      text={path || 'Add parent'}
      rightIcon={hideArrowIcon ? undefined : <ArrowIcon />}
      containerStyle={containerStyle ?? [getAddEditTaskChipStyle(theme), styles.frame]}
      textStyle={[
        textStyle ?? [theme.typography.normal13px, { color: theme.palette.neutralShare1.main }],
        styles.text,
      ]}
      onPress={onPress ?? (() => task && dispatch(openMovePicker(task.id)))}
    />
  );
}

const styles = StyleSheet.create({ frame: { flex: 1, borderWidth: 0 }, text: { flexGrow: 1 } });
