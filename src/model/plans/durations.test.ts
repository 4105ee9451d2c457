import { dated, describeResult, fixed, type Stored, stateOf } from '@tests/support/plans';
import { expect, test } from 'vitest';
import type { Plan, SessionException, Task } from '@/core/documents';
import { ServiceMessages } from '@/model/changes/messages';
import { find } from '@/queries/tasks';
import {
  type DurationChange,
  getDuration,
  getDurationFromInput,
  getRemainingTime,
  updateRemainingTime,
} from './durations';

const second: Plan = { ...dated, id: 'q' };
const sessionId = { start: '2026-06-16' };

function update(stored: Stored, change: DurationChange) {
  const state = stateOf(stored);
  return describeResult(updateRemainingTime(state, find('a', state), change));
}

const withExceptions = (exceptions: readonly SessionException[]): Stored => ({
  task: { recurrenceInfo: { exceptions } },
});
const other: SessionException = { sessionId: { start: '2026-06-17' }, status: 'SKIPPED' };

test.each<[string, Stored, DurationChange, Partial<Task>, Record<string, Partial<Plan>>]>([
  [
    'a task without plans',
    { task: { duration: { completedTime: 10 } } },
    { minutes: 0 },
    { duration: { remainingTime: 0, completedTime: 10 } },
    {},
  ],
  [
    'a task without plans, cleared',
    { task: { duration: { remainingTime: 5 } } },
    { minutes: null },
    { duration: null },
    {},
  ],
  [
    'one of two plans, with the default time for the other',
    { plans: [{ ...dated, duration: { completedTime: 15 } }, second] },
    { planId: 'p', minutes: 30 },
    { duration: { remainingTime: 90, completedTime: 15 } },
    { p: { duration: { remainingTime: 30, completedTime: 15 } } },
  ],
  [
    'the only plan, cleared',
    { task: { duration: { remainingTime: 30 } }, plans: [{ ...dated, duration: { remainingTime: 30 } }] },
    { minutes: null },
    { duration: null },
    { p: { duration: null } },
  ],
  [
    'a fixed plan',
    { plans: [fixed] },
    { minutes: 45 },
    { duration: { remainingTime: 45, completedTime: 0 } },
    { p: { duration: { remainingTime: 45 }, end: '2026-06-16T09:45:00' } },
  ],
  [
    'a session',
    withExceptions([{ sessionId, duration: { completedTime: 5 } }, other]),
    { sessionId, minutes: 20 },
    {
      recurrenceInfo: {
        exceptions: [other, { sessionId, duration: { completedTime: 5, remainingTime: 20 } }],
      },
    },
    {},
  ],
  [
    'a session, cleared but for the work that is done',
    withExceptions([{ sessionId, duration: { remainingTime: 20, completedTime: 5 } }, other]),
    { sessionId, minutes: null },
    { recurrenceInfo: { exceptions: [other, { sessionId, duration: { completedTime: 5 } }] } },
    {},
  ],
])('sets the time of %s', (_name, stored, change, task, plans) => {
  expect(update(stored, change)).toEqual({ tasks: { a: task }, plans, events: {} });
});

test.each<[string, Stored, DurationChange, string]>([
  [
    'a task with open subtasks',
    { others: [{ id: 'b', ancestors: ['a'] }] },
    { minutes: 5 },
    ServiceMessages.errorUpdateDurationForParent,
  ],
  [
    'a task of a fixed event',
    { task: { fixedEventId: 'event' } },
    { minutes: 5 },
    ServiceMessages.errorTaskLinkedWithFixedPlan,
  ],
  [
    'several plans at once',
    { plans: [dated, second] },
    { minutes: 5 },
    ServiceMessages.errorUpdateDurationForMultiPlans,
  ],
  [
    'nothing for a fixed plan',
    { plans: [fixed] },
    { minutes: 0 },
    ServiceMessages.errorRemoveDurationForFixPlan,
  ],
])('refuses a time for %s', (_name, stored, change, error) => {
  expect(update(stored, change)).toEqual({ tasks: {}, plans: {}, events: {}, error });
});

test('the work of a parent is that of the open tasks below it that follow its plan', () => {
  const leaf = (id: string, fields: Omit<Task, 'id'>): Task => ({
    id,
    ancestors: ['a'],
    inheritedConfigs: { plans: ['p'] },
    ...fields,
  });
  const leaves = [
    leaf('b', { duration: { remainingTime: 30 } }),
    leaf('c', {}),
    leaf('d', { duration: { remainingTime: 45 } }),
    leaf('held', { zentConfig: { onHold: true } }),
  ];
  const planned = [leaf('b', { zentConfig: { plans: ['own'] } })];
  const read = (stored: Stored) => getRemainingTime('a', 'p', stateOf({ plans: [dated], ...stored }));
  expect(read({ others: leaves })).toEqual({ remainingTime: 135, inherited: true });
  expect(read({ others: planned })).toEqual({ remainingTime: 60, inherited: true });
  const task = { duration: { remainingTime: 20 } };
  expect(read({ others: planned, task })).toEqual({ remainingTime: 60, inherited: false });
});

test('an editor reads the time of the session or the plan before that of the task', () => {
  const exceptions = [{ sessionId, duration: { remainingTime: 20 } }];
  const state = stateOf({
    task: { duration: {}, recurrenceInfo: { exceptions } },
    plans: [
      { ...dated, duration: { remainingTime: 30 } },
      { ...second, duration: null },
    ],
  });
  const otherId = { start: '2026-06-18' };
  expect(getDuration(state, 'a')).toEqual({ remainingTime: 60 });
  expect(getDuration(state, 'a', 'p')).toEqual({ remainingTime: 30 });
  expect(getDuration(state, 'a', null, sessionId)).toEqual({ remainingTime: 20 });
  expect(getDuration(state, 'a', null, otherId)).toEqual({ remainingTime: 60 });

  const edit = (...of: [planId?: string | null, session?: typeof sessionId]) =>
    getDurationFromInput(state, find('a', state), ...of);
  expect(edit('p')).toEqual({ defaultDuration: 60, duration: { remainingTime: 30 } });
  expect(edit('q')).toEqual({ defaultDuration: 60 });
  expect(edit(null, sessionId)).toEqual({ defaultDuration: 60, duration: { remainingTime: 20 } });
  expect(edit(null, otherId)).toEqual({ defaultDuration: 60 });
  expect(edit()).toEqual({ defaultDuration: 60, duration: {} });
});
