/*
 * Runs completion, trashing, restoring, deletion and the filing of calendar events against a small
 * state, and compares the changes they plan. A test builds the state, looks its tasks up there,
 * calls one command and reduces the result to the changed fields by id, where null means deleted.
 * The clock is frozen, because the commands write the current time into what is compared. The
 * tests from the blocked event on share the helper that files one meeting under a task.
 */
import { createTestDocuments } from '@tests/support/documents';
import { dated, describeResult, type Stored, stateOf } from '@tests/support/plans';
import { beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import { ServiceMessages } from '@/model/changes/messages';
import { find } from '@/queries/tasks';
import { markComplete, takeBackCompletion } from './completion';
import { manageRelatedTaskForFixedEvent } from './eventTasks';
import { addToTrash, deleteTasksWithNotes, removeFromTrash } from './trash';

/**
 * Without an offset this is read as local time, like the event times below, so their order doesn't
 * depend on the machine's zone.
 */
const now = new Date('2026-06-15T10:00').valueOf();
beforeEach(() => void vi.useFakeTimers({ now }));

/**
 * By default the block belongs to task 'a' and ended an hour before now, without being completed.
 */
const event = (id: string, fields: Partial<CalendarEvent> = {}): CalendarEvent => ({
  id,
  taskId: 'a',
  type: 'DYNAMIC',
  start: '2026-06-15T08:00:00',
  end: '2026-06-15T09:00:00',
  ...fields,
});
/**
 * Has no trashedAt, which tells an event that went earlier from one that went together with its
 * task.
 */
const trashed = { inTrash: true, dontShowOnCalendar: true };
const inTrash = { inTrash: true, trashedAt: now };
const parent: Task = { id: 'top', isParent: true };
const below = (id: string, fields: Partial<Task> = {}): Task => ({
  id,
  parent: 'top',
  ancestors: ['top'],
  ...fields,
});

// The null in the selection must not keep the other task from being completed. Of the two
// unscheduled events, the one hidden from the calendar is completed and the visible one goes to
// the trash. The imported one stays, but loses its plan.
test('completing a task completes its events, and markers go for the time being', () => {
  const events = [
    event('e'),
    event('marker', { type: 'UNSCHEDULED' }),
    event('placeholder', { type: 'UNSCHEDULED', dontShowOnCalendar: true }),
    event('imported', { type: 'IMPORTED', planId: 'p' }),
  ];
  const state = stateOf({ plans: [dated], events });
  const done = { completed: true, completedAt: now };
  const task = find('a', state) ?? { id: 'a' };
  expect(describeResult(markComplete(state, createTestDocuments(), [null, task])).events).toEqual({
    e: done,
    marker: inTrash,
    placeholder: done,
    imported: { ...done, planId: null },
  });
});

/**
 * The sibling 'b' keeps 'top' a parent, so no change of 'top' is expected where it is present.
 * Without it, trashing 'a' leaves 'top' childless and clears isParent.
 */
const cases: Readonly<Record<string, { stored: Stored; events: object; others?: object }>> = {
  'with what is still to come on the calendar': {
    stored: { events: [event('e'), event('done', { completed: true })], others: [below('b')] },
    events: { e: inTrash },
  },
  'an only child': { stored: {}, events: {}, others: { top: { isParent: false } } },
  'and only releases an imported event': {
    stored: {
      task: { fixedEventId: 'imported', captureType: 'FIXED_EVENT' },
      events: [event('imported', { type: 'IMPORTED' }), event('e')],
      others: [below('b')],
    },
    events: { imported: { taskId: null, parent: null, parentName: null }, e: inTrash },
  },
};

test.each(Object.entries(cases))('trashes a task %s', (_, { stored, events, others = {} }) => {
  const task = below('a', stored.task);
  const state = stateOf({ ...stored, task, others: [parent, ...(stored.others ?? [])] });
  // Undefined for a task without a fixed event, and spreading it below then adds nothing.
  // Otherwise trashing clears both fields, so that the task no longer claims the event.
  const link = task.fixedEventId && { fixedEventId: null, captureType: null };
  const result = addToTrash(state, createTestDocuments(), [find('a', state) ?? task], { withEvents: true });
  expect(describeResult(result)).toEqual({
    tasks: { a: { ...inTrash, ...link }, ...others },
    plans: {},
    events,
  });
});

test('done work that the user moves ahead stays on the calendar, whatever becomes of its trashed task', () => {
  // Ends the day after now although it is completed already, and its task lies in the trash.
  // Neither fact may produce a change.
  const events = [event('ahead', { completed: true, completedAt: 1, end: '2026-06-16T09:00:00' })];
  const state = stateOf({ task: inTrash, events });
  const task = find('a', state) ?? { id: 'a' };
  expect(describeResult(markComplete(state, createTestDocuments(), [task])).events).toEqual({});
});

test('a trashed task that is opened again takes its block from the calendar', () => {
  const done = { completed: true, completedAt: 5 };
  const task: Partial<Task> = { ...inTrash, zentConfig: done, inheritedConfigs: { plans: ['p'] } };
  const state = stateOf({ task, events: [event('e', done)] });
  const stored = find('a', state);
  expect(
    describeResult(takeBackCompletion(state, createTestDocuments(), [stored], new Map())).events,
  ).toEqual({
    e: { completed: false, completedAt: null, ...inTrash },
  });
});

// The event 'e' shares the task's trashedAt and returns with it; 'former' has none and stays. The
// parent is restored through the task's ancestors, and is flagged as a parent again because it has
// a child once more.
test('a restored task brings back what stands above it, and its events but for those that went before', () => {
  const restored = { inTrash: false, trashedAt: null };
  const state = stateOf({
    task: below('a', { ...inTrash, inheritedConfigs: { inTrash: true } }),
    others: [{ ...parent, ...inTrash, isParent: false }],
    events: [event('e', inTrash), event('former', trashed)],
  });
  const task = find('a', state) ?? { id: 'a' };
  expect(describeResult(removeFromTrash(state, createTestDocuments(), [task]))).toEqual({
    tasks: { a: { ...restored, inheritedConfigs: { inTrash: false } }, top: { ...restored, isParent: true } },
    plans: {},
    events: { e: restored },
  });
});

// Traced for 'b': deleting 'child' leaves it waiting for 'a' and 'c', deleting 'a' leaves just
// 'c'. In 'c', 'a' disappears from the dependents. The unknown id 'gone' is passed over. 'd' keeps
// its BEFORE link, since the dependents of 'a' don't name it.
test('nothing is left that names a deleted task, except what was to come before it', () => {
  const after = (entityId: string) => ({ entityType: 'TASK', entityId, type: 'AFTER' }) as const;
  const before = { ...after('a'), type: 'BEFORE' } as const;
  const state = stateOf({
    task: { dependencies: [after('c')], dependents: ['b', 'child', 'gone'] },
    others: [
      below('child', { ancestors: ['a'], parent: 'a', dependencies: [after('a')], dependents: ['b'] }),
      { id: 'b', dependencies: [after('a'), after('c'), after('child')] },
      { id: 'c', dependents: ['a', 'b'] },
      { id: 'd', dependencies: [before] },
    ],
    plans: [dated, { id: 'q', taskId: 'child' }, { id: 'r', taskId: 'b' }],
  });
  // The child is selected along with its parent, and must still be deleted once.
  const tasks = ['child', 'a'].flatMap((id) => find(id, state) ?? []);
  expect(describeResult(deleteTasksWithNotes(state, tasks, {}))).toEqual({
    tasks: { a: null, child: null, b: { dependencies: [after('c')] }, c: { dependents: ['b'] } },
    plans: { p: null, q: null },
    events: {},
    taskDetails: {},
  });
});

const blue = { bg: 'blue', sb: 'blue', fg: 'white' };
const meeting: CalendarEvent = {
  id: 'e',
  name: 'Meeting',
  type: 'BLOCKED',
  start: '2026-06-16T09:00:00',
  end: '2026-06-16T10:00:00',
};

/**
 * Files the meeting under the task with the given id, or under none if the id is left out. Stored
 * fields come last, so a task given there would replace 'Paint'.
 */
function file(fields: Partial<CalendarEvent>, under?: string, stored: Stored = {}) {
  const state = stateOf({ task: { name: 'Paint', color: blue, ancestors: ['top'] }, ...stored });
  const options = { parent: under ? find(under, state) : null };
  return describeResult(
    manageRelatedTaskForFixedEvent(state, createTestDocuments(), { ...meeting, ...fields }, options),
  );
}

test("a blocked event under a task becomes that of a new subtask's plan", () => {
  const { tasks, plans, events } = file({}, 'a');
  // New ids count up in order of creation: the task takes new1, its plan new2. The ancestors are
  // those of the parent with the parent added at the end.
  expect(tasks).toMatchObject({
    new1: {
      name: 'Meeting',
      parent: 'a',
      ancestors: ['top', 'a'],
      userId: 'ada',
      zentConfig: { plans: ['new2'], hasFixedPlan: true },
    },
    a: { isParent: true },
  });
  // The task is tied to a blocked event through its plan; an imported event is named by the task
  // itself, as a later test shows.
  expect(tasks.new1).not.toHaveProperty('fixedEventId');
  expect(plans).toMatchObject({
    new2: { type: 'FIXED', taskId: 'new1', start: meeting.start, end: meeting.end },
  });
  const link = { taskId: 'new1', planId: 'new2', parent: 'a', parentName: 'Paint', timeBlocked: true };
  const zone = { budgetZoneId: null, zoneColor: null };
  expect(events).toEqual({ e: { ...meeting, ...link, ...zone, type: 'DYNAMIC', color: blue } });
});

/**
 * The task and the imported event point at each other: fixedEventId here, taskId in the event. It
 * is the only child of 'b', so losing it clears that parent's flag.
 */
const mirror: Task = {
  id: 'm',
  parent: 'b',
  ancestors: ['b'],
  fixedEventId: 'e',
  captureType: 'FIXED_EVENT',
};
const imported = {
  type: 'IMPORTED',
  taskId: 'm',
  parent: 'b',
  allDay: true,
  start: '2026-06-16',
  end: '2026-06-17',
};
const mirrored: Stored = {
  others: [{ id: 'b', isParent: true }, mirror],
  events: [{ ...meeting, ...imported }],
};
const released = { ...inTrash, fixedEventId: null, captureType: null };

// Three targets for the same event: another parent gets a new task, the present parent leaves
// tasks and plans alone, and no parent just unlinks the event. The all-day end date counts as
// included, so the plan runs to 23:59:59 on the 17th.
test('an imported event that moves leaves its task behind in the trash', () => {
  const moved = file(imported, 'a', mirrored);
  expect(moved).toMatchObject({
    tasks: { new1: { fixedEventId: 'e', captureType: 'FIXED_EVENT' }, m: released, b: { isParent: false } },
    plans: { new2: { start: '2026-06-16T00:00:00', end: '2026-06-17T23:59:59' } },
    events: { e: { type: 'IMPORTED', taskId: 'new1', parent: 'a' } },
  });
  expect(file(imported, 'b', mirrored)).toMatchObject({ tasks: {}, plans: {}, events: { e: imported } });
  expect(file(imported, undefined, mirrored)).toMatchObject({
    tasks: { m: released, b: { isParent: false } },
    events: { e: { taskId: null, parent: null, parentName: null, timeBlocked: null } },
  });
});

// 07:00Z becomes 09:00, which takes the user's zone to be two hours ahead of UTC in June. The
// event keeps its UTC times; the plan alone is converted.
test("the plan of an event in UTC lies at the user's own time of day", () => {
  const inUtc = { type: 'IMPORTED', start: '2026-06-16T07:00:00Z', end: '2026-06-16T08:00:00Z' };
  expect(file(inUtc, 'a')).toMatchObject({
    plans: { new2: { start: '2026-06-16T09:00:00', end: '2026-06-16T10:00:00' } },
    events: { e: inUtc },
  });
});

// The refusal has to come back with every group empty: the old task 'm' must not land in the trash
// when the move itself fails.
test('an event at an impossible time is neither filed nor written', () => {
  const error = ServiceMessages.errorDataIntegrity;
  const refusal = { tasks: {}, plans: {}, events: {}, error };
  expect(file({ ...imported, allDay: false, start: 'someday' }, 'a', mirrored)).toEqual(refusal);
});
