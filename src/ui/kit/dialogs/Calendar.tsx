import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import {
  convertToValidDateFormat,
  type DateTime,
  getAllMonths,
  getMomentForDate,
  getWeekDays,
  isToday,
} from '@/core/dates';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { BrowserSelect } from './BrowserSelect';
import type { DateTimePickerProps } from './types';

interface CalendarProps extends Pick<DateTimePickerProps, 'minimumDate' | 'maximumDate'> {
  readonly date: Date;
  /** Receives the chosen day as "YYYY-MM-DD". */
  readonly onChange: (day: string) => void;
}

const months = getAllMonths().map((text, index) => ({ value: index + 1, text }));
const YEARS_AROUND = 10;

export function Calendar({ date, minimumDate, maximumDate, onChange }: CalendarProps) {
  const { palette, typography } = useTheme();
  const [month, setMonth] = useState(() => getMomentForDate(date).startOf('month'));

  const firstDay = minimumDate && convertToValidDateFormat(minimumDate);
  const lastDay = maximumDate && convertToValidDateFormat(maximumDate);
  const selectedDay = convertToValidDateFormat(date);

  const blanks = month.since(month.startOf('week'), 'day');
  const days = Array.from({ length: month.endOf('month').day }, (_, index) => month.add(index, 'day'));

  return (
    <View style={styles.calendar}>
      <View style={styles.header}>
        <MonthArrow text="‹" label="Previous month" onPress={() => setMonth(month.subtract(1, 'month'))} />
        <BrowserSelect
          label="Month"
          value={month.month}
          options={months}
          fontSize={16}
          onChange={(value) => setMonth(month.add(value - month.month, 'month'))}
        />
        <BrowserSelect
          label="Year"
          value={month.year}
          options={getYears(month)}
          fontSize={16}
          onChange={(value) => setMonth(month.add(value - month.year, 'year'))}
        />
        <MonthArrow text="›" label="Next month" onPress={() => setMonth(month.add(1, 'month'))} />
      </View>
      <View style={styles.grid}>
        {getWeekDays().map((weekday) => (
          <View key={weekday} style={styles.cell}>
            <Text style={[typography.normal12px, { color: palette.neutralShare5.main }]}>
              {weekday.slice(0, 2)}
            </Text>
          </View>
        ))}
        <View style={{ width: `${(blanks * 100) / 7}%` }} />
        {days.map((day) => {
          const text = convertToValidDateFormat(day);
          const isDisabled = Boolean((firstDay && text < firstDay) || (lastDay && text > lastDay));
          return (
            <Day
              key={text}
              day={day}
              isSelected={text === selectedDay}
              isDisabled={isDisabled}
              onPress={() => onChange(text)}
            />
          );
        })}
      </View>
    </View>
  );
}

function getYears({ year }: DateTime) {
  const first = year - YEARS_AROUND;
  return Array.from({ length: 2 * YEARS_AROUND + 1 }, (_, index) => ({
    value: first + index,
    text: String(first + index),
  }));
}

interface MonthArrowProps {
  readonly text: string;
  readonly label: string;
  readonly onPress: () => void;
}

function MonthArrow({ text, label, onPress }: MonthArrowProps) {
  const { palette, typography } = useTheme();
  return (
    <TouchableWrapper role="button" aria-label={label} onPress={onPress} style={styles.arrow}>
      <Text style={[typography.normal24px, { color: palette.neutralShare3.main }]}>{text}</Text>
    </TouchableWrapper>
  );
}

interface DayProps {
  readonly day: DateTime;
  readonly isSelected: boolean;
  readonly isDisabled: boolean;
  readonly onPress: () => void;
}

function Day({ day, isSelected, isDisabled, onPress }: DayProps) {
  const { palette, typography } = useTheme();
  const getColor = () => {
    if (isSelected) return '#fff';
    if (isDisabled) return palette.neutralShare8.main;
    return isToday(day) ? palette.primaryShade5.main : palette.neutralShare1.main;
  };
  return (
    <View style={styles.cell}>
      <TouchableWrapper
        role="radio"
        aria-checked={isSelected}
        aria-label={day.format('dddd, DD MMMM YYYY')}
        disabled={isDisabled}
        onPress={onPress}
        style={[styles.day, isSelected && { backgroundColor: palette.primaryShade6.main }]}
      >
        <Text style={[typography.normal14px, { color: getColor() }]}>{day.day}</Text>
      </TouchableWrapper>
    </View>
  );
}

const styles = StyleSheet.create({
  calendar: { paddingHorizontal: 12, paddingTop: 12 },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  arrow: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', marginTop: 4 },
  cell: { width: `${100 / 7}%`, height: 38, alignItems: 'center', justifyContent: 'center' },
  day: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
});
