/*
 * Checks how events are looked up, listed, filtered by task and searched in a state of six events.
 * Among them are an open event, one of another task, a bundle and one in the trash, so that each
 * rule has something to leave out. Comparing lists of ids checks the order as well as the
 * selection.
 */
import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { CalendarEvent } from '@/core/documents';
import { findEvent, getAllEvents, getCompletedEvents, searchEvents } from './events';
import { SearchScope } from './search';

const session = { start: '2025-03-05', number: 1 };
/**
 * The later of the two completed events comes first, so their expected order can't come from the
 * list itself.
 */
const events: CalendarEvent[] = [
  { id: 'late', name: 'Call mother', taskId: 't', start: '2025-03-06', completed: true, sessionId: session },
  { id: 'early', name: 'Call father', taskId: 't', start: '2025-03-05', completed: true },
  { id: 'open', name: 'Call', taskId: 't', start: '2025-03-04', completed: false },
  { id: 'other', name: 'Paint', taskId: 'u', start: '2025-03-04', completed: true },
  { id: 'bundle', name: 'Call them all', type: 'BUNDLE' },
  { id: 'gone', name: 'Call', taskId: 't', completed: true, inTrash: true },
];
const state = stateWith({ events });
const idsOf = (found: readonly CalendarEvent[]) => found.map(({ id }) => id);

test('events in the trash are neither found nor listed', () => {
  expect([findEvent('gone', state), findEvent('open', state)]).toEqual([undefined, events[2]]);
  expect(getAllEvents(state)).toEqual(events.slice(0, 5));
  // A copied state with the same events has to give the same array, not just an equal one.
  expect(getAllEvents(state)).toBe(getAllEvents({ ...state }));
});

test('the completed events of a task or session come in the order of their starts', () => {
  expect(idsOf(getCompletedEvents(state, null, 'user', 't'))).toEqual(['early', 'late']);
  expect(idsOf(getCompletedEvents(state, null, 'user', 't', session))).toEqual(['late']);
  // Without a user nothing is returned, even though the task has completed events.
  expect(getCompletedEvents(state, null, undefined, 't')).toEqual([]);
});

test('a search finds events by name, but no bundles', () => {
  // The bundle's name matches too, but it is left out.
  expect(idsOf(searchEvents('cal', state, SearchScope.ALL_EVENTS))).toEqual(['open', 'early', 'late']);
  expect(searchEvents('cal', state, SearchScope.ALL_TASKS)).toEqual([]);
  expect(searchEvents('', state, SearchScope.ALL_EVENTS)).toEqual([]);
});
