import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { CalendarEvent } from '@/core/documents';
import { convertUnScheduleEventToDynamic } from '@/services/events/conversion';
import {
  getBundleMemberList,
  getBundleMembers,
  mappingBundleMembers,
  moveOrPinnedBundleEvent,
} from './bundles';

const event = (id: string, start: string, end: string, fields?: Partial<CalendarEvent>): CalendarEvent => ({
  id,
  type: 'DYNAMIC',
  bundleId: 'b',
  taskId: 'task',
  start: `2025-03-05T${start}:00`,
  end: `2025-03-05T${end}:00`,
  ...fields,
});
const second = { sessionId: { start: '2025-03-05', number: 2 } };
const members = [
  event('last', '11:00', '11:45', { ...second, startOffset: 120, duration: 45 }),
  event('planned', '10:00', '11:00', { planId: 'plan', startOffset: 60, duration: 60 }),
  event('first', '09:00', '09:30', { ...second, startOffset: 0, duration: 30 }),
];
const bundle = event('bundle', '14:00', '17:00', { type: 'BUNDLE', pinned: true });
const others = [
  bundle,
  event('deleted', '09:00', '10:00', { inTrash: true }),
  event('of another bundle', '09:00', '10:00', { bundleId: 'c' }),
  event('of none', '09:00', '10:00', { bundleId: null }),
];

test('the members of a bundle are grouped by the work that they belong to', () => {
  const found = getBundleMembers([...members, ...others], 'b');
  expect(found.map(({ id }) => id)).toEqual(['first', 'planned', 'last']);
  expect(getBundleMembers([...members, ...others], null)).toEqual([]);
  expect([...mappingBundleMembers(found)]).toEqual([
    ['task@2025-03-05@2', { duration: 75, taskId: 'task', ...second, event: members[2] }],
    ['task@plan', { duration: 60, taskId: 'task', planId: 'plan', event: members[1] }],
  ]);
});

test('the members follow their bundle', () => {
  const changes = moveOrPinnedBundleEvent(bundle, [...members, ...others]);
  expect(Object.values(changes).map(({ original, changes }) => [original.id, changes])).toEqual([
    ['first', { start: '2025-03-05T14:00:00', end: '2025-03-05T14:30:00', pinned: true }],
    ['planned', { start: '2025-03-05T15:00:00', end: '2025-03-05T16:00:00', pinned: true }],
    ['last', { start: '2025-03-05T16:00:00', end: '2025-03-05T16:45:00', pinned: true }],
  ]);
  expect(moveOrPinnedBundleEvent(event('member', '09:00', '10:00'), members)).toEqual({});
});

test("a bundle's list has a row for each task and session, and names a missing task", () => {
  const state = stateWith({ tasks: [{ id: 'task' }] });
  const { result, error } = getBundleMemberList(state, [
    ...members,
    event('x', '08:00', '09:00', { taskId: 'gone' }),
  ]);
  expect(result.map(({ events, eventDuration }) => [events.map(({ id }) => id), eventDuration])).toEqual([
    [['first', 'last'], 75],
    [['planned'], 60],
  ]);
  expect(error).toBe('Task does not exist.');
});

test.each([
  { name: 'what is left of the plan', start: '09:00', end: '10:30:00', duration: 90 },
  { name: 'no more than the day has', start: '23:00', end: '23:59:59', duration: 60 },
  { name: 'what found no time', timeShortage: 20, start: '09:00', end: '09:20:00', duration: 20 },
])('a marker becomes a block of $name', ({ timeShortage = 0, start, end, duration }) => {
  const marker: CalendarEvent = { id: 'marker', type: 'UNSCHEDULED', taskId: 'task', planId: 'plan' };
  const state = stateWith({
    tasks: [{ id: 'task', zentConfig: { plans: ['plan'] } }],
    plans: [
      { id: 'plan', taskId: 'task', duration: { remainingTime: 90 }, schedulingOutcome: { timeShortage } },
    ],
  });
  const { events } = convertUnScheduleEventToDynamic(state, marker, `2025-03-05T${start}`);
  expect(events.marker?.changes).toMatchObject({
    type: 'DYNAMIC',
    start: `2025-03-05T${start}:00`,
    end: `2025-03-05T${end}`,
    duration,
    pinned: true,
  });
});
