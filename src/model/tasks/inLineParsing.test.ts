/*
 * Runs typed settings through manageInLineParsing against a small stored state and checks what
 * comes back for the task, its plans, its events and the warning. A table of cases goes through
 * one shared assertion body, and two further tests cover refused settings and a task that the
 * store doesn't have yet. The parse helper builds state and documents afresh on each call, so no
 * case sees the changes of another. The clock is fixed before each test, because completions and
 * plans depend on the current day.
 */
import { createTestDocuments } from '@tests/support/documents';
import { dated, describeResult, type Stored, stateOf } from '@tests/support/plans';
import { beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Plan, Task } from '@/core/documents';
import { ServiceMessages } from '@/model/changes/messages';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import { find } from '@/queries/tasks';
import { manageInLineParsing } from './inLineParsing';

// Date alone is faked, so promises and timeouts would still run in real time. The typed days from
// 16 June on lie ahead of this moment.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-15T10:00') });
});

/**
 * Without newTask the stored task "a" is used, or a bare one with that id if the state has none.
 * The raw plans and events are replaced by the described ones, which is why the expectations can
 * name new documents new1 and new2.
 */
function parse(stored: Stored, typed: InLineParsingObject, newTask?: Task) {
  const state = stateOf(stored);
  const task = newTask ?? find('a', state) ?? { id: 'a' };
  const result = manageInLineParsing(state, createTestDocuments(), task, typed);
  const { plans, events } = describeResult(result);
  return { ...result, plans, events };
}

/**
 * An offset inside a priority level. The level itself is the multiple of 1e13 in front of it, so
 * level 3 starts at 3e13.
 */
const place = 1_700_000_000_000;
const onLevel3 = (position: number): Task => ({ id: `at${position}`, priority: 3e13 + place + position });
/**
 * The two ends of the level: a task that goes below them lands at 500 + 1000 = 1500, and one that
 * goes to the top at 0 - 1000 = -1000, both counted from 3e13 + place.
 */
const level3 = { others: [onLevel3(0), onLevel3(500)] };
/**
 * The settings that come with a single plan that is neither fixed nor recurring.
 */
const anyTime = { plans: ['new1'], dontSchedule: false, recurringTask: false, hasFixedPlan: false };

/**
 * The last three entries are expectations. Null for a plan means that it is deleted, and both
 * records must name all the ids that change.
 */
type Case = [
  name: string,
  stored: Stored,
  typed: InLineParsingObject,
  task: Partial<Task>,
  plans: Record<string, Partial<Plan> | null>,
  events: Record<string, Partial<CalendarEvent>>,
];

