/*
 * Finds the icon for the calendar an event comes from or for the source a task was captured from,
 * and returns undefined when there is none to show.
 */
import type { ComponentType, ReactNode } from 'react';
import type { CalendarEvent, Task } from '@/core/documents';
import type { CaptureSource } from '@/model/views/rowChips';
import {
  AsanaIcon,
  EventExchangeIcon,
  EventGoogleCalendarIcon,
  EventGraphIcon,
  EventICloudIcon,
  EvernoteIcon,
  ZapierIcon,
} from '@/ui/kit/icons';

/**
 * The key type admits null and undefined so that optional fields can be looked up unchecked; they
 * match no entry.
 */
type Icons = ReadonlyMap<string | null | undefined, ComponentType>;

const calendarIcons: Icons = new Map([
  ['GOOGLE', EventGoogleCalendarIcon],
  ['GRAPH', EventGraphIcon],
  ['ICLOUD', EventICloudIcon],
  ['EXCHANGE', EventExchangeIcon],
]);

/**
 * As a record it must name an icon for each CaptureSource, which the map built from it couldn't
 * enforce.
 */
const iconOfSource: Readonly<Record<CaptureSource, ComponentType>> = {
  EVERNOTE: EvernoteIcon,
  ASANA: AsanaIcon,
  ZAPIER: ZapierIcon,
};
const captureIcons: Icons = new Map(Object.entries(iconOfSource));

export function getExternalCalendarIcon(
  event: CalendarEvent | null | undefined,
  fallbackType?: string | null,
): ReactNode {
  // The event's own type comes first, and fallbackType counts only where that is null or
  // undefined.
  const Icon = calendarIcons.get(event?.externalCalendar?.type ?? fallbackType);
  return Icon && <Icon />;
}

export function getCaptureTypeIcon(task: Task | null | undefined): ReactNode {
  const Icon = captureIcons.get(task?.captureType);
  return Icon && <Icon />;
}
