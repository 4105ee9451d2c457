import { memo } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { useDispatch } from 'react-redux';
import type { SessionId } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { toggleSnackbar } from '@/core/uiState/actions';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { DurationIcon } from '@/ui/kit/icons';
import { Chip } from './Chip';
import { getDurationLabel } from './durations';
import { IconButton } from './IconButton';
import { type ChipMargins, useChipFrame } from './useChipFrame';

interface DurationChipProps extends ChipMargins {
  /** Minutes, of the task, plan or session. */
  readonly taskDuration?: number | null;
  /** Minutes, of the block that the row stands for. */
  readonly eventDuration?: number | null;
  readonly taskId?: string | null;
  readonly planId?: string | null;
  readonly sessionId?: SessionId | null;
  readonly onRemove?: () => void;
  /** Just before the popup opens. */
  readonly onOpen?: () => void;
  /** Shown also without a duration, and then whatever `isHidden` says. */
  readonly allowEmptyChip?: boolean;
  readonly isHidden?: boolean;
  readonly disableOnPress?: boolean;
  readonly isDim?: boolean;
  readonly useListStyle?: boolean;
  readonly useIcon?: boolean;
  readonly containerStyle?: StyleProp<ViewStyle>;
  readonly textStyle?: StyleProp<TextStyle>;
  /** The popup leaves its choice in the store for the form that opened it, and writes nothing. */
  readonly disableRealTime?: boolean;
}

/** A press opens the duration popup; a long press removes the duration. */
export const DurationChip = memo(function DurationChip(props: DurationChipProps) {
  const { taskId = null, planId = null, sessionId = null, disableRealTime = false, disableOnPress } = props;
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const frame = useChipFrame(props);
  const label = getDurationLabel(props.taskDuration, props.eventDuration);
  if (!props.allowEmptyChip && (label === undefined || props.isHidden)) return null;

  // A default can't be taken away.
  const isOwn = label !== undefined && !props.isDim;
  const open = () => {
    Logger.addAction('snippet_duration_clicked');
    if (disableOnPress) {
      const message = 'This task has multiple plans. You can change plan duration in task detail.';
      dispatch(toggleSnackbar({ message }));
      return;
    }
    props.onOpen?.();
    dispatch(openPopUp('DURATION', { taskId, planId, sessionId, disableRealTime }));
  };
  if (props.useIcon)
    return <IconButton label="Duration" icon={<DurationIcon />} hitSlopValue={20} onPress={open} />;
  return (
    <Chip
      setting="Duration"
      text={label ?? 'No duration'}
      useListStyle={props.useListStyle}
      disableOnPress={disableOnPress}
      isDim={props.isDim}
      containerStyle={[frame, props.containerStyle]}
      textStyle={props.textStyle}
      onPress={open}
      onLongPress={
        isOwn ? () => showZtActionSheetWithOptions(['Remove Duration'], () => props.onRemove?.()) : undefined
      }
    />
  );
});
