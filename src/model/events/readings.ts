import {
  convertToValidDateTimeFormat,
  getEndOfDay,
  getMomentForDate,
  getMomentWithTimeZoneForDate,
  getStartOfDay,
  isBeforeNow,
} from '@/core/dates';
import { configuration } from '@/core/dates/configuration';
import type { CalendarEvent } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListRow } from '@/core/store/state';
import type { FreeTime } from '@/core/store/viewModels';
import { EventType, type SessionStatus } from '@/core/vocabulary';
import { getSessionPropsStatus } from '@/model/recurrence/exceptions';

const readTwoDigits = (text: string, place: number): number =>
  10 * text.charCodeAt(place) + text.charCodeAt(place + 1) - 11 * '0'.charCodeAt(0);

/** Whether the user's clocks show the time of the text at that instant. Far cheaper than to read the text. */
function isShownAt(instant: number, text: string): boolean {
  if (text.length !== 'YYYY-MM-DDTHH:mm:ss'.length) return false;
  const [year, month, day] = [
    100 * readTwoDigits(text, 0) + readTwoDigits(text, 2),
    readTwoDigits(text, 5) - 1,
    readTwoDigits(text, 8),
  ];
  const wallTime = Date.UTC(
    year,
    month,
    day,
    readTwoDigits(text, 11),
    readTwoDigits(text, 14),
    readTwoDigits(text, 17),
  );
  return wallTime === configuration.zone.wallTimeOf(instant);
}

/*
 * Epoch milliseconds; not a number where the event has no such date. An event keeps its clock times when its user
 * travels. Its time stamps are those of the zone in which it was written, so they only count where they agree with the
 * clock time, or where there is none.
 */

export function getStartEpoch({ start, startTimeStamp = Number.NaN, allDay }: FreeTime): number {
  if (!start || (!allDay && isShownAt(startTimeStamp, start))) return startTimeStamp;
  return (allDay ? getStartOfDay : getMomentForDate)(start).valueOf();
}

export function getEndEpoch({ end, endTimeStamp = Number.NaN, allDay }: FreeTime): number {
  if (!end || (!allDay && isShownAt(endTimeStamp, end))) return endTimeStamp;
  const endsWithDay = allDay || end.length === 'YYYY-MM-DD'.length;
  return (endsWithDay ? getEndOfDay : getMomentForDate)(end).valueOf();
}

/** An event that ends at the range's start is in it, one that starts at its end is not. */
const isInRange = <Time extends string | number>(start: Time, end: Time, from: Time, to: Time): boolean =>
  end >= from && (start < to || end < to);

export function isInEpochRang(event: FreeTime, from: number, to: number): boolean {
  const start = getStartEpoch(event);
  return !Number.isNaN(start) && isInRange(start, getEndEpoch(event), from, to);
}

/** The same for dates as they are stored. Those of an imported event can name a time zone. */
export function hasConflictWith({ start, end, type }: CalendarEvent, from: string, to: string): boolean {
  if (!start || !end) return false;
  if (type !== EventType.IMPORTED) return isInRange(start, end, from, to);
  const zone = ShareCodeValues.user?.calendarSettings?.timezone ?? '';
  const read = (date: string) => getMomentWithTimeZoneForDate(date, zone).valueOf();
  return isInRange(read(start), read(end), read(from), read(to));
}

/** For a plan, which keeps only the clock digits: the times of an imported event can be those of UTC. */
export function getLocalTimes({ start, end, type }: CalendarEvent): Pick<CalendarEvent, 'start' | 'end'> {
  const read = (date: string | undefined) =>
    type === EventType.IMPORTED && date?.endsWith('Z') ? convertToValidDateTimeFormat(date) : date;
  return { start: read(start), end: read(end) };
}

/** Takes no time on the calendar: it marks a skipped session, or a plan that has no time yet. */
export const isFakeEvent = ({ temp, dontShowOnCalendar, bundleId }: CalendarEvent): boolean =>
  Boolean(temp || (dontShowOnCalendar && !bundleId));

/** Part of a bundle, or shown like one. */
export const isBundleMember = ({ type, bundleId, timeBlocked }: CalendarEvent): boolean =>
  type !== EventType.BUNDLE && Boolean(bundleId || timeBlocked === false);

/** The record of work done, which stays when its task or plan goes. */
export const isPastCompletedEvent = ({ inTrash, allDay, completed, end }: CalendarEvent): boolean =>
  Boolean(!inTrash && !allDay && completed && end && isBeforeNow(end));

export const isRecurringEvent = (event: CalendarEvent | null | undefined): boolean =>
  isSession(event?.sessionId);

/** What an event can't be stored without. */
export const isDataValid = ({ type, userId }: CalendarEvent): boolean => Boolean(type && userId);

const hasStatus =
  (status: SessionStatus) =>
  (row: Pick<ListRow, 'sessionProps'>): boolean =>
    getSessionPropsStatus(row) === status;

/** Both for a row that stands for a session. */
export const getIsSessionCompleted = hasStatus('COMPLETED');
export const getIsSessionSkip = hasStatus('SKIPPED');
