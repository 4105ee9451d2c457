/*
 * Shows the platform's picker in a modal with Cancel and OK. While the dialog is visible, an inner
 * component holds the date under choice: each turn of the picker replaces it, and only OK hands it
 * to onConfirm. Cancel, the back button and a touch on the backdrop all end in onCancel. The
 * caller closes the dialog by turning isVisible off.
 */
import DateTimePicker from '@react-native-community/datetimepicker';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { getMomentForDate } from '@/core/dates';
import { useTheme } from '@/ui/kit/theme';
import { DialogButtons } from './DialogButtons';
import { ModalLayer } from './ModalLayer';
import { getPhoneMinuteInterval, getStartingDate } from './pickerRange';
import type { DateTimePickerProps } from './types';

/** Picks a date, a time or both, in the user's time zone. */
export function DateTimePickerPopUp(props: DateTimePickerProps) {
  // Hiding unmounts the inner component and its state with it, so the next opening starts from the
  // props again and not from an abandoned choice.
  return props.isVisible ? <Picker {...props} /> : null;
}

function Picker(props: DateTimePickerProps) {
  const { mode = 'date', display = 'default', minimumDate, maximumDate, onConfirm, onCancel } = props;
  const { palette, typography } = useTheme();
  // Read once per opening: a later change of the props doesn't move the picker.
  const [date, setDate] = useState(() => getStartingDate(props));
  const title = mode === 'time' ? 'Pick a time' : 'Pick a date';

  return (
    <ModalLayer label={title} onBackButton={onCancel} onTouchBackdrop={onCancel}>
      <Text style={[typography.semiBold16px, styles.title, { color: palette.neutralShare1.main }]}>
        {title}
      </Text>
      <View style={styles.picker}>
        <DateTimePicker
          value={date}
          mode={mode}
          // The app is light whatever the system is.
          themeVariant="light"
          display={mode === 'date' ? 'inline' : display}
          minimumDate={minimumDate}
          maximumDate={maximumDate || undefined}
          minuteInterval={getPhoneMinuteInterval(props)}
          locale={getLocale(props)}
          timeZoneName={getMomentForDate(date).zone.name}
          onValueChange={(_event, value) => setDate(value)}
        />
      </View>
      <DialogButtons
        buttons={[
          { text: 'Cancel', onPress: onCancel },
          { text: 'OK', onPress: () => onConfirm(date) },
        ]}
      />
    </ModalLayer>
  );
}

/** The wheels have no switch for the 24-hour form: they take it from the language. */
function getLocale({ is24Hour }: DateTimePickerProps): string | undefined {
  // Without a preference no locale is set, and the picker keeps its own.
  if (is24Hour === undefined) return undefined;
  // British English writes 15:00 where American English writes 3:00 PM.
  return is24Hour ? 'en-GB' : 'en-US';
}

const styles = StyleSheet.create({
  title: { paddingTop: 20, textAlign: 'center' },
  picker: { alignItems: 'center', paddingHorizontal: 8, paddingTop: 8 },
});
