import { isBeforeNow } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { gettersOf } from '@/core/getters/field';
import { EventType } from '@/core/vocabulary';

type MaybeEvent = CalendarEvent | null | undefined;

const isOfType =
  (...types: readonly EventType[]) =>
  (event: MaybeEvent): boolean =>
    types.some((type) => type === event?.type);

export const isDynamic = isOfType(EventType.DYNAMIC);
export const isBundle = isOfType(EventType.BUNDLE);
export const isBlocked = isOfType(EventType.BLOCKED);
export const isImported = isOfType(EventType.IMPORTED);
export const isFixedEvent = isOfType(EventType.BLOCKED, EventType.IMPORTED);
export const isUnscheduledEvent = isOfType(EventType.UNSCHEDULED);

export const isDynamicNonTimeBlockEvent = (event: CalendarEvent): boolean =>
  isDynamic(event) && !event.timeBlocked;

export const hasBundleEventStyle = (event: CalendarEvent): boolean =>
  isBundle(event) || isDynamicNonTimeBlockEvent(event);

/** Whether the event stands above the hours of its day. */
export const isTopBarEvent = (event: CalendarEvent): boolean =>
  isUnscheduledEvent(event) ||
  Boolean(event.allDay && (event.free || event.sideLined || event.externalCalendar?.holiday));

/** An all-day event that takes the user's time is shown as a block over the whole day. */
export const isAllDayNoFreeNoSideLined = (event: CalendarEvent): boolean =>
  Boolean(event.allDay && !isUnscheduledEvent(event) && !event.free && !event.sideLined);

/** The day on which an all-day event ends counts as past from its first moment on. */
export const isEventInPast = (event: MaybeEvent): boolean => Boolean(event?.end && isBeforeNow(event.end));

/** The kind of calendar that the event was imported from. */
export const getEventType = gettersOf<MaybeEvent>()('externalCalendar.type');
