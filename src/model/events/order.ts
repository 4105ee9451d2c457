import type { CalendarEvent } from '@/core/documents';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';

/** Stored dates sort as texts, a day before the times on it. */
export function sortEventWithStart(
  { start: a = '' }: CalendarEvent,
  { start: b = '' }: CalendarEvent,
): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}

const getRank = (event: CalendarEvent) => (isUnscheduledEvent(event) ? 0 : event.allDay ? 1 : 2);

/** Markers of work without a time, then all-day events, then the others. */
export const CompareForSortEvent = (a: CalendarEvent, b: CalendarEvent): number =>
  getRank(a) - getRank(b) || sortEventWithStart(a, b);

const isHiddenMarker = (event: CalendarEvent): boolean =>
  event.dontShowOnCalendar === true && isUnscheduledEvent(event);

/** What stands in for plans that wait for the scheduler comes after everything else. */
export const newPlanSort = (a: CalendarEvent, b: CalendarEvent): number =>
  Number(isHiddenMarker(a)) - Number(isHiddenMarker(b)) || sortEventWithStart(a, b);
