import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import { hasConflictWith, isInEpochRang } from './readings';
import { getRelatedEvents } from './related';
import { reflectTaskChangesOnRelatedEvents } from './taskChanges';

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

test('the dates of an imported event are compared as instants', () => {
  const dates = { id: 'event', start: '2025-03-05T23:30:00Z', end: '2025-03-05T23:45:00Z' };
  const isOnNextDay = (type: string) => hasConflictWith({ ...dates, type }, '2025-03-06', '2025-03-07');
  expect([isOnNextDay('IMPORTED'), isOnNextDay('BLOCKED')]).toEqual([true, false]);
});

test('events are related to a task, and to its plan and session where these are given', () => {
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
  expect(find('task', 'plan', {})).toEqual(['session', 'other session']);
  expect(find('task', null, { number: 1, start: '2025-03-05' })).toEqual(['session', 'other plan']);
  expect(find(null)).toEqual([]);
});

test.each<{ readonly changes: Partial<Task>; readonly taskId?: string; readonly updates: object }>([
  { changes: { name: 'New', shortNote: 'Note' }, updates: { block: { name: 'New' } } },
  { changes: { name: 'New' }, taskId: 'parent', updates: { filed: { parentName: 'New' } } },
  { changes: { shortNote: 'Note' }, updates: { block: { note: 'Note' } } },
  { changes: { filterId: null }, updates: { block: { filterId: null }, imported: { filterId: null } } },
  {
    changes: { zentConfig: { budgetZoneId: null } },
    updates: { block: { budgetZoneId: 'above' }, imported: { budgetZoneId: 'above' } },
  },
  { changes: { order: 1 }, updates: {} },
])('$changes of a task reach its events', ({ changes, taskId = 'task', updates }) => {
  const events: CalendarEvent[] = [
    { id: 'block', type: 'DYNAMIC', taskId: 'task' },
    { id: 'imported', type: 'IMPORTED', taskId: 'task' },
    { id: 'filed', type: 'BLOCKED', parent: 'parent' },
  ];
  const task = { id: taskId, inheritedConfigs: { budgetZoneId: 'above' } };
  const changed = reflectTaskChangesOnRelatedEvents(stateWith({ events }), taskId, changes, task);
  expect(
    Object.fromEntries(Object.values(changed).map((update) => [update.original.id, update.changes])),
  ).toEqual(updates);
});
