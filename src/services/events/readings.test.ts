/*
 * Checks how events are placed in time and matched to their work. The first two tests cover
 * overlap with a span, once in epoch milliseconds and once by calendar dates, and the last one
 * covers the filter by task, plan and session.
 */
import { expect, test } from 'vitest';
import type { CalendarEvent } from '@/core/documents';
import { hasConflictWith, isInEpochRang } from './readings';
import { getRelatedEvents } from './related';

// The lower bound counts and the upper one doesn't: 5 to 10 touches the range at 10 and is in,
// while 20 to 30 begins at its end and is out. An event that lacks either end is out, even with
// the other at 15.
test.each([
  { event: { startTimeStamp: 10, endTimeStamp: 20 }, inRange: true },
  { event: { startTimeStamp: 5, endTimeStamp: 10 }, inRange: true },
  { event: { startTimeStamp: 5, endTimeStamp: 9 }, inRange: false },
  { event: { startTimeStamp: 20, endTimeStamp: 30 }, inRange: false },
  { event: { startTimeStamp: 0, endTimeStamp: 99 }, inRange: true },
  { event: { start: '1970-01-01T00:00:00.015Z', endTimeStamp: 18 }, inRange: true },
  { event: { endTimeStamp: 15 }, inRange: false },
  { event: { startTimeStamp: 15 }, inRange: false },
])('$event lies between 10 and 20: $inRange', ({ event, inRange }) => {
  expect(isInEpochRang(event, 10, 20)).toBe(inRange);
});

// In a zone one hour ahead of UTC, 23:30Z is 00:30 on the 6th, so the imported event falls on the
// next day. The blocked one keeps its written date, the 5th.
test('the dates of an imported event are compared as instants', () => {
  const dates = { id: 'event', start: '2025-03-05T23:30:00Z', end: '2025-03-05T23:45:00Z' };
  const isOnNextDay = (type: string) => hasConflictWith({ ...dates, type }, '2025-03-06', '2025-03-07');
  expect([isOnNextDay('IMPORTED'), isOnNextDay('BLOCKED')]).toEqual([true, false]);
});

test('events are related to a task, and to its plan and session where these are given', () => {
  // The session that is searched for later lists the same fields in another order, so sessions
  // have to be compared by value.
  const related = { taskId: 'task', planId: 'plan', sessionId: { start: '2025-03-05', number: 1 } };
  const events: CalendarEvent[] = [
    { id: 'session', ...related },
    { id: 'other session', ...related, sessionId: { start: '2025-03-05' } },
    { id: 'other plan', ...related, planId: 'other' },
    { id: 'other task', ...related, taskId: 'plan', planId: 'task' },
    { id: 'deleted', ...related, inTrash: true },
  ];
  const find = (...wanted: [string | null, (string | null)?, CalendarEvent['sessionId']?]) =>
    getRelatedEvents(events, ...wanted).map(({ id }) => id);
  expect(find('task')).toEqual(['session', 'other session', 'other plan']);
  // An empty session narrows nothing, just like a null plan, whereas a null task finds no events.
  expect(find('task', 'plan', {})).toEqual(['session', 'other session']);
  expect(find('task', null, { number: 1, start: '2025-03-05' })).toEqual(['session', 'other plan']);
  expect(find(null)).toEqual([]);
});
