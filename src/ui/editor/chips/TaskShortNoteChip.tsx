/*
 * Shows a task's short note as a full-width chip or as a small icon button, and opens the note
 * popup from either. The caller picks the form with useIcon.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useDispatch } from 'react-redux';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { Chip, IconButton, useChipFrame } from '@/ui/kit/chips';
import { ArrowIcon, TaskNoteIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';

interface TaskShortNoteChipProps {
  /** Null while the draft is still being made. */
  readonly taskId: string | null;
  readonly shortNote?: string | null;
  readonly useIcon?: boolean;
  /**
   * Counts only for the chip: false hides it when there is no note. The icon button is shown
   * regardless.
   */
  readonly allowEmptyChip?: boolean;
  readonly isDim?: boolean;
  readonly marginLeft?: number;
  readonly marginRight?: number;
  /** Of the icon button. */
  readonly width?: number;
  readonly height?: number;
}

export const TaskShortNoteChip = memo(function TaskShortNoteChip({
  taskId,
  shortNote,
  useIcon = false,
  allowEmptyChip = true,
  isDim,
  marginLeft,
  marginRight,
  width,
  height,
}: TaskShortNoteChipProps) {
  const dispatch = useDispatch<AppDispatch>();
  const { palette, typography } = useTheme();
  // Used only by the chip, but called before the branch because a hook must run on each render.
  const frame = useChipFrame({ marginLeft, marginRight, marginBottom: 4 });
  // Without a task id a press does nothing, as the popup needs one.
  const openNote = () => {
    if (taskId) dispatch(openPopUp('TASK_NOTE', { taskId }));
  };

  // Here only the icon's colour tells whether there is a note.
  if (useIcon) {
    return (
      <IconButton
        label="Note"
        icon={
          <TaskNoteIcon width={20} height={14} color={shortNote ? palette.primaryShade7.main : undefined} />
        }
        hitSlopValue={15}
        onPress={openNote}
        {...{ isDim, marginLeft, marginRight, width, height }}
      />
    );
  }
  // The note is put on one line for display, and the stored text stays as it is: 'Call\r\nback
  // today' becomes 'Call back today'. The pair \r\n stands first in the pattern so that it gives
  // one space, not two.
  return (
    <Chip
      text={shortNote ? shortNote.replace(/\r\n|\n|\r|\s{2,}/g, ' ').trim() : 'Add note'}
      isHidden={!shortNote && !allowEmptyChip}
      isDim={isDim}
      isFullWidth
      leftIcon={shortNote ? undefined : <TaskNoteIcon />}
      rightIcon={<ArrowIcon />}
      containerStyle={[frame, styles.frame]}
      textStyle={[typography.normal14px, styles.text, { color: palette.neutralShare5.main }]}
      onPress={openNote}
    />
  );
});

const styles = StyleSheet.create({ frame: { flex: 1, borderWidth: 0 }, text: { flexGrow: 1 } });
