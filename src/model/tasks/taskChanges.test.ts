/*
 * Checks what manageTasksChanges writes for actions and edits on one task or a selection. The
 * change helper builds a tree and a state, picks the tasks by name and reduces the result to the
 * bare changes per task id, which the tests compare in full or in part. The first tables cover
 * single tasks, and the later tests cover trees, refusals, events and plans restored after a
 * completion. Time stands still, so every time stamp written equals the one constant.
 */
import { createTestDocuments } from '@tests/support/documents';
import { stateWith } from '@tests/support/state';
import { type OwnFields, stateOf, treeOf } from '@tests/support/tree';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Plan, Task, WorkDuration } from '@/core/documents';
import type { UserAction } from '@/core/vocabulary';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { manageTasksChanges, type TasksChange } from './taskChanges';

const now = 1_750_000_000_000;
// Vitest treats a function returned from beforeEach as a cleanup, so void makes sure that the hook
// returns nothing.
beforeEach(() => void vi.useFakeTimers({ now }));
afterEach(() => void vi.useRealTimers());

/**
 * Both belong to "a", but a task counts them as its own when its settings list their ids. The
 * recurring one decides whether a task taken off hold is recurring again.
 */
const plans: Plan[] = [
  { id: 'weekly', taskId: 'a', type: 'DYNAMIC', recurrencePattern: { rule: 'FREQ=WEEKLY' } },
  { id: 'dated', taskId: 'a', type: 'DYNAMIC' },
];

/** Changes those of the tasks that are named, in that order. */
function change(
  tasks: Readonly<Record<string, OwnFields>>,
  names: readonly string[],
  request: TasksChange,
  events: readonly CalendarEvent[] = [],
) {
  // The selection keeps the order of names, which lets a test pass children before their parents.
  // Events are stored as given, and the two plans above are in each state.
  const known = treeOf(tasks);
  const state = stateWith({ plans, events }, stateOf(known));
  const selected = names.map((name) => known.find(({ id }) => id === name));
  const { tasks: updates, ...result } = manageTasksChanges(state, createTestDocuments(), selected, request);
  return { ...result, tasks: changesOf(updates) };
}

/**
 * Drops the kind of update and keeps the fields, so an id without an entry means that nothing is
 * written for it.
 */
const changesOf = (updates: ChangeSet['tasks'] | ChangeSet['events'] = {}) =>
  Object.fromEntries(Object.entries(updates).map(([id, { changes }]) => [id, changes]));

/**
 * Serves both as the stored settings of a task and as the expected change to them.
 */
const own = (zentConfig: Task['zentConfig']): OwnFields => ({ zentConfig });
/**
 * Completing a task also empties its plans and clears the flags that depend on them. The flags are
 * written even where they weren't set.
 */
const completion = {
  completed: true,
  completedAt: now,
  plans: [],
  hasFixedPlan: false,
  recurringTask: false,
};

// Undefined means that the action finds its work already done and writes nothing. Trashing clears
// the capture type along with the link to a fixed event, but leaves another capture type alone. A
// task completed without a plan gets the additional unplannedCompletion stamp. Taking a task off
// hold turns recurringTask back on when a listed plan recurs, as with "weekly", but not with
// "dated".
test.each<[UserAction, OwnFields, Partial<Task> | undefined]>([
  ['COMPLETE', {}, own({ ...completion, unplannedCompletion: now })],
  ['COMPLETE', own({ completed: true }), undefined],
  ['ADD_TO_TRASH', { captureType: 'ASANA' }, { inTrash: true, trashedAt: now }],
  [
    'ADD_TO_TRASH',
    { captureType: 'FIXED_EVENT', fixedEventId: 'e' },
    { inTrash: true, trashedAt: now, captureType: null, fixedEventId: null },
  ],
  ['ADD_TO_TRASH', { inTrash: true }, undefined],
  ['REMOVE_FROM_TRASH', { inTrash: true }, { inTrash: false, trashedAt: null }],
  ['REMOVE_FROM_TRASH', {}, undefined],
  ['ON_HOLD', own({ recurringTask: true }), own({ onHold: true, recurringTask: false })],
  ['ON_HOLD', own({ onHold: true }), undefined],
  ['UNDO_HOLD', own({ onHold: true, plans: ['dated'] }), own({ onHold: false })],
  [
    'UNDO_HOLD',
    own({ onHold: true, recurringTask: false, plans: ['weekly'] }),
    own({ onHold: false, recurringTask: true }),
  ],
  ['UNDO_HOLD', own({ plans: ['weekly'] }), undefined],
  ['RESET_PRIORITY', own({ priority: 3e13 + 1 }), own({ priority: null })],
  ['RESET_PRIORITY', {}, undefined],
  ['INHERITANCE_OFF', {}, own({ noInheritance: true })],
  ['INHERITANCE_OFF', own({ noInheritance: true }), undefined],
  ['INHERITANCE_ON', own({ noInheritance: true }), own({ noInheritance: false })],
  ['INHERITANCE_ON', {}, undefined],
])('%s on a task with %j', (action, fields, expected) => {
  // An empty object is expected rather than an entry without fields, so an action without effect
  // causes no write.
  expect(change({ a: fields }, ['a'], { action }).tasks).toEqual(expected ? { a: expected } : {});
});

