/*
 * Lets the user pick a range of days in a modal calendar. The range lives in the dialog's state
 * while it is open, and the owner hears of it only through onConfirm. Neither button hides the
 * dialog by itself: the owner does so by changing isVisible.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { getMomentForDate } from '@/core/dates';
import { useTheme } from '@/ui/kit/theme';
import { DialogButtons } from './DialogButtons';
import { ModalLayer } from './ModalLayer';
import { MonthCalendar } from './MonthCalendar';

interface DayRange {
  readonly start?: string;
  readonly end?: string;
}

interface DateRangePickerProps {
  readonly isVisible: boolean;
  readonly confirmText?: string;
  readonly headerColor?: string;
  /** What it opens with. */
  readonly range?: DayRange;
  /** Receives the first and the last day as "YYYY-MM-DD". One chosen day is both. */
  readonly onConfirm: (start: string, end: string) => void;
  readonly onCancel: () => void;
}

/** Picks a first and a last day. */
export function DateRangePicker(props: DateRangePickerProps) {
  // The dialog is mounted only while it is visible, so each opening starts from the given range
  // and drops what was left unconfirmed.
  return props.isVisible ? <RangeDialog {...props} /> : null;
}

const format = (day: string) => getMomentForDate(day).format('DD MMM YYYY');

function RangeDialog({
  confirmText = 'Save',
  headerColor,
  range = {},
  onConfirm,
  onCancel,
}: DateRangePickerProps) {
  const { palette, typography } = useTheme();
  // The given range is read at the first render only; a change to it while the dialog is open has
  // no effect.
  const [{ start, end }, setRange] = useState(range);

  // A first press sets the start, a second one completes the range, and a third begins a new one.
  // Pressing the 10th and then the 3rd gives the 3rd to the 10th, as the days are swapped.
  // Comparing strings works because "YYYY-MM-DD" sorts in the order of time. The same day twice is
  // a range of one day.
  function choose(day: string) {
    if (!start || end) setRange({ start: day });
    else setRange(day < start ? { start: day, end: start } : { start, end: day });
  }

  // Confirming needs a start, but no end.
  return (
    <ModalLayer label="Pick a date range" onBackButton={onCancel} onTouchBackdrop={onCancel}>
      <ScrollView style={styles.scroll}>
        <View style={[styles.title, { backgroundColor: headerColor ?? palette.primaryShade6.main }]}>
          <Text role="status" style={[typography.semiBold16px, styles.titleText]}>
            {start ? format(start) : 'Start date'} - {end ? format(end) : 'End date'}
          </Text>
        </View>
        <MonthCalendar selectedDay={start} rangeEnd={end ?? null} onChoose={choose} />
      </ScrollView>
      <DialogButtons
        buttons={[
          { text: 'Cancel', onPress: onCancel },
          { text: confirmText, disabled: !start, onPress: () => start && onConfirm(start, end ?? start) },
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
