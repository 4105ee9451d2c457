import { memo, useState } from 'react';
import { getFormattedDate, getMomentDate, isValidDate } from '@/core/dates';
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
  readonly useIcon?: boolean;
  readonly useListStyle?: boolean;
  readonly disableOnPress?: boolean;
  /** Of the icon's button. */
  readonly width?: number;
  readonly height?: number;
  readonly onChange?: (date: Date) => void;
  readonly onRemove?: () => void;
}

/** A press picks the due date; a long press deletes it. */
export const ZtDueDateChip = memo(function ZtDueDateChip(props: ZtDueDateChipProps) {
  const { dueDate, isInherited, allowEmptyChip = true, disableOnPress } = props;
  const { palette } = useTheme();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const frame = useChipFrame(props);
  const [openedAt, setOpenedAt] = useState<Date>();
  if (!dueDate && !allowEmptyChip) return null;

  const color = dueDate ? palette[isInherited ? 'supportRedLight' : 'supportRed'].main : undefined;
  const presses = {
    onPress: () => setOpenedAt(new Date()),
    // An inherited one is the ancestor's to delete.
    ...(dueDate &&
      !isInherited && {
        onLongPress: () => showZtActionSheetWithOptions(['Delete'], () => props.onRemove?.()),
      }),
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
          setting="Due date"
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
            props.onChange?.(date);
          }}
          onCancel={() => setOpenedAt(undefined)}
        />
      )}
    </>
  );
});
