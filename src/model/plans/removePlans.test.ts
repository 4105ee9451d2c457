import { dated, describeResult, fixed, recurring, type Stored, stateOf } from '@tests/support/plans';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Plan, Task } from '@/core/documents';
import { ServiceMessages } from '@/model/changes/messages';
import { deletePlanOrDueDate, removePlanFromTasks } from './removePlans';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-15T10:00') });
});

const remove = (stored: Stored, what: Parameters<typeof deletePlanOrDueDate>[2]) =>
  describeResult(deletePlanOrDueDate(stateOf(stored), 'a', what));

const trashed = { inTrash: true, dontShowOnCalendar: true };
const done = { completed: true, start: '2026-06-14T09:00:00', end: '2026-06-14T10:00:00' };

const follower: Task = {
  id: 'b',
  parent: 'a',
  ancestors: ['a'],
  inheritedConfigs: { plans: ['p'] },
  recurrenceInfo: { exceptions: [] },
};
const planned: Task = { ...follower, id: 'c', zentConfig: { plans: ['own'] } };

const events = [
  { id: 'e', taskId: 'a', planId: 'p' },
  { id: 'done', taskId: 'a', planId: 'p', ...done },
  { id: 'day', taskId: 'a', planId: 'p', ...done, allDay: true },
  { id: 'q', taskId: 'a', planId: 'q' },
  { id: 'eb', taskId: 'b' },
  { id: 'ec', taskId: 'c', planId: 'own' },
];

test('a recurring plan goes with its sessions, and for the subtasks that follow it', () => {
  const outcome = { status: 'SCHEDULED' };
  const stored: Stored = {
    task: {
      zentConfig: { dueDate: '2026-06-30', recurringTask: true, sequential: false },
      duration: { remainingTime: 45 },
      schedulingOutcome: outcome,
    },
    others: [follower, planned],
    plans: [recurring],
    events,
  };
  expect(remove(stored, { planId: 'p' })).toEqual({
    tasks: {
      a: {
        zentConfig: {
          plans: [],
          hasFixedPlan: false,
          recurringTask: false,
          sequential: null,
          sequentialOAAT: null,
        },
        duration: { remainingTime: 45 },
        recurrenceInfo: null,
        schedulingOutcome: { ...outcome, invalid: true },
      },
      b: { inheritedConfigs: { plans: [] }, recurrenceInfo: null },
      c: { inheritedConfigs: { plans: [] } },
    },
    plans: { p: null },
    events: { e: trashed, day: trashed, q: trashed, eb: trashed },
    warning: ServiceMessages.warningRemoveDueDate,
  });
});

test('one of two plans goes with its share of the time', () => {
  const plans = [fixed, { ...dated, id: 'q' }];
  const task = { duration: { remainingTime: 120 }, zentConfig: { noInheritance: true, hasFixedPlan: true } };
  const result = remove({ task, plans, others: [follower], events }, { planId: 'p' });
  expect(result.tasks).toEqual({
    a: { zentConfig: { plans: ['q'], hasFixedPlan: false }, duration: { remainingTime: null } },
  });
  expect(result.warning).toBeUndefined();
});

test('a due date goes alone', () => {
  const task = { zentConfig: { dueDate: '2026-06-30' } };
  const others = [{ ...follower, inheritedConfigs: { plans: ['p'], dueDate: '2026-06-30' } }];
  expect(remove({ task, others, plans: [dated], events }, { isDueDate: true })).toEqual({
    tasks: { a: { zentConfig: { dueDate: null } }, b: { inheritedConfigs: { dueDate: null } } },
    plans: {},
    events: {},
  });
});

test('below a planned project it takes along the plan that came with it, and not one that was set', () => {
  const zentConfig = { dueDate: '2026-06-17', sequential: true };
  const task = { zentConfig, inheritedConfigs: { plans: ['q'] } };
  const planChange = { action: 'Set Due Date', newStart: '2026-06-16', newEnd: '2026-06-17' };
  const own = { ...dated, end: '2026-06-17' };
  const times = { start: '2026-06-16T15:00:00', end: '2026-06-16T16:00:00' };
  const placed = { id: 'e', taskId: 'a', planId: 'p', type: 'DYNAMIC', ...times };
  const removeFrom = (plan: Plan) =>
    remove(
      { task, plans: [plan, { ...dated, id: 'q', taskId: 'up' }], events: [placed] },
      { isDueDate: true },
    );
  expect(removeFrom({ ...own, planChange })).toEqual({
    tasks: { a: { zentConfig: { dueDate: null, plans: [], hasFixedPlan: false } } },
    plans: { p: null },
    events: { e: { planId: null } },
  });
  expect(removeFrom(own)).toMatchObject({ plans: {}, events: {} });
});

test('whole days leave no minutes behind', () => {
  const days = {
    start: '2026-06-16T00:00:00',
    end: '2026-06-17T23:59:59',
    duration: { remainingTime: 2880 },
  };
  const stored = { task: { duration: days.duration }, plans: [{ ...fixed, ...days }] };
  const { tasks } = describeResult(removePlanFromTasks(stateOf(stored), ['a']));
  for (const changes of [tasks.a, remove(stored, { planId: 'p' }).tasks.a])
    expect(changes).toMatchObject({ duration: { remainingTime: null } });
});

test.each<[string, Stored, string]>([
  ['an unknown plan', {}, ServiceMessages.errorDataIntegrity],
  ['an inherited plan', { plans: [{ ...dated, taskId: 'up' }] }, ServiceMessages.errorRemoveInheritedPlan],
  [
    'the plan of a fixed event',
    { task: { fixedEventId: 'event' }, plans: [fixed] },
    ServiceMessages.errorTaskLinkedWithFixedPlan,
  ],
])('%s stays', (_name, stored, error) => {
  expect(remove({ ...stored, events }, { planId: 'p' })).toEqual({ tasks: {}, plans: {}, events: {}, error });
});

test('several tasks lose their plans, each after its parent', () => {
  const plans = [recurring, { ...dated, id: 'own', taskId: 'c' }, { ...dated, id: 'free', taskId: 'd' }];
  const stored: Stored = {
    task: { ancestors: [], recurrenceInfo: { exceptions: [] } },
    others: [follower, planned, { ...planned, id: 'd', zentConfig: { plans: ['free'] } }],
    plans,
    events: [...events, { id: 'ed', taskId: 'd', planId: 'free' }],
  };
  const settings = { plans: [], hasFixedPlan: false, recurringTask: false };
  const result = removePlanFromTasks(stateOf(stored), ['c', 'unknown', 'a']);
  expect(describeResult(result)).toEqual({
    tasks: {
      a: { zentConfig: settings },
      b: { inheritedConfigs: { plans: [] }, recurrenceInfo: null },
      c: { zentConfig: settings, inheritedConfigs: { plans: [] } },
      d: { inheritedConfigs: { plans: [] } },
    },
    plans: { p: null, own: null },
    events: { e: trashed, day: trashed, q: trashed, eb: trashed, ec: trashed },
  });
  // The change of a task is counted from what is stored.
  expect(result.tasks?.c?.original).toEqual(planned);
});
