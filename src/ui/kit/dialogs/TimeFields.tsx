/*
 * Shows hour, minute and, in the 12-hour form, AM or PM as drop-downs for a given date. Nothing is
 * kept here: a choice in one field is joined with the current values of the others, and the
 * resulting date goes to onChange. The fields move only when the parent passes a new date back in.
 */
import { StyleSheet, Text, View } from 'react-native';
import { getHoursAndMinute, setHoursAndMinuteForDate } from '@/core/dates';
import { useTheme } from '@/ui/kit/theme';
import { BrowserSelect } from './BrowserSelect';

interface TimeFieldsProps {
  readonly date: Date;
  readonly minuteInterval: number;
  /** Left out, the browser's language decides. */
  readonly is24Hour?: boolean;
  readonly onChange: (date: Date) => void;
}

const periods = [
  { value: 0, text: 'AM' },
  { value: 12, text: 'PM' },
];

export function TimeFields({
  date,
  minuteInterval,
  is24Hour = usesLanguage24Hours(),
  onChange,
}: TimeFieldsProps) {
  const { palette, typography } = useTheme();
  const { hour, minute } = getHoursAndMinute(date);
  // Splits the hour into half-day and rest: 15 gives 12 and 3. In the 24-hour form this part is 0,
  // so the sums below hold for both forms.
  const period = is24Hour || hour < 12 ? 0 : 12;

  // Hour 0 of a half-day is written 12: midnight is 12 AM and noon is 12 PM.
  const hours = getNumbers(is24Hour ? 24 : 12, 1, (value) => (is24Hour ? pad(value) : String(value || 12)));
  const minutes = getNumbers(60, minuteInterval, pad);
  // The earliest or latest instant may lie between two steps.
  if (minute % minuteInterval) minutes.push({ value: minute, text: pad(minute) });

  return (
    <View style={styles.row}>
      <BrowserSelect
        label="Hour"
        value={hour - period}
        options={hours}
        fontSize={28}
        onChange={(value) => onChange(setHoursAndMinuteForDate(date, period + value, minute))}
      />
      <Text style={[typography.normal24px, { color: palette.neutralShare1.main }]}>:</Text>
      <BrowserSelect
        label="Minute"
        value={minute}
        options={minutes}
        fontSize={28}
        onChange={(value) => onChange(setHoursAndMinuteForDate(date, hour, value))}
      />
      {!is24Hour && (
        <BrowserSelect
          label="AM or PM"
          value={period}
          options={periods}
          fontSize={28}
          onChange={(value) => onChange(setHoursAndMinuteForDate(date, hour - period + value, minute))}
        />
      )}
    </View>
  );
}

/**
 * Counts from 0 and stops before the end: 60 in steps of 15 gives 0, 15, 30 and 45. The step must
 * be above 0, or the length is infinite.
 */
function getNumbers(end: number, step: number, write: (value: number) => string) {
  return Array.from({ length: Math.ceil(end / step) }, (_, index) => ({
    value: index * step,
    text: write(index * step),
  }));
}

const pad = (value: number) => String(value).padStart(2, '0');

function usesLanguage24Hours(): boolean {
  // hour12 is only resolved for a format that contains an hour, hence the option.
  const { hour12 } = new Intl.DateTimeFormat(undefined, { hour: 'numeric' }).resolvedOptions();
  return !hour12;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, paddingTop: 16 },
});
