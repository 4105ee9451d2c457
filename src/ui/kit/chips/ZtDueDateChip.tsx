import { memo, useState } from 'react';
import { useDispatch } from 'react-redux';
import { getFormattedDate, getMomentDate, isValidDate } from '@/core/dates';
import type { AppDispatch } from '@/core/store/operation';
import { deletePlan, dueDateOnChange } from '@/operations/plans';
import { DateTimePickerPopUp, useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { FlagIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { Chip } from './Chip';
import { IconButton } from './IconButton';
import { type ChipMargins, getMargins, useChipFrame } from './useChipFrame';

interface ZtDueDateChipProps extends ChipMargins {
  readonly dueDate?: string | null;
  readonly isInherited?: boolean;
  readonly allowEmptyChip?: boolean;
  readonly taskId?: string | null;
  readonly useIcon?: boolean;
  readonly useListStyle?: boolean;
  readonly disableOnPress?: boolean;
  /** Of the icon's button. */
  readonly width?: number;
  readonly height?: number;
}

/** A press picks the due date; a long press deletes it. */
export const ZtDueDateChip = memo(function ZtDueDateChip(props: ZtDueDateChipProps) {
  const { dueDate, taskId, isInherited, allowEmptyChip = true, disableOnPress } = props;
  const { palette } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const frame = useChipFrame(props);
  const [openedAt, setOpenedAt] = useState<Date>();
  if (!dueDate && !allowEmptyChip) return null;

  const color = dueDate ? palette[isInherited ? 'supportRedLight' : 'supportRed'].main : undefined;
  const presses = {
    onPress: () => setOpenedAt(new Date()),
    onLongPress: () =>
      showZtActionSheetWithOptions(['Delete'], () => taskId && dispatch(deletePlan(null, taskId, true))),
  };
  return (
    <>
      {props.useIcon ? (
        <IconButton
          {...presses}
          {...getMargins(props)}
          label="Due date"
          icon={<FlagIcon color={color} width={17.65} height={20} />}
          width={props.width}
          height={props.height}
          disabled={disableOnPress}
        />
      ) : (
        <Chip
          {...presses}
          text={(dueDate && getFormattedDate(dueDate)) || 'No due date'}
          leftIcon={<FlagIcon color={color} />}
          isDim={isInherited}
          useListStyle={props.useListStyle}
          disableOnPress={disableOnPress}
          containerStyle={frame}
        />
      )}
      {openedAt && (
        <DateTimePickerPopUp
          isVisible
          mode="date"
          date={dueDate && isValidDate(dueDate) ? getMomentDate(dueDate) : openedAt}
          minimumDate={openedAt}
          onConfirm={(date) => {
            setOpenedAt(undefined);
            if (taskId) dispatch(dueDateOnChange(taskId, date));
          }}
          onCancel={() => setOpenedAt(undefined)}
        />
      )}
    </>
  );
});
