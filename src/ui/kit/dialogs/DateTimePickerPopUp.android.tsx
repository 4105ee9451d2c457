import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import { useEffect, useRef } from 'react';
import { getMomentForDate } from '@/core/dates';
import { useEvent } from '@/ui/kit/useEvent';
import { fitIntoRange, getPhoneMinuteInterval, getStartingDate } from './pickerRange';
import type { DateTimePickerProps } from './types';

type Step = 'date' | 'time';

/** Picks a date, a time or both, in the user's time zone. Android asks for the two one after the other. */
export function DateTimePickerPopUp(props: DateTimePickerProps) {
  const { isVisible, mode = 'date' } = props;
  const isOpen = useRef(false);

  const open = useEvent((step: Step, value: Date) => {
    const { display, minimumDate, maximumDate, is24Hour } = props;
    DateTimePickerAndroid.open({
      value,
      mode: step,
      display: display === 'spinner' ? 'spinner' : 'default',
      minimumDate,
      maximumDate: maximumDate || undefined,
      minuteInterval: getPhoneMinuteInterval(props),
      is24Hour,
      timeZoneName: getMomentForDate(value).zone.name,
      onValueChange: (_event, date) => choose(step, date),
      onDismiss: () => cancel(),
    });
  });

  const choose = useEvent((step: Step, date: Date) => {
    if (step === 'date' && mode === 'datetime') open('time', date);
    // Android's clock knows no earliest and latest instant.
    else props.onConfirm(fitIntoRange(date, { ...props, minuteInterval: undefined }));
  });

  // Closing the dialog from here counts as a dismissal too, but nobody has cancelled then.
  const cancel = useEvent(() => {
    if (isOpen.current) props.onCancel();
  });

  const start = useEvent(() => open(mode === 'time' ? 'time' : 'date', getStartingDate(props)));

  useEffect(() => {
    if (!isVisible) return;
    isOpen.current = true;
    start();
    return () => {
      isOpen.current = false;
      void DateTimePickerAndroid.dismiss('date');
      void DateTimePickerAndroid.dismiss('time');
    };
  }, [isVisible]);

  return null;
}
