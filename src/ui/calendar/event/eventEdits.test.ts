/*
 * Checks that getEdits reduces an edited copy to the fields that differ from the stored event.
 */
import { expect, test } from 'vitest';
import type { CalendarEvent } from '@/core/documents';
import { getEdits } from './eventEdits';

const stored = { id: 'e', name: 'Gym', start: '2030-03-05T10:00:00', end: '2030-03-05T11:00:00' };
const { start } = stored;

// A false flag that the stored event lacks is no change, while a new end brings its start and
// allDay along.
test.each<[Partial<CalendarEvent>, Partial<CalendarEvent>]>([
  [{ name: 'Run' }, { name: 'Run' }],
  [{ sideLined: false }, {}],
  [{ buffer: { enabled: true, before: 5 } }, { buffer: { enabled: true, before: 5 } }],
  [{ end: '2030-03-05T12:00:00' }, { start, end: '2030-03-05T12:00:00', allDay: false }],
])('of a copy with %j, a new version of the event keeps %j', (changes, kept) => {
  expect(getEdits(stored, { ...stored, ...changes })).toStrictEqual(kept);
});
