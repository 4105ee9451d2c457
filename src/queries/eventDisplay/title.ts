import type { CalendarEvent } from '@/core/documents';
import { getEventDurationText } from './duration';

/** The name with the session that the event is for, and with its share in the task's time. */
export function getTitle(name: string, event?: CalendarEvent | null): string {
  if (!event) return name;
  const session = event.sessionText ? ` - ${event.sessionText}` : '';
  return name + session + getEventDurationText(event);
}
