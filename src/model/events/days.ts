import { convertToValidDateFormat, getEndOfDayEpoch, getEpochOfDate, getNextDayDate } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { isFixedEvent } from '@/queries/eventDisplay/kinds';

const LENGTH_OF_WALL_TIME = 'YYYY-MM-DDTHH:mm:ss'.length;

/** The day of a stored date, with or without a time of day. Only one that names its offset has to be read. */
export const getDayOf = (date: string | null | undefined): string =>
  date && date.length > LENGTH_OF_WALL_TIME ? convertToValidDateFormat(date) : (date?.slice(0, 10) ?? '');

/** Those of the days that the event touches. */
export function getDaysOf({ start, end }: CalendarEvent, days: Iterable<string>): string[] {
  const [firstDay, lastDay] = [getDayOf(start), getDayOf(end)];
  return Array.from(days).filter((day) => day >= firstDay && day <= lastDay);
}

/** The day and so many after it, each with a list for its rows. */
export function createNeededSections<Row>(days: number, firstDay: string): Map<string, Row[]> {
  const sections = new Map<string, Row[]>();
  for (let day = firstDay; sections.size <= days; day = getNextDayDate(day, 'YYYY-MM-DD'))
    sections.set(day, []);
  return sections;
}

/**
 * The parts of an event that lasts over midnight, one for each of the given days that it touches. One that ends
 * at midnight touches the new day too. No parts for events that aren't fixed in time.
 */
export function extractEventsFromMultiDaysNotAllDay(
  event: CalendarEvent,
  days: Iterable<string>,
): readonly CalendarEvent[] {
  if (event.allDay || !isFixedEvent(event)) return [];
  const firstDay = getDayOf(event.start);
  const lastDay = getDayOf(event.end);
  if (firstDay === lastDay) return [event];
  return getDaysOf(event, days).map((day) => {
    const part = {
      ...event,
      ...(day > firstDay && { start: `${day}T00:00:00`, startTimeStamp: getEpochOfDate(day) }),
      ...(day < lastDay && { end: `${day}T23:59:59`, endTimeStamp: getEndOfDayEpoch(day) }),
    };
    return { ...part, duration: getEventDuration(part) };
  });
}

/** What of the event is listed under which of the given days. An all-day event is listed whole under each. */
export function spreadOverDays(
  event: CalendarEvent,
  days: Iterable<string>,
): readonly { readonly day: string; readonly part: CalendarEvent }[] {
  if (event.allDay) return getDaysOf(event, days).map((day) => ({ day, part: event }));
  return extractEventsFromMultiDaysNotAllDay(event, days).map((part) => ({
    day: part.endTimeStamp ? convertToValidDateFormat(part.endTimeStamp) : getDayOf(part.end),
    part,
  }));
}
