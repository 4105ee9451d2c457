/*
 * Adapts the month calendar to a single date with optional limits. Dates go in as day strings, and
 * the chosen day comes out as one. The two lists in the title only move the month on show;
 * onChange runs when a day is chosen.
 */
import { convertToValidDateFormat, type DateTime, getAllMonths } from '@/core/dates';
import { BrowserSelect } from './BrowserSelect';
import { MonthCalendar } from './MonthCalendar';
import type { DateTimePickerProps } from './types';

interface CalendarProps extends Pick<DateTimePickerProps, 'minimumDate' | 'maximumDate'> {
  readonly date: Date;
  /** Receives the chosen day as "YYYY-MM-DD". */
  readonly onChange: (day: string) => void;
}

/**
 * Months count from 1 here, while the index counts from 0.
 */
const months = getAllMonths().map((text, index) => ({ value: index + 1, text }));
const YEARS_AROUND = 10;

/** The calendar of the browser's date picker, with lists for the month and the year. */
export function Calendar({ date, minimumDate, maximumDate, onChange }: CalendarProps) {
  // Both lists move the shown month by a difference: from month 3, choosing 1 adds -2 months and
  // so stays in the same year.
  return (
    <MonthCalendar
      selectedDay={convertToValidDateFormat(date)}
      firstDay={minimumDate && convertToValidDateFormat(minimumDate)}
      lastDay={maximumDate ? convertToValidDateFormat(maximumDate) : undefined}
      renderTitle={(month, setMonth) => (
        <>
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
        </>
      )}
      onChoose={onChange}
    />
  );
}

/**
 * The list is centred on the shown year, so that year is in it: 2030 gives 2020 to 2040, 21
 * entries. Choosing one centres the list anew, which brings years further away within reach.
 */
function getYears({ year }: DateTime) {
  const first = year - YEARS_AROUND;
  return Array.from({ length: 2 * YEARS_AROUND + 1 }, (_, index) => ({
    value: first + index,
    text: String(first + index),
  }));
}
