import type { CalendarEvent } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import type { EventAction } from '@/core/vocabulary';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { isPastCompletedEvent } from './readings';

type EventChanges = Pick<
  CalendarEvent,
  'completed' | 'completedAt' | 'inTrash' | 'temp' | 'dontShowOnCalendar'
>;

const trashed: EventChanges = { inTrash: true, dontShowOnCalendar: true };

export const getCompletion = (completed: boolean): EventChanges => ({
  completed,
  completedAt: completed ? Date.now() : null,
});

/** Nothing where the event stays as it is. A marker on the calendar goes with the work that it stands for. */
function getChanges(event: CalendarEvent, action: EventAction): EventChanges | undefined {
  switch (action) {
    case 'COMPLETE':
      return isUnscheduledEvent(event) && !event.dontShowOnCalendar ? trashed : getCompletion(true);
    case 'UNDO_COMPLETE':
      return getCompletion(false);
    case 'SKIP':
      return { temp: true, dontShowOnCalendar: true };
    case 'DELETE':
      return isPastCompletedEvent(event) ? undefined : trashed;
  }
}

/** The collected changes with what a session's change does to one of its events, in place of an earlier entry. */
export function applyActionOnEvent(
  event: CalendarEvent,
  action: EventAction,
  collected: Changes<CalendarEvent> = noEntries,
): Changes<CalendarEvent> {
  const changes = getChanges(event, action);
  return changes
    ? { ...collected, [event.id]: createUpdateObject<CalendarEvent>(event, changes, 'UPDATE') }
    : collected;
}

/** The same for many, in one map: copying it for each event takes seconds where a whole subtree has some. */
export const applyActionOnEvents = (
  events: readonly CalendarEvent[],
  action: EventAction,
): Changes<CalendarEvent> =>
  Object.fromEntries(events.flatMap((event) => Object.entries(applyActionOnEvent(event, action))));

/** The user's own deletion, which spares nothing. */
export const trashEvent = (event: CalendarEvent): Changes<CalendarEvent> => ({
  [event.id]: createUpdateObject<CalendarEvent>(event, trashed, 'UPDATE'),
});
