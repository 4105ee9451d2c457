/*
 * Pins down what is written for changed events and tasks. Each case builds an update object, runs
 * it through the function for its kind and compares the resulting fields. The task cases share one
 * state, from which stored values are looked up by id; the event cases need none.
 */
import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import { createUpdateObject } from '@/model/changes/changes';
import { getEventFields } from './eventFields';
import { manageScheduleCandidateAndCompleteFlags } from './taskFields';

/**
 * Without a "Z" the digits are read in the machine's own zone, with it as UTC. Expected values
 * therefore always spell out a time, since a bare date would be read as UTC.
 */
const at = (time: string) => new Date(time).getTime();

// The second object holds only what is added to the change or replaces it. Without a type, 10:00Z
// becomes 10:00 local time, while an imported event keeps its instant. An end at 23:59 moves on to
// the next midnight, and one without a time keeps its date but is stamped with the day's last
// millisecond.
test.each<[changes: Partial<CalendarEvent>, stored: Partial<CalendarEvent>]>([
  [
    { start: '2026-03-10T10:00:00.000Z' },
    { start: '2026-03-10T10:00:00', startTimeStamp: at('2026-03-10T10:00:00') },
  ],
  [
    { type: 'IMPORTED', start: '2026-03-10T10:00:00Z' },
    { start: '2026-03-10T10:00:00Z', startTimeStamp: at('2026-03-10T10:00:00Z') },
  ],
  [{ end: '2026-03-28T23:59:00' }, { end: '2026-03-29T00:00:00', endTimeStamp: at('2026-03-29T00:00:00') }],
  // The clocks change on this day.
  [{ end: '2026-03-29' }, { end: '2026-03-29', endTimeStamp: at('2026-03-29T23:59:59.999') }],
  [
    { allDay: true, start: '2026-03-29T08:00:00' },
    { start: '2026-03-29T08:00:00', startTimeStamp: at('2026-03-29T00:00:00') },
  ],
])('an event with %o is stored with %o', (changes, stored) => {
  const fields = getEventFields(createUpdateObject<CalendarEvent>({ id: 'e' }, changes, 'UPDATE'));
  // `stored` is spread last so that its corrected dates replace those of the change. No case sets
  // `completed`, so false is expected throughout.
  expect(fields).toEqual({ ...changes, ...stored, completed: false });
});

/**
 * The tasks already have priority 5, so a priority is expected only where it changes, as from 5 to
 * 7.
 */
const state = stateWith({
  tasks: [
    { id: 'plain', name: 'Old', priority: 5, priorityUpdatedAt: 1, zentConfig: {} },
    {
      ...{ id: 'planned', priority: 5, priorityUpdatedAt: 1, schedulingOutcome: { status: 'SCHEDULED' } },
      zentConfig: { plans: ['p'], budgetZoneId: 'z' },
    },
    { id: 'linked', priority: 5, priorityUpdatedAt: 1, fixedEventId: 'e' },
    {
      ...{ id: 'done', priority: 5, priorityUpdatedAt: 1, completed: true, completedAt: 9 },
      zentConfig: { completed: true, completedAt: 9, schedulingCandidate: false },
    },
  ],
  events: [{ id: 'e' }],
});
/**
 * Expected where the stored task has no `completed` of its own at the top level, as with "plain"
 * and "planned".
 */
const open = { completed: false, completedAt: null };

test.each<[id: string, changes: Partial<Task>, written: object]>([
  [
    'plain',
    { name: 'x'.repeat(1000) },
    {
      name: 'x'.repeat(999),
      audits: [{ timestamp: expect.any(Number), value: 'Old', field: 'name' }],
      'zentConfig.schedulingCandidate': false,
      ...open,
    },
  ],
  // Another device can have reopened it meanwhile.
  ['done', { shortNote: 'New' }, { shortNote: 'New' }],
  [
    'plain',
    { zentConfig: { sequential: true }, inheritedConfigs: { priority: 7 } },
    {
      'zentConfig.sequential': true,
      'zentConfig.schedulingCandidate': true,
      'inheritedConfigs.priority': 7,
      priority: 7,
      priorityUpdatedAt: expect.any(Number),
      ...open,
    },
  ],
  [
    'planned',
    { duration: { remainingTime: 5 } },
    { duration: { remainingTime: 5 }, 'zentConfig.schedulingCandidate': true, ...open },
  ],
  [
    'planned',
    { inheritedConfigs: { completed: true, completedAt: 9 } },
    {
      'inheritedConfigs.completed': true,
      'inheritedConfigs.completedAt': 9,
      'zentConfig.schedulingCandidate': false,
      schedulingOutcome: null,
      completed: true,
      completedAt: 9,
    },
  ],
])('task "%s" with %o', (id, changes, written) => {
  // The original has nothing but the id. The old name in the audit can thus only come from the
  // state.
  const update = createUpdateObject<Task>({ id }, changes, 'UPDATE');
  expect(manageScheduleCandidateAndCompleteFlags(id, update, state).changes).toEqual(written);
});

test('a fixed event follows its task into another zone, and none is as good as null', () => {
  const write = (changes: Partial<Task>) =>
    manageScheduleCandidateAndCompleteFlags(
      'linked',
      createUpdateObject<Task>({ id: 'linked' }, changes, 'UPDATE'),
      state,
    );
  // "linked" has no zone, so null changes nothing and its event is left alone.
  expect(write({ zentConfig: { budgetZoneId: null } }).events).toEqual({});
  expect(write({ zentConfig: { budgetZoneId: 'z' } }).events.e?.changes).toEqual({ budgetZoneId: 'z' });
});

test('a new task keeps settings that only `original` has', () => {
  const original = {
    id: 'new',
    zentConfig: { plans: ['p'], timeMapIds: ['t'] },
    inheritedConfigs: { onHold: true },
  };
  // The empty list must win over ["t"], while `plans` and `onHold`, which the change doesn't
  // mention, must survive.
  const update = createUpdateObject<Task>(original, { zentConfig: { timeMapIds: [] } }, 'ADD');
  expect(manageScheduleCandidateAndCompleteFlags('new', update, state).changes).toMatchObject({
    zentConfig: { plans: ['p'], timeMapIds: [], schedulingCandidate: true },
    inheritedConfigs: { onHold: true },
    priority: expect.any(Number),
  });
});