// An edit leaves out what is equal, and lists are compared by content: a new array with "map" is
// no change. False is written even when it is stored already. A multiple selection gets all the
// values, equal or not.
test.each<[string, TasksChange, Partial<Task> | undefined]>([
  ['only what differs', { changes: { name: 'a', favorite: true } }, { favorite: true }],
  ['a "no" in any case', { changes: { inTrash: false } }, { inTrash: false }],
  ['only the settings that differ', { changes: own({ mbl: 30, dueDate: null }) }, own({ dueDate: null })],
  ['nothing where all is as it was', { changes: own({ mbl: 30, timeMapIds: ['map'] }) }, undefined],
  [
    'all of it for a selection',
    { action: 'MULTI_SELECT', changes: { name: 'a', ...own({ mbl: 30 }) } },
    { name: 'a', ...own({ mbl: 30 }) },
  ],
])('an edit writes %s', (_name, request, expected) => {
  const fields = { inTrash: false, ...own({ mbl: 30, dueDate: '2026-06-30', timeMapIds: ['map'] }) };
  expect(change({ a: fields }, ['a'], request).tasks).toEqual(expected ? { a: expected } : {});
});

// Names are cut at 999 UTF-16 units. The emoji takes two, so 998 letters plus the emoji make 1000,
// and a cut at 999 would split it; the whole emoji goes and 998 letters stay.
test.each([
  { length: 999, end: '', kept: 999 },
  { length: 1000, end: '', kept: 999 },
  { length: 998, end: '😀', kept: 998 },
])('a name of $length letters and "$end" keeps $kept of them', ({ length, end, kept }) => {
  const result = change({ a: {} }, ['a'], { changes: { name: 'n'.repeat(length) + end } });
  expect(result.tasks).toEqual({ a: { name: 'n'.repeat(kept) } });
  // The warning quotes the first 50 letters, not the whole name, and appears only when something
  // was cut.
  expect(result.warning).toBe(length + end.length > 999 ? `${'n'.repeat(50)} was trimmed` : undefined);
});

// "a" has a plan, so its completion isn't unplanned; "b" has none and gets the stamp. "c" was
// completed before, so it takes over the inherited settings and its own stay as they are.
test('tasks are changed from the top down, each with what the ones above it passed on', () => {
  const tasks = {
    a: own({ plans: ['weekly'], onHold: true }),
    b: { parent: 'a', dependents: ['x'] },
    c: { parent: 'b', ...own({ completed: true }) },
  };
  // The selection is passed from the bottom up on purpose: the result must not depend on that
  // order. The warning comes from "b", which has a dependent outside the selection.
  const result = change(tasks, ['c', 'b', 'a'], { action: 'COMPLETE', warnsOfDependents: true });
  const taken = { inheritedConfigs: { completed: true, completedAt: now, plans: [] } };
  expect(result).toEqual({
    tasks: {
      a: own(completion),
      b: { ...taken, ...own({ ...completion, unplannedCompletion: now }) },
      c: taken,
    },
    events: {},
    warning: ServiceMessages.warningDependentSideEffect,
  });
});

