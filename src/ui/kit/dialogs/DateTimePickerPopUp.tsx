/*
 * Draws the browser's picker in a modal: a calendar unless only a time is asked for, and time
 * fields unless only a date is. Both show the one date held in state and send back changes, which
 * pass through fitIntoRange before they are stored. OK confirms the stored date as it stands;
 * Cancel, the back button and the backdrop leave through onCancel.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { convertToValidDateTimeFormat, getMomentDate, getMomentForDate } from '@/core/dates';
import { useTheme } from '@/ui/kit/theme';
import { Calendar } from './Calendar';
import { DialogButtons } from './DialogButtons';
import { ModalLayer } from './ModalLayer';
import { fitIntoRange, getStartingDate } from './pickerRange';
import { TimeFields } from './TimeFields';
import type { DateTimePickerProps } from './types';

/** Picks a date, a time or both, in the user's time zone. */
export function DateTimePickerPopUp(props: DateTimePickerProps) {
  // Unmounted while hidden, so that each opening takes a fresh date from the props.
  return props.isVisible ? <BrowserPicker {...props} /> : null;
}

function BrowserPicker(props: DateTimePickerProps) {
  const {
    mode = 'date',
    minimumDate,
    maximumDate,
    minuteInterval = 1,
    is24Hour,
    onConfirm,
    onCancel,
  } = props;
  const { palette, typography } = useTheme();
  const [date, setDate] = useState(() => getStartingDate(props));

  // The limits, the mode and the minute steps all count here, so the props go along whole.
  const choose = (choice: Date) => setDate(fitIntoRange(choice, props));
  const chooseDay = (day: string) => {
    // Cuts off the date part and keeps the rest: at 22:30 on 5 March, choosing "2025-03-10" gives
    // 22:30 on 10 March. Joining text instead of adding hours keeps the time of day when the
    // clocks change in between.
    const time = convertToValidDateTimeFormat(date).slice(day.length);
    choose(getMomentDate(day + time));
  };

  return (
    <ModalLayer
      label={mode === 'time' ? 'Pick a time' : 'Pick a date'}
      onBackButton={onCancel}
      onTouchBackdrop={onCancel}
    >
      <ScrollView style={styles.scroll}>
        {mode !== 'time' && (
          <>
            <View style={[styles.title, { backgroundColor: palette.primaryShade6.main }]}>
              <Text style={[typography.semiBold20px, styles.titleText]}>
                {getMomentForDate(date).format('ddd, DD MMM YYYY')}
              </Text>
            </View>
            <Calendar date={date} minimumDate={minimumDate} maximumDate={maximumDate} onChange={chooseDay} />
          </>
        )}
        {mode !== 'date' && (
          <TimeFields date={date} minuteInterval={minuteInterval} is24Hour={is24Hour} onChange={choose} />
        )}
      </ScrollView>
      <DialogButtons
        buttons={[
          { text: 'Cancel', onPress: onCancel },
          { text: 'OK', onPress: () => onConfirm(date) },
        ]}
      />
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1 },
  title: { paddingHorizontal: 24, paddingVertical: 16, borderTopLeftRadius: 8, borderTopRightRadius: 8 },
  titleText: { color: '#fff' },
});
