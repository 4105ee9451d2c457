import { endAtMidnight, getEndOfDayEpoch, getEpochOfDate, getStartOfDay } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { EventType } from '@/core/vocabulary';
import { FirestoreOperation, type UpdateObject } from '@/model/changes/changes';
import { type Fields, toLocalTime } from './fields';

/** An event's changes with the time stamps that the queries go by. */
export function getEventFields({ method, original, changes }: UpdateObject<CalendarEvent>): Fields {
  const after = { ...original, ...changes };
  const dates = method === FirestoreOperation.ADD ? after : changes;
  // The times of other calendars are instants, not the clock digits of wherever the user is.
  const read = after.type === EventType.IMPORTED ? (date: string) => date : toLocalTime;
  const isDay = (date: string) => after.allDay || !hasTime(date);

  const start = dates.start && read(dates.start);
  const end = dates.end && endAtMidnight(read(dates.end));
  return {
    ...changes,
    ...(start && {
      start,
      startTimeStamp: isDay(start) ? getStartOfDay(start).valueOf() : getEpochOfDate(start),
    }),
    ...(end && { end, endTimeStamp: isDay(end) ? getEndOfDayEpoch(end) : getEpochOfDate(end) }),
    ...(typeof after.completed !== 'boolean' && { completed: false }),
  };
}

const hasTime = (date: string) => date.length > 'YYYY-MM-DD'.length;
