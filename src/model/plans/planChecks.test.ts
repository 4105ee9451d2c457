import { daily, dated, fixed, recurring, type Stored, set } from '@tests/support/plans';
import { beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent } from '@/core/documents';
import { ServiceMessages } from '@/model/changes/messages';
import type { PlanRequest } from './typedSettings';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-15T10:00') });
});

const block: CalendarEvent = { id: 'e', taskId: 'a', planId: 'p' };

test.each<[string, Stored, PlanRequest, 'error' | 'warning', string]>([
  [
    'an unknown plan',
    {},
    { planId: 'x', action: 'HAS_SOMEDAY_PLAN' },
    'error',
    ServiceMessages.errorDataIntegrity,
  ],
  [
    'any time with a start',
    {},
    { action: 'HAS_SOMEDAY_PLAN', start: '2026-06-16' },
    'error',
    ServiceMessages.errorDataIntegrity,
  ],
  [
    'only a start with an end',
    {},
    { action: 'HAS_START_ONLY_PLAN', start: '2026-06-16', end: '2026-06-17' },
    'error',
    ServiceMessages.errorDataIntegrity,
  ],
  [
    'a start behind the end',
    { plans: [dated], events: [block] },
    { planId: 'p', action: 'HAS_DATED_PLAN', start: '2026-06-18', end: '2026-06-17' },
    'error',
    ServiceMessages.errorDataIntegrity,
  ],
  [
    'a fixed time without a start',
    {},
    { action: 'HAS_FIXED_PLAN', end: '2026-06-17' },
    'error',
    ServiceMessages.errorDataIntegrity,
  ],
  [
    'another time for an event of another calendar',
    { task: { fixedEventId: 'e' }, plans: [fixed], events: [{ ...block, type: 'IMPORTED' }] },
    { planId: 'p', action: 'HAS_FIXED_PLAN', start: '2026-06-17T09:00:00' },
    'error',
    ServiceMessages.errorTaskLinkedWithFixedPlan,
  ],
  [
    'a recurrence without its rule',
    { plans: [recurring], events: [block] },
    { planId: 'p', action: 'HAS_RECURRING_PLAN', recurrence: { start: '2026-06-16' } },
    'error',
    ServiceMessages.errorDataIntegrity,
  ],
  [
    'a recurrence beside another plan',
    { plans: [dated] },
    { action: 'HAS_RECURRING_PLAN', recurrence: daily },
    'error',
    ServiceMessages.errorSetRecurringForMultiPlan,
  ],
  [
    'a recurrence in place of one of two plans',
    { plans: [dated, { ...dated, id: 'q' }] },
    { planId: 'p', action: 'HAS_RECURRING_PLAN', recurrence: daily },
    'error',
    ServiceMessages.errorSetRecurringForMultiPlan,
  ],
  [
    'a plan beside or instead of a recurrence',
    { plans: [recurring] },
    { action: 'HAS_DATED_PLAN', end: '2026-06-17', replacesPlans: true },
    'error',
    ServiceMessages.errorSetRecurringForMultiPlan,
  ],
  [
    'a plan of a completed task',
    { task: { zentConfig: { completed: true }, schedulingOutcome: { status: 'SCHEDULED' } } },
    { action: 'HAS_DATED_PLAN', end: '2026-06-17' },
    'warning',
    ServiceMessages.errorSetPlanForCompletedTask,
  ],
])('%s is refused and changes nothing', (_name, stored, request, kind, text) => {
  expect(set(stored, request)).toEqual({ tasks: {}, plans: {}, events: {}, [kind]: text });
});

const inherited = (end: string | null): Stored => ({
  task: { inheritedConfigs: { plans: ['up'] } },
  others: [{ id: 'up-task', zentConfig: { plans: ['up'] } }],
  plans: [{ id: 'up', taskId: 'up-task', type: 'DYNAMIC', start: null, end }],
});

test.each<[string, Stored, PlanRequest, string | null, string | undefined]>([
  [
    'a start before the end of the inherited plan',
    inherited('2026-06-20'),
    { action: 'HAS_START_ONLY_PLAN', start: '2026-06-18' },
    '2026-06-20',
    undefined,
  ],
  [
    'a start after it',
    inherited('2026-06-20'),
    { action: 'HAS_START_ONLY_PLAN', start: '2026-06-25' },
    null,
    'New plan Start from 25 Jun will override the parent task plan',
  ],
  [
    'an end after it, asked for by changing the inherited plan',
    inherited('2026-06-20'),
    { planId: 'up', action: 'HAS_DATED_PLAN', end: '2026-06-25' },
    '2026-06-25',
    'New plan Now - 25 Jun will override the parent task plan',
  ],
  [
    'any time with a due date',
    { task: { zentConfig: { dueDate: '2026-06-30' } } },
    { action: 'HAS_SOMEDAY_PLAN' },
    null,
    'Warning: A Flexible task can get scheduled after the due date.',
  ],
  [
    'an end after the due date',
    { task: { inheritedConfigs: { dueDate: '2026-06-30' } } },
    { action: 'HAS_DATED_PLAN', end: '2026-07-01' },
    '2026-07-01',
    'The plan completion date is after the due date. Task can get scheduled after the due date.',
  ],
  [
    'an end in the course of the due day',
    { task: { zentConfig: { dueDate: '2026-06-30' } } },
    { action: 'HAS_DATED_PLAN', end: '2026-06-30T17:00:00' },
    '2026-06-30T17:00:00',
    undefined,
  ],
  [
    'an end at the midnight of the due day',
    { task: { zentConfig: { dueDate: '2026-06-30' } } },
    { action: 'HAS_DATED_PLAN', end: '2026-07-01T00:00:00' },
    '2026-07-01T00:00:00',
    undefined,
  ],
])('%s', (_name, stored, request, end, warning) => {
  const result = set(stored, request);
  expect(Object.keys(result.plans)).toEqual(['new1']);
  expect(result.plans.new1?.end).toBe(end);
  expect(result.warning).toBe(warning);
});
