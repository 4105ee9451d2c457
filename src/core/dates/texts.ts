import {
  getEndOfNextWeek,
  getEndOfThisWeek,
  getNextSaturday,
  getStartOfNextWeek,
  getStartOfThisWeek,
} from './boundaries';
import {
  getDaysFromToday,
  hasTime,
  isBeforeNow,
  isInCurrentYear,
  isSameDay,
  isStartOrEndOfDay,
  isToday,
  isValidDate,
} from './comparisons';
import { convertToValidDateFormat, toLastDay } from './conversions';
import { type DateInput, toDateTime } from './dateTime';
import { getUserDateFormats } from './settings';

/** By the days from today. */
const nearDayNames: Readonly<Record<number, string>> = { [-1]: 'Yesterday', 0: 'Today', 1: 'Tomorrow' };

/**
 * The date as the user reads it: a word or weekday for near days, else in the user's format, and the time of
 * day where it has one. No value for an invalid date.
 */
export function getFormattedDate(
  date: DateInput,
  relative = true,
  dateOnly = false,
  forceLong = false,
): string | undefined {
  if (!isValidDate(date)) return undefined;
  const { shortDateFormat, longDateFormat, timeFormat } = getUserDateFormats();
  const dateTime = toDateTime(date);
  const time = dateOnly || isStartOrEndOfDay(dateTime) ? '' : ` ${dateTime.format(timeFormat)}`;
  if (relative) {
    const days = getDaysFromToday(dateTime);
    const name = nearDayNames[days] ?? (days >= 2 && days <= 6 ? dateTime.format('dddd') : undefined);
    if (name) return name + time;
  }
  return dateTime.format(isInCurrentYear(dateTime) && !forceLong ? shortDateFormat : longDateFormat) + time;
}

/** The heading of a day in the calendar, such as "TODAY, WED, 05 MAR". */
export function getCalendarFormattedDate(date: DateInput): string | null {
  if (!isValidDate(date)) return null;
  const { shortDateFormat, longDateFormat } = getUserDateFormats();
  const dateTime = toDateTime(date);
  const name = nearDayNames[getDaysFromToday(dateTime)];
  const day = dateTime.format(`ddd, ${isInCurrentYear(dateTime) ? shortDateFormat : longDateFormat}`);
  return (name ? `${name}, ${day}` : day).toUpperCase();
}

export function getFormattedTime(date?: DateInput): string {
  return toDateTime(date).format(getUserDateFormats().timeFormat);
}

export function getDeferStatusFormat(date: DateInput): string {
  return getFormattedDay(date) ?? '';
}

/** Never with a time of day. */
function getFormattedDay(date: DateInput): string | undefined {
  return isValidDate(date) ? getFormattedDate(convertToValidDateFormat(date)) : undefined;
}

export function getEventPopupFullDateAndTimeString(
  start: DateInput,
  end: DateInput,
  _datePattern: string | undefined,
  timePattern: string,
) {
  return {
    startDate: getFormattedDay(start),
    endDate: getFormattedDay(end),
    startTime: toDateTime(start).format(timePattern),
    endTime: toDateTime(end).format(timePattern),
  };
}

/** Such as "1 hr 5 min ". The blank at the end belongs to it: callers append their own words. */
export function getFormattedDuration(minutes: unknown): string | undefined {
  if (typeof minutes !== 'number' || Number.isNaN(minutes)) return undefined;
  const hours = Math.floor(minutes / 60);
  const rest = Math.floor(minutes % 60);
  const hoursPart = hours > 0 ? `${hours} ${hours === 1 ? 'hr' : 'hrs'} ` : '';
  const minutesPart = rest > 0 || (rest === 0 && hours === 0) ? `${rest} min ` : '';
  return hoursPart + minutesPart;
}

/** The period of a plan, such as "Next Week" or "Now - Friday". */
export function showPlanFor(start: DateInput, storedEnd: DateInput, weekLabels = true): string {
  // Without a time of day before it, midnight is how some clients store a day.
  const end = hasTime(start) ? toLastDay(storedEnd) : storedEnd;
  const startText = getFormattedDate(start);
  const endText = getFormattedDate(end);
  if (!startText || !endText) {
    if (endText) return isBeforeNow(end) || isToday(end) ? endText : `Now - ${endText}`;
    return startText ? `Start from ${startText}` : 'Flexible';
  }
  if (isSameDay(start, end)) return startText;
  return (weekLabels && findWeekLabel(start, end)) || `${startText} - ${endText}`;
}

function findWeekLabel(start: DateInput, end: DateInput): string | undefined {
  const saturday = getNextSaturday();
  const labels = [
    { label: 'Next Week', from: getStartOfNextWeek(), to: getEndOfNextWeek() },
    { label: 'This Week', from: getStartOfThisWeek(), to: getEndOfThisWeek() },
    { label: 'This Weekend', from: saturday, to: saturday.add(1, 'day') },
    { label: 'Next Weekend', from: saturday.add(1, 'week'), to: saturday.add(8, 'day') },
  ];
  return labels.find(({ from, to }) => isSameDay(start, from) && isSameDay(end, to))?.label;
}