// "a" alone could inherit again, but "b" has two plans. The error must discard the change already
// possible for "a", or the selection would end up half changed.
test('what one task refuses changes none of them', () => {
  const tasks = {
    a: own({ noInheritance: true }),
    b: own({ noInheritance: true, plans: ['weekly', 'dated'], hasFixedPlan: true }),
  };
  expect(change(tasks, ['a', 'b'], { action: 'INHERITANCE_ON' })).toEqual({
    tasks: {},
    error: ServiceMessages.errorCascadeForMultiPlans,
  } satisfies ServiceTexts & { tasks: object });
});

// The event is tied to the task by taskId. A null must reach it too, since that is how a filter is
// removed, while a setting that events don't carry leaves them out of the result.
test('events follow the name, the filter and the zone of their task', () => {
  const eventChangesOf = (changes: Partial<Task>) =>
    changesOf(change({ a: {} }, ['a'], { changes }, [{ id: 'e', taskId: 'a' }]).events);
  expect(eventChangesOf({ name: 'New' })).toEqual({ e: { name: 'New' } });
  expect(eventChangesOf({ filterId: null })).toEqual({ e: { filterId: null } });
  expect(eventChangesOf(own({ budgetZoneId: 'zone' }))).toEqual({ e: { budgetZoneId: 'zone' } });
  expect(eventChangesOf(own({ mbl: 30 }))).toEqual({});
});

// Both tasks look the same, completed and without plans, and differ in the last action of their
// history. The one whose plan went with the completion gets it back; the other is merely reopened.
test('a completion that is taken back brings the last plan back where the completion had removed it', () => {
  const entry = { type: 'DYNAMIC', end: '2025-07-01', start: null, duration: { remainingTime: 0 } } as const;
  const restoredPlans = new Map([
    ['done', [{ id: 'h1', lastAction: 'COMPLETE', ...entry }]],
    ['other', [{ id: 'h2', lastAction: 'DELETE_OR_NLP', ...entry }]],
  ]);
  const completed = own({ completed: true, plans: [] });
  const result = change({ done: completed, other: completed }, ['done', 'other'], {
    action: 'UNDO_COMPLETE',
    restoredPlans,
  });
  // The new plan's id isn't known beforehand, so it is read from the result and then expected in
  // the task's list. The empty default lets a missing plan fail in the assertion instead of in the
  // destructuring.
  const [[planId, plan] = []] = Object.entries(result.plans ?? {});
  expect(plan?.changes).toMatchObject({ taskId: 'done', end: '2025-07-01', duration: { remainingTime: 0 } });
  expect(result.tasks).toEqual({
    done: expect.objectContaining({
      zentConfig: expect.objectContaining({ completed: false, completedAt: null, plans: [planId] }),
    }),
    other: own({ completed: false, completedAt: null }),
  });
});

// The stored plans have 20 and 30 minutes left, and 5 and 0 done. With 50 and 5 on the task they
// fit as they are. With 10 left the first takes all 10 and the second gets 0, while of the 10 done
// the first keeps its 5 and the second takes the other 5. With 70 left the last plan takes the
// surplus: 70 - 20 = 50.
test.each([
  [
    { remainingTime: 50, completedTime: 5 },
    [
      [20, 5],
      [30, 0],
    ],
  ],
  [
    { remainingTime: 10, completedTime: 10 },
    [
      [10, 5],
      [0, 5],
    ],
  ],
  [
    { remainingTime: 70, completedTime: 0 },
    [
      [20, 0],
      [50, 0],
    ],
  ],
])('plans that come back share the minutes that their task has by then: %o', (duration, expected) => {
  const entries = [
    { id: 'h1', lastAction: 'COMPLETE', duration: { remainingTime: 20, completedTime: 5 } },
    { id: 'h2', lastAction: 'COMPLETE', duration: { remainingTime: 30 } },
  ];
  // The duration is the task's current one, which may have been edited after the completion, so it
  // outweighs the sum of the stored plans.
  const done = { ...own({ completed: true, plans: [] }), duration };
  const request = { action: 'UNDO_COMPLETE', restoredPlans: new Map([['done', entries]]) } as const;
  const restored = Object.values(change({ done }, ['done'], request).plans ?? {});
  const getMinutes = ({ remainingTime, completedTime = 0 }: WorkDuration) => [remainingTime, completedTime];
  // The order counts, because the shares are handed out in the order of the entries.
  expect(restored.map(({ changes }) => getMinutes(changes.duration ?? {}))).toEqual(expected);
});
