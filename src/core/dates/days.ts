import { ONE_DAY } from './constants';

/** A calendar day is a whole number here: the days since 1 January 1970, whatever the time zone. */

export type CalendarUnit = 'day' | 'week' | 'month' | 'year';

/** The calendar repeats after 400 years. Adding them keeps `Date.UTC` from reading the year 50 as 1950. */
const length400Years = 146_097 * ONE_DAY;

/** Like `Date.UTC`: months count from 0, and a part out of its range runs on into the next or previous ones. */
export function toWallTime(
  year: number,
  month: number,
  date: number,
  hour = 0,
  minute = 0,
  second = 0,
): number {
  return Date.UTC(year + 400, month, date, hour, minute, second) - length400Years;
}

function dayOf(year: number, month: number, date: number): number {
  return toWallTime(year, month, date) / ONE_DAY;
}

export function getDaysInMonth(year: number, month: number): number {
  return new Date(Date.UTC(year + 400, month + 1, 0)).getUTCDate();
}

/** 0 is Sunday. */
export function weekdayOf(day: number): number {
  return (((day + 4) % 7) + 7) % 7;
}

export function startOf(day: number, unit: CalendarUnit, firstWeekday: number): number {
  if (unit === 'day') return day;
  if (unit === 'week') return day - ((weekdayOf(day) - firstWeekday + 7) % 7);
  const date = new Date(day * ONE_DAY);
  return dayOf(date.getUTCFullYear(), unit === 'month' ? date.getUTCMonth() : 0, 1);
}

/** A day of the month that the other month lacks becomes that month's last one. */
export function shift(day: number, amount: number, unit: CalendarUnit): number {
  if (unit === 'day') return day + amount;
  if (unit === 'week') return day + 7 * amount;
  const date = new Date(day * ONE_DAY);
  const year = date.getUTCFullYear();
  const month = date.getUTCMonth() + (unit === 'month' ? amount : 12 * amount);
  return dayOf(year, month, Math.min(date.getUTCDate(), getDaysInMonth(year, month)));
}

/** The first week of a year holds 1 January when weeks begin on Sunday, 2 January when on Monday, and so on. */
export function getStartOfFirstWeek(year: number, firstWeekday: number): number {
  return startOf(dayOf(year, 0, 1 + firstWeekday), 'week', firstWeekday);
}

export function getWeekNumber(day: number, firstWeekday: number): number {
  const year = new Date(day * ONE_DAY).getUTCFullYear();
  const weekYear = [year + 1, year].find((candidate) => day >= getStartOfFirstWeek(candidate, firstWeekday));
  return Math.floor((day - getStartOfFirstWeek(weekYear ?? year - 1, firstWeekday)) / 7) + 1;
}
