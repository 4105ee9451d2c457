import {
  convertToValidDateFormat,
  getEndOfDayEpoch,
  getEpochOfDate,
  getNextDayDate,
  toLastDay,
} from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isFixedEvent } from '@/queries/eventDisplay/kinds';

const LENGTH_OF_WALL_TIME = 'YYYY-MM-DDTHH:mm:ss'.length;

/** The day of a stored date, with or without a time of day. Only one that names its offset has to be read. */
export const getDayOf = (date: string | null | undefined): string =>
  date && date.length > LENGTH_OF_WALL_TIME ? convertToValidDateFormat(date) : (date?.slice(0, 10) ?? '');

/** An end at midnight belongs to the day before. */
export function getLastDayOf({ start = '', end, allDay }: CalendarEvent): string {
  const lastDay = getDayOf(end);
  if (allDay || lastDay <= getDayOf(start)) return lastDay;
  const last = toLastDay(end);
  return last === end ? lastDay : convertToValidDateFormat(last);
}

/** Where a list shows work that has a time: under the day on which it begins, or the list's first day that it reaches. */
export function getListedDay(event: CalendarEvent, firstListed: string): string {
  const firstDay = getDayOf(event.start);
  return firstDay < firstListed && getLastDayOf(event) >= firstListed ? firstListed : firstDay;
}

/** Those of the days that the event touches. */
function getDaysOf(event: CalendarEvent, days: Iterable<string>): string[] {
  const [firstDay, lastDay] = [getDayOf(event.start), getLastDayOf(event)];
  return Array.from(days).filter((day) => day >= firstDay && day <= lastDay);
}

/** The day and so many after it, each with a list for its rows. */
export function createNeededSections<Row>(days: number, firstDay: string): Map<string, Row[]> {
  const sections = new Map<string, Row[]>();
  for (let day = firstDay; sections.size <= days; day = getNextDayDate(day, 'YYYY-MM-DD'))
    sections.set(day, []);
  return sections;
}

/** The part of an event that lies on one of its days. */
function getPartOfDay(event: CalendarEvent, day: string): CalendarEvent {
  const [firstDay, lastDay] = [getDayOf(event.start), getLastDayOf(event)];
  if (firstDay === lastDay) return event;
  const part = {
    ...event,
    ...(day > firstDay && { start: `${day}T00:00:00`, startTimeStamp: getEpochOfDate(day) }),
    ...(day < lastDay && { end: `${day}T23:59:59`, endTimeStamp: getEndOfDayEpoch(day) }),
  };
  return { ...part, duration: getEventDuration(part) };
}

/** What of a fixed event is listed under which of the given days. An all-day event is listed whole under each. */
export function spreadOverDays(
  event: CalendarEvent,
  days: Iterable<string>,
): readonly { readonly day: string; readonly part: CalendarEvent }[] {
  if (!event.allDay && !isFixedEvent(event)) return [];
  return getDaysOf(event, days).map((day) => ({
    day,
    part: event.allDay ? event : getPartOfDay(event, day),
  }));
}
