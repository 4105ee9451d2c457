import type { CalendarEvent } from '@/core/documents';
import { isDeepEqual } from '@/core/utils';

/**
 * What the popup can change, in groups that only make sense together: one's own end with another client's start
 * could lie before it.
 */
const groups = [
  ['name'],
  ['start', 'end', 'allDay'],
  ['parent', 'parentName', 'color'],
  ['sideLined'],
  ['note'],
  ['filterId'],
  ['buffer'],
  ['pinned', 'bundleId', 'dontShowOnCalendar'],
] as const satisfies readonly (readonly (keyof CalendarEvent)[])[];

/** A switch that was turned on and off again is as it was, also where nothing was stored for it. */
const isSame = (a: unknown, b: unknown) => (!a && !b) || isDeepEqual(a, b);

/** What the user has changed in a copy. Laid over each new version of the event, it keeps just that. */
export function getEdits(stored: CalendarEvent, copy: CalendarEvent): Partial<CalendarEvent> {
  const complete = { ...copy, allDay: Boolean(copy.allDay) };
  return Object.fromEntries(
    groups
      .filter((fields) => fields.some((field) => !isSame(stored[field], copy[field])))
      .flat()
      .flatMap((field) => (complete[field] === undefined ? [] : [[field, complete[field]]])),
  );
}
