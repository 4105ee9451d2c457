import { getFormattedDuration, getMinutesBetween, getMomentForDate } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { isDynamic, isUnscheduledEvent } from './kinds';

const MINUTES_OF_DAY = 24 * 60;

/** Minutes. The days of an all-day event have 24 hours each, whatever the clocks do. */
export function getEventDuration(event: CalendarEvent): number {
  const { start, end } = event;
  if (event.dontShowOnCalendar && event.duration && !event.bundleId) return event.duration;
  if (!start || !end) return 0;
  if (event.allDay && !isUnscheduledEvent(event)) {
    return (getMomentForDate(end).dayNumber - getMomentForDate(start).dayNumber + 1) * MINUTES_OF_DAY;
  }
  return getMinutesBetween(start, end);
}

/** The share that the event has in its task's time, where the scheduler split that time. */
export function getEventDurationText(event: CalendarEvent): string {
  const isPiece = (event.siblingEventsCount ?? 0) > 1 && event.totalDuration;
  if (!isPiece || !isDynamic(event) || event.dontShowOnCalendar || event.allDay) return '';
  return ` ( ${getFormattedDuration(getEventDuration(event))} / ${getFormattedDuration(event.totalDuration)})`;
}
