import { createTestDocuments } from '@tests/support/documents';
import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { getEpochOfDate, setStartOfTheWeek } from '@/core/dates';
import type { CalendarEvent, Plan, SessionException, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import type { ChangeSet } from '@/model/changes/changes';
import { withChanges } from '@/queries/index/workingState';
import { findPlan } from '@/queries/plans';
import { find } from '@/queries/tasks';
import { calculateValueOfDeferComponent, type DeferOption, getDeferDateEpoch } from './dates';
import { doDefer } from './defer';
import { doDeferMultiSelect } from './deferSelection';

const settings = { startDayOfWeek: 'MON', timezone: 'America/New_York' };

beforeEach(() => {
  setStartOfTheWeek(settings);
  vi.useFakeTimers({ now: getEpochOfDate('2025-03-05T15:00:00') });
});
afterEach(() => void vi.useRealTimers());

const taskWith = (id: string, fields: Partial<Task> = {}): Task => ({
  id,
  name: id,
  ancestors: [],
  ...fields,
});
const taskWithPlan = (fields: Partial<Plan> = {}, ofTask: Partial<Task> = {}) => ({
  tasks: [taskWith('t', { zentConfig: { plans: ['p'] }, ...ofTask })],
  plans: [{ id: 'p', taskId: 't', type: 'DYNAMIC', ...fields } satisfies Plan],
});

const block = (id: string, fields: Partial<CalendarEvent>): CalendarEvent => ({
  id,
  type: 'DYNAMIC',
  taskId: 't',
  start: '2025-03-06T09:00:00',
  end: '2025-03-06T10:00:00',
  ...fields,
});

const idsOf = (changes: ChangeSet) => Object.keys(changes.events ?? {}).sort();
const planAfter = (state: RootState, changes: ChangeSet, id = 'p') => {
  const { start, end } = findPlan(id, withChanges(state, changes)) ?? {};
  return { start, end };
};

describe('the new date', () => {
  const cases: readonly { from: string; option: DeferOption; to: string | null; first?: string }[] = [
    { from: '2025-03-05T23:30:00', option: 'ONE_DAY', to: '2025-03-06' },
    { from: '2024-02-28', option: 'ONE_DAY', to: '2024-02-29' },
    { from: '2025-02-28', option: 'ONE_DAY', to: '2025-03-01' },
    { from: '2025-12-31', option: 'TWO_DAYS', to: '2026-01-02' },
    { from: '2025-04-28', option: 'THREE_DAYS', to: '2025-05-01' },
    // The clocks go forward on 9 March and back on 2 November.
    { from: '2025-03-08T02:30:00', option: 'ONE_DAY', to: '2025-03-09' },
    { from: '2025-03-08T23:30:00', option: 'TWO_DAYS', to: '2025-03-10' },
    { from: '2025-11-01T23:30:00', option: 'ONE_DAY', to: '2025-11-02' },
    { from: '2025-11-02', option: 'ONE_DAY', to: '2025-11-03' },
    // A week is seven days, wherever the user's week begins.
    { from: '2025-03-05', option: 'ONE_WEEK', to: '2025-03-12' },
    { from: '2025-03-05', option: 'ONE_WEEK', to: '2025-03-12', first: 'SUN' },
    { from: '2025-03-05', option: 'FLEXIBLE', to: null },
  ];
  test.each(cases)('$from put off by $option is $to', ({ from, option, to, first }) => {
    if (first) setStartOfTheWeek({ ...settings, startDayOfWeek: first });
    expect(calculateValueOfDeferComponent(getEpochOfDate(from), option)).toBe(to);
  });

  test('a chosen date counts whatever the item had', () => {
    expect(calculateValueOfDeferComponent(0, 'CUSTOM_DATE', '2025-03-07T08:00:00')).toBe('2025-03-07');
    expect(calculateValueOfDeferComponent(0, 'CUSTOM_DATE')).toBeNull();
  });
});

describe('a plan', () => {
  const cases: readonly {
    plan: Partial<Plan>;
    option: DeferOption;
    customDate?: string;
    start: string | null;
    end?: string | null;
  }[] = [
    { plan: { start: '2025-03-15' }, option: 'ONE_DAY', start: '2025-03-16' },
    { plan: { start: '2025-03-04' }, option: 'ONE_DAY', start: '2025-03-06' },
    { plan: {}, option: 'ONE_DAY', start: '2025-03-06' },
    { plan: { start: '2025-03-05T09:00:00' }, option: 'ONE_DAY', start: '2025-03-06' },
    {
      plan: { start: '2025-05-01', end: '2025-05-03' },
      option: 'CUSTOM_DATE',
      customDate: '2025-05-05',
      start: '2025-05-05',
      end: '2025-05-05',
    },
    {
      plan: { start: '2025-05-01', end: '2025-05-10' },
      option: 'CUSTOM_DATE',
      customDate: '2025-05-05',
      start: '2025-05-05',
      end: '2025-05-10',
    },
    // Until midnight, which leaves no time on the day that begins then.
    {
      plan: { start: '2025-05-01', end: '2025-05-02T00:00:00' },
      option: 'ONE_DAY',
      start: '2025-05-02',
      end: '2025-05-02',
    },
    { plan: { start: '2025-05-01', end: '2025-05-10' }, option: 'FLEXIBLE', start: null, end: null },
  ];
  test.each(cases)('$plan by $option starts $start', ({ plan, option, customDate, start, end }) => {
    const state = stateWith(taskWithPlan(plan));
    const result = doDefer(
      state,
      createTestDocuments(),
      { taskId: 't', sessionId: {} },
      { option, customDate },
    );
    expect(result.error).toBeUndefined();
    expect(planAfter(state, result)).toEqual({ start, end });
  });

  test('settles its suggestion and loses its events, but not the record of work done', () => {
    const schedulingOutcome = { hot: true, suggestedDate: '2025-03-09' };
    const done = { completed: true, start: '2025-03-04T09:00:00', end: '2025-03-04T10:00:00' };
    const state = stateWith({
      ...taskWithPlan({ start: '2025-03-05', schedulingOutcome }),
      events: [
        block('open', { planId: 'p' }),
        block('done', { planId: 'p', ...done }),
        block('other', { taskId: 'other', planId: 'q' }),
      ],
    });
    const item = { taskId: 't', planId: 'p' };
    const result = doDefer(state, createTestDocuments(), item, { option: 'ONE_DAY' });
    expect(result.plans?.p?.changes).toEqual({
      start: '2025-03-06',
      schedulingOutcome: { hot: true, suggestedDate: null },
    });
    expect(idsOf(result)).toEqual(['open']);
  });
});

describe('a session', () => {
  const recurringTask = {
    ...taskWithPlan({ recurrencePattern: { rule: 'FREQ=WEEKLY', sessionWindow: 3 } }),
    events: [
      block('its', { sessionId: { start: '2025-03-05' } }),
      block('next', { sessionId: { start: '2025-03-12' } }),
    ],
  };
  const sessionId = { start: '2025-03-05' };
  test.each<{ option: DeferOption; stored?: SessionException; deferredDate: string; end: string }>([
    { option: 'ONE_DAY', deferredDate: '2025-03-06', end: '2025-03-07' },
    { option: 'ONE_WEEK', deferredDate: '2025-03-12', end: '2025-03-12' },
    {
      option: 'ONE_DAY',
      stored: { deferredDate: '2025-03-12', end: '2025-03-12' },
      deferredDate: '2025-03-13',
      end: '2025-03-13',
    },
    { option: 'ONE_DAY', stored: { status: 'SKIPPED' }, deferredDate: '2025-03-06', end: '2025-03-07' },
  ])('of three days, with $stored, by $option can be done until $end', ({ option, stored, ...days }) => {
    const exceptions = stored ? [{ sessionId, ...stored }] : [];
    const tasks = recurringTask.tasks.map((task) => ({ ...task, recurrenceInfo: { exceptions } }));
    const state = stateWith({ ...recurringTask, tasks });
    const result = doDefer(state, createTestDocuments(), { taskId: 't', sessionId }, { option });
    const isOpened = stored?.status && { status: null, statusChangedAt: Date.now() };
    expect(result.tasks?.t?.changes).toEqual({
      recurrenceInfo: {
        exceptions: [{ sessionId, ...days, ...isOpened, schedulingOutcome: { invalid: true } }],
      },
    });
    expect(idsOf(result)).toEqual(['its']);
  });

  test('cannot be without a date', () => {
    const item = { taskId: 't', sessionId: { start: '2025-03-05' } };
    expect(doDefer(stateWith(recurringTask), createTestDocuments(), item, { option: 'FLEXIBLE' })).toEqual({
      error: "'Flexible' plan is not applicable to recurring sessions.",
    });
  });
});

describe('a bundle', () => {
  const bundle = block('bundle', { type: 'BUNDLE', taskId: undefined, bundleId: 'b' });
  const member = (id: string, fields: Partial<CalendarEvent>) => block(id, { bundleId: 'b', ...fields });
  const planOf = (taskId: string, fields: Partial<Plan> = {}): Plan => ({
    id: `p-${taskId}`,
    taskId,
    type: 'DYNAMIC',
    start: '2025-06-01',
    ...fields,
  });
  const planned = (id: string) => taskWith(id, { zentConfig: { plans: [`p-${id}`] } });

  test('moves all its open members from the latest of their dates', () => {
    const weekly = { rule: 'FREQ=WEEKLY' };
    const state = stateWith({
      tasks: [
        planned('a'),
        planned('b'),
        taskWith('new', { inheritedConfigs: { plans: ['p-parent'] } }),
        taskWith('done', { zentConfig: { completed: true } }),
      ],
      plans: [
        planOf('a'),
        planOf('b', { recurrencePattern: weekly }),
        planOf('parent', { end: '2025-06-30' }),
      ],
      events: [
        bundle,
        member('a1', { taskId: 'a', planId: 'p-a', start: '2025-06-02T09:00:00' }),
        member('b1', { taskId: 'b', sessionId: { start: '2025-06-01' }, start: '2025-06-04T09:00:00' }),
        member('b2', { taskId: 'b', sessionId: { start: '2025-06-02' }, start: '2025-06-04T09:30:00' }),
        member('new1', { taskId: 'new', start: '2025-06-03T09:00:00' }),
        member('new2', { taskId: 'new', start: '2025-06-03T10:00:00' }),
        member('done1', { taskId: 'done', start: '2025-06-20T09:00:00' }),
      ],
    });
    const result = doDefer(state, createTestDocuments(), { event: bundle }, { option: 'ONE_DAY' });
    expect(result.error).toBeUndefined();
    expect(planAfter(state, result, 'p-a').start).toBe('2025-06-05');
    const after = withChanges(state, result);
    expect(find('b', after)?.recurrenceInfo?.exceptions?.map(({ deferredDate }) => deferredDate)).toEqual([
      '2025-06-05',
      '2025-06-05',
    ]);
    const newIds = find('new', after)?.zentConfig?.plans ?? [];
    expect(newIds).toHaveLength(1);
    expect(findPlan(newIds[0], after)).toMatchObject({
      taskId: 'new',
      start: '2025-06-05',
      end: '2025-06-30',
    });
    expect(Object.keys(result.plans ?? {}).sort()).toEqual([...newIds, 'p-a'].sort());
    expect(idsOf(result)).toEqual(['a1', 'b1', 'b2', 'bundle', 'new1', 'new2']);
  });

  test.each([
    {
      reason: 'a fixed plan',
      member: { taskId: 'a', planId: 'p-a' },
      plans: [planOf('a', { type: 'FIXED' })],
      error: /fixed plan and cannot be deferred/,
    },
    {
      reason: 'a refused new plan',
      member: { taskId: 'a' },
      plans: [planOf('a', { recurrencePattern: { rule: 'FREQ=DAILY' } })],
      error: /recurring plan can only be set when there is no other plan/,
    },
  ])('is left alone for $reason of one member', ({ member: fields, plans, error }) => {
    const state = stateWith({
      tasks: [planned('a'), planned('b')],
      plans: [...plans, planOf('b')],
      events: [bundle, member('b1', { taskId: 'b', planId: 'p-b' }), member('a1', fields)],
    });
    const result = doDefer(state, createTestDocuments(), { event: bundle }, { option: 'ONE_DAY' });
    expect(result).toEqual({ error: expect.stringMatching(error) });
  });

  test('with nothing open says why it stays', () => {
    const state = stateWith({
      tasks: [taskWith('done', { zentConfig: { completed: true } })],
      events: [bundle, member('done1', { taskId: 'done' })],
    });
    const completed = 'A completed task cannot be deferred.';
    expect(getDeferDateEpoch(state, { event: bundle })).toEqual({ message: completed });
    expect(doDefer(state, createTestDocuments(), { event: bundle }, { option: 'ONE_DAY' })).toEqual({
      error: completed,
    });
  });
});

test('a completed session is refused, as a completed task is', () => {
  const sessionId = { start: '2025-03-07' };
  const recurrenceInfo = { exceptions: [{ sessionId, status: 'COMPLETED' }] };
  const state = stateWith(taskWithPlan({ recurrencePattern: { rule: 'FREQ=DAILY' } }, { recurrenceInfo }));
  const result = doDefer(state, createTestDocuments(), { taskId: 't', sessionId }, { option: 'ONE_DAY' });
  expect(result).toEqual({ error: 'A completed task cannot be deferred.' });
});

test('a completed event without a plan has nothing to put off', () => {
  const event = block('e', { completed: true });
  const state = stateWith({ ...taskWithPlan(), events: [event] });
  const result = doDefer(state, createTestDocuments(), { taskId: 't', event }, { option: 'ONE_DAY' });
  expect(result).toEqual({ error: expect.stringContaining('not linked to any plan') });
});

test('selected sessions of one task are all put off, and a refused plan stops none of them', () => {
  const recurring = taskWithPlan({ recurrencePattern: { rule: 'FREQ=DAILY' } });
  const fixed: Plan = { id: 'f', taskId: 'fixed', type: 'FIXED', start: '2025-03-07T09:00:00' };
  const state = stateWith({
    tasks: [...recurring.tasks, taskWith('fixed', { zentConfig: { plans: ['f'] } })],
    plans: [...recurring.plans, fixed],
  });
  const rowOf = (id: string, event: Partial<CalendarEvent>) => ({
    task: find(id, state),
    event: block(id, event),
  });
  const rows = [
    rowOf('t', { sessionId: { start: '2025-03-07' } }),
    rowOf('fixed', { planId: 'f' }),
    rowOf('t', { sessionId: { start: '2025-03-06' } }),
  ];
  const deferral = { option: 'TWO_DAYS' } as const;
  const result = doDeferMultiSelect(state, createTestDocuments(), rows, 'TODAY', deferral);
  expect(result.error).toBeUndefined();
  expect(result.plans).toBeUndefined();
  expect(result.tasks?.t?.changes.recurrenceInfo?.exceptions).toMatchObject([
    { sessionId: { start: '2025-03-07' }, deferredDate: '2025-03-09' },
    { sessionId: { start: '2025-03-06' }, deferredDate: '2025-03-08' },
  ]);
  expect(
    doDeferMultiSelect(state, createTestDocuments(), rows.slice(1, 2), 'TODAY', deferral).error,
  ).toContain('fixed plan');
});
