import type { CalendarEvent } from '@/core/documents';
import { type Changes, createUpdateObject } from '@/model/changes/changes';

export const getCompletion = (completed: boolean): Pick<CalendarEvent, 'completed' | 'completedAt'> => ({
  completed,
  completedAt: completed ? Date.now() : null,
});

/** The user's own deletion, which spares nothing. */
export const trashEvent = (event: CalendarEvent): Changes<CalendarEvent> => ({
  [event.id]: createUpdateObject<CalendarEvent>(event, { inTrash: true, dontShowOnCalendar: true }, 'UPDATE'),
});
