import { useState } from 'react';
import { getMomentDate, getStartOfToday, isAfter } from '@/core/dates';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { DateTimePickerPopUp, useActionSheetWithCancel } from '@/ui/kit/dialogs';

/** A themed button takes another height only as all three. */
export const getButtonSize = (width: number, height: number) => ({
  width,
  height,
  minHeight: height,
  maxHeight: height,
});

export const dimmed = { opacity: 0.4 };

interface ValueButtonProps {
  /** What the value is of, for screen readers. */
  readonly name: string;
  readonly caption: string;
  readonly width: number;
  readonly height?: number;
  readonly disabled?: boolean;
  readonly onPress: () => void;
}

/** Shows a value, and opens what changes it. */
export function ValueButton({ name, caption, width, height = 32, disabled, onPress }: ValueButtonProps) {
  return (
    <ThemedButton
      buttonType={ButtonType.SECONDARY}
      aria-label={caption ? `${name}: ${caption}` : name}
      disabled={disabled}
      style={[getButtonSize(width, height), disabled && dimmed]}
      onPress={onPress}
    >
      {caption}
    </ThemedButton>
  );
}

interface DropDownButtonProps extends Pick<ValueButtonProps, 'name' | 'caption'> {
  readonly options: readonly string[];
  readonly onSelect: (index: number) => void;
}

export function DropDownButton({ options, onSelect, ...button }: DropDownButtonProps) {
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  return (
    <ValueButton {...button} width={140} onPress={() => showZtActionSheetWithOptions(options, onSelect)} />
  );
}

interface DatePickerButtonProps extends Omit<ValueButtonProps, 'onPress' | 'width'> {
  readonly width?: number;
  /** "YYYY-MM-DD". */
  readonly date: string | undefined;
  /** The first day to choose from, unless that is over. */
  readonly earliest?: string;
  readonly onConfirm: (date: Date) => void;
}

/** Offers no day before today. */
export function DatePickerButton({
  date,
  earliest,
  onConfirm,
  width = 105,
  ...button
}: DatePickerButtonProps) {
  const [isPicking, setPicking] = useState(false);
  const today = getStartOfToday();
  return (
    <>
      <ValueButton {...button} width={width} onPress={() => setPicking(true)} />
      <DateTimePickerPopUp
        isVisible={isPicking}
        mode="date"
        date={getMomentDate(date)}
        minimumDate={getMomentDate(earliest && isAfter(earliest, today) ? earliest : today)}
        onCancel={() => setPicking(false)}
        onConfirm={(chosen) => {
          setPicking(false);
          onConfirm(chosen);
        }}
      />
    </>
  );
}
