import { convertToValidDateFormat, convertToValidDateTimeFormat, type DateInput } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';

/** An event as a screen holds it. What starts with "org" keeps the stored value while its field shows another. */
export interface DisplayedEvent extends Omit<CalendarEvent, 'start' | 'end'> {
  readonly start?: DateInput;
  readonly end?: DateInput;
  readonly title?: string | null;
  readonly orgColor?: CalendarEvent['color'];
  readonly orgAllDay?: boolean;
  readonly orgStart?: DateInput;
  readonly orgEnd?: DateInput;
  /** A stored all-day event that is shown as a block over its days. */
  readonly allDayNoFreeNoSideLined?: boolean;
  readonly subEvents?: readonly CalendarEvent[];
  /** Not stored yet. */
  readonly isNew?: boolean;
  readonly clickEvent?: unknown;
}

/** The event as it is stored, without what only screens hold. */
export function toFireStoreEvent(event: DisplayedEvent): CalendarEvent {
  const {
    title: _title,
    isNew: _isNew,
    clickEvent: _clickEvent,
    subEvents: _subEvents,
    orgColor,
    orgAllDay,
    orgStart,
    orgEnd,
    allDayNoFreeNoSideLined,
    start,
    end,
    ...stored
  } = event;
  const dates = allDayNoFreeNoSideLined ? { start: orgStart, end: orgEnd } : { start, end };
  const format =
    allDayNoFreeNoSideLined || event.allDay ? convertToValidDateFormat : convertToValidDateTimeFormat;
  return {
    ...stored,
    // The date functions would take a missing date for now.
    ...(dates.start && { start: format(dates.start) }),
    ...(dates.end && { end: format(dates.end) }),
    ...(orgColor && { color: orgColor }),
    ...(orgAllDay !== undefined && { allDay: orgAllDay }),
  };
}