// Tags are merged with the stored ones, while time maps replace them. A priority level plans the
// task at any time, unless it comes from a board or the task already has a plan, even an inherited
// one. With no other task on the level the offset is kept: 2e13 + 7 becomes 4e13 + 7 for level 4.
// A moment whose start equals its end gets its end from the duration, here 10:00 plus 30 minutes.
test.each<Case>([
  ['nothing of interest', {}, { parentId: 'b', inTrash: true }, {}, {}, {}],
  [
    'plain settings',
    { task: { tagIds: ['t'], zentConfig: { timeMapIds: ['old'] } } },
    {
      name: 'New',
      tagIds: ['t', 'u'],
      timeMapIds: ['m'],
      timeBlocked: false,
      budgetZoneId: 'z',
      priority: 5,
    },
    {
      name: 'New',
      tagIds: ['t', 'u'],
      zentConfig: { timeMapIds: ['m'], timeBlocked: false, budgetZoneId: 'z', priority: 5 },
    },
    {},
    {},
  ],
  [
    'a due date and a plan with a time, in place of the former plan',
    {
      plans: [{ ...dated, duration: { remainingTime: 10 } }],
      events: [{ id: 'e', taskId: 'a', planId: 'p' }],
    },
    {
      planActionTypes: ['HAS_DUE_DATE', 'HAS_DATED_PLAN'],
      start: '2026-06-16',
      end: '2026-06-17',
      dueDate: '2026-06-30',
      duration: 25,
    },
    {
      zentConfig: { ...anyTime, dueDate: '2026-06-30' },
      duration: { remainingTime: 25, completedTime: 0 },
    },
    { new1: { start: '2026-06-16', end: '2026-06-17', duration: { remainingTime: 25 } }, p: null },
    { e: { inTrash: true }, new2: { type: 'UNSCHEDULED', start: '2026-06-17' } },
  ],
  [
    'a moment with a time and a new name',
    {},
    {
      name: 'Call',
      planActionTypes: ['HAS_FIXED_PLAN'],
      start: '2026-06-16T10:00:00',
      end: '2026-06-16T10:00:00',
      duration: 30,
    },
    {
      name: 'Call',
      zentConfig: { plans: ['new1'], dontSchedule: false, noInheritance: true, hasFixedPlan: true },
      duration: { remainingTime: 30, completedTime: 0 },
    },
    { new1: { type: 'FIXED', end: '2026-06-16T10:30:00' } },
    { new2: { name: 'Call', end: '2026-06-16T10:30:00' } },
  ],
  [
    'a recurrence',
    {},
    {
      planActionTypes: ['HAS_DATED_PLAN'],
      recurringObject: { start: '2026-06-16', optionType: 'DAILY', interval: 2 },
    },
    {
      zentConfig: { plans: ['new1'], dontSchedule: false, recurringTask: true, hasFixedPlan: false },
      recurrenceInfo: null,
    },
    { new1: { start: '2026-06-16', recurrencePattern: expect.objectContaining({ optionType: 'DAILY' }) } },
    {},
  ],
  [
    'a priority, which plans the task',
    level3,
    { priorityLevel: 3 },
    { zentConfig: { ...anyTime, priority: 3e13 + place + 1500 } },
    { new1: { start: null, end: null } },
    {},
  ],
  [
    'a priority on a board, at the top',
    level3,
    { priorityLevel: 3, addToTop: true, donotSetFlexiblePlan: true },
    { zentConfig: { priority: 3e13 + place - 1000 } },
    {},
    {},
  ],
  [
    'a priority without other tasks for a task that follows a plan',
    { task: { priority: 2e13 + 7, inheritedConfigs: { plans: ['up'] } } },
    { priorityLevel: 4 },
    { zentConfig: { priority: 4e13 + 7 } },
    {},
    {},
  ],
  [
    'a completion taken back, with the plan that it took away',
    { task: { zentConfig: { completed: true, completedAt: 5 } } },
    { completed: false, planActionTypes: ['HAS_DATED_PLAN'], start: null, end: '2026-06-17' },
    { zentConfig: { completed: false, completedAt: null, ...anyTime } },
    { new1: { end: '2026-06-17' } },
    { new2: { type: 'UNSCHEDULED' } },
  ],
])('applies %s', (_name, stored, typed, task, plans, events) => {
  const result = parse(stored, typed);
  // The task's changes must match in full, so an extra setting fails the case. Plans and events
  // are matched in part below, where their ids are compared separately to catch extra documents.
  expect(result.taskChanges).toEqual(task);
  // Plan ids are compared in the order they were written, whereas event ids are sorted first
  // because their order doesn't matter here.
  expect(Object.keys(result.plans)).toEqual(Object.keys(plans));
  expect(result.plans).toMatchObject(plans);
  expect(Object.keys(result.events).sort()).toEqual(Object.keys(events).sort());
  expect(result.events).toMatchObject(events);
  expect(result.warning).toBeUndefined();
});

test('what is refused becomes a warning, and the rest is done', () => {
  const typed: InLineParsingObject = {
    name: 'New',
    planActionTypes: ['HAS_DATED_PLAN'],
    end: '2026-06-17',
    duration: 5,
  };
  // The task belongs to a fixed event, so setTimes returns the warning before it works out any
  // plan. The name still arrives, since getFields adds it independently of the times.
  expect(parse({ task: { fixedEventId: 'event' } }, typed)).toMatchObject({
    taskChanges: { name: 'New' },
    plans: {},
    warning: ServiceMessages.errorTaskLinkedWithFixedPlan,
  });
  // The subtask makes "a" a parent. That rules out the duration but not the dated plan, so the
  // plan is made and the warning concerns the 5 minutes alone.
  const parent = { others: [{ id: 'b', ancestors: ['a'] }] };
  expect(parse(parent, typed)).toMatchObject({
    taskChanges: { name: 'New', zentConfig: { plans: ['new1'] } },
    plans: { new1: { end: '2026-06-17' } },
    warning: ServiceMessages.errorUpdateDurationForParent,
  });
});

test('a new task gets its plans before the store has it, and a plan that is replaced at once is not written', () => {
  // Both kinds share the same start and end, and the second one takes the place of the plan made
  // for the first.
  const typed: InLineParsingObject = {
    planActionTypes: ['HAS_FIXED_PLAN', 'HAS_DATED_PLAN'],
    start: '2026-06-16T10:00:00',
    end: '2026-06-16T11:00:00',
  };
  // The store doesn't know this id, so setTimes adds the task to a working state first; the plans
  // are then set on that.
  const result = parse({}, typed, { id: 'new', name: 'New' });
  const ids = Object.keys(result.plans);
  expect(ids).toHaveLength(1);
  expect(result.taskChanges.zentConfig?.plans).toEqual(ids);
  // An event of the replaced plan may remain as a trashed entry, so those are left out before
  // counting.
  const shown = Object.values(result.events).filter((event) => !event?.inTrash);
  expect(shown).toEqual([expect.objectContaining({ taskId: 'new', planId: ids[0] })]);
});
