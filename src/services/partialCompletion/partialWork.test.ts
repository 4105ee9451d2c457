/*
 * Checks what work done, or taken back, does to the minutes of a task, its plans and its sessions.
 * partialComplete is given minutes and a direction, while updateCompletedAndRemaining is told what
 * is left and what was done today, and completes the work when nothing is left. The changes are
 * mostly compared in the short form of describeResult, and sometimes applied to the state so that
 * a later step can build on them. The clock is fixed, since completing a session records the time.
 */
import { createTestDocuments } from '@tests/support/documents';
import { dated, describeResult, fixed, recurring, type Stored, stateOf } from '@tests/support/plans';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Task } from '@/core/documents';
import type { ChangeSet } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { getDuration, updateRemainingTime } from '@/model/plans/durations';
import { withChanges } from '@/queries/index/workingState';
import { find } from '@/queries/tasks';
import {
  applyCompletionTimeOnDuration,
  partialComplete,
  type ReportedWork,
  updateCompletedAndRemaining,
  type WorkDone,
} from './partialWork';

const now = new Date('2026-06-15T10:00').valueOf();
beforeEach(() => void vi.useFakeTimers({ now }));

const sessionId = { start: '2026-06-15' };

// Neither number falls below zero. Completing 45 with 30 left gives 0, while all 45 are added to
// the 10 done. Taking 45 back gives 30 + 45 = 75 left and stops the 10 done at 0.
test.each([
  { isCompleting: true, left: { remainingTime: 0, completedTime: 55 } },
  { isCompleting: false, left: { remainingTime: 75, completedTime: 0 } },
])('45 minutes done: $isCompleting', ({ isCompleting, left }) => {
  expect(applyCompletionTimeOnDuration({ remainingTime: 30, completedTime: 10 }, 45, isCompleting)).toEqual(
    left,
  );
});

const other = { ...dated, id: 'q', duration: { remainingTime: 0, completedTime: 20 } };
/**
 * Half an hour done out of the default of 60 minutes.
 */
const half = { remainingTime: 30, completedTime: 30 };

// An inherited plan stays untouched and the task bears the work: 45 - 30 = 15. With two plans the
// task gets their sums, 30 + 0 left and 30 + 20 done. A session without its own time starts from
// the task's 40 minutes and writes to its exception alone. A parent gets no changes.
test.each<{ name: string; stored: Stored; work?: Partial<WorkDone>; tasks: object; plans?: object }>([
  { name: 'a task without a time of its own', stored: {}, tasks: { a: { duration: half } } },
  {
    name: 'an inherited plan',
    stored: { task: { duration: { remainingTime: 45 } }, plans: [{ ...dated, taskId: 'above' }] },
    work: { planId: 'p' },
    tasks: { a: { duration: { remainingTime: 15, completedTime: 30 } } },
  },
  {
    name: 'one of two plans, the other one done',
    stored: { plans: [dated, other] },
    work: { planId: 'p' },
    tasks: { a: { duration: { remainingTime: 30, completedTime: 50 } } },
    plans: { p: { duration: half } },
  },
  {
    name: 'a session',
    stored: {
      task: { duration: { remainingTime: 40 }, recurrenceInfo: { exceptions: [{ sessionId, priority: 3 }] } },
      plans: [recurring],
    },
    work: { planId: 'p', sessionId },
    tasks: {
      a: {
        recurrenceInfo: {
          exceptions: [
            { sessionId, priority: 3, duration: { remainingTime: 10, completedTime: 30, isOfTask: true } },
          ],
        },
      },
    },
  },
  { name: 'a parent', stored: { others: [{ id: 'b', parent: 'a', ancestors: ['a'] }] }, tasks: {} },
])('half an hour of $name', ({ stored, work, tasks, plans = {} }) => {
  const state = stateOf(stored);
  const task = find('a', state) ?? { id: 'a' };
  const changes = partialComplete(state, task, { minutes: 30, isCompleting: true, ...work });
  expect(describeResult(changes)).toEqual({ tasks, plans, events: {} });
});

// A session without its own minutes borrows the task's 40, so after the task is set to 90, taking
// the work back leaves it those 90. A session that was given 40 goes to 10 and back to 40,
// whatever happens to the task.
test.each([
  { given: undefined, left: 90 },
  { given: 40, left: 40 },
])('work taken back leaves a session the minutes that it was given: $given', ({ given, left }) => {
  const duration = given && { duration: { remainingTime: given } };
  const exceptions = [{ sessionId, priority: 3, ...duration }];
  let state = stateOf({
    task: { duration: { remainingTime: 40 }, recurrenceInfo: { exceptions } },
    plans: [recurring],
  });
  // Each rule has to see the changes of the one before, so the state is replaced and the task
  // looked up again every time.
  const change = (rule: (task: Task) => ChangeSet) => {
    state = withChanges(state, rule(find('a', state) ?? { id: 'a' }));
  };
  const work = { planId: 'p', sessionId, minutes: 30 };
  change((task) => partialComplete(state, task, { ...work, isCompleting: true }));
  change((task) => updateRemainingTime(state, task, { minutes: 90 }));
  change((task) => partialComplete(state, task, { ...work, isCompleting: false }));
  expect(getDuration(state, 'a', 'p', sessionId).remainingTime).toBe(left);
});

const report = (stored: Stored, work: ReportedWork) =>
  describeResult(updateCompletedAndRemaining(stateOf(stored), createTestDocuments(), 'a', work));

test('what is still to do moves the end of a fixed plan, and adds up for the task', () => {
  const work = { planId: 'p', remaining: 30, completedToday: 20 };
  const duration = { remainingTime: 30, completedTime: 20 };
  // The task adds the default 60 minutes of plan q to the 30 reported for p, which gives 90.
  expect(report({ plans: [fixed, { ...dated, id: 'q' }] }, work)).toMatchObject({
    tasks: { a: { duration: { remainingTime: 90, completedTime: 20 } } },
    plans: { p: { duration, end: '2026-06-16T09:30:00' } },
  });
  // Without any plan the named id doesn't matter, and the report goes to the task itself.
  expect(report({}, work).tasks).toEqual({ a: { duration } });
  const completed = { completedTime: 5 };
  const task = { recurrenceInfo: { exceptions: [{ sessionId, duration: completed }, { sessionId: {} }] } };
  // A negative number for today doesn't reduce the 5 minutes already done. The exception with an
  // empty session is kept, and the changed one goes to the end.
  expect(report({ task, plans: [recurring] }, { ...work, sessionId, completedToday: -1 }).tasks).toEqual({
    a: {
      recurrenceInfo: {
        exceptions: [{ sessionId: {} }, { sessionId, duration: { remainingTime: 30, completedTime: 5 } }],
      },
    },
  });
});

test('with nothing left to do a task or a session is completed, and a fixed plan is over', () => {
  const work = { remaining: 0, completedToday: 20 };
  // A plan shown as null has been removed. The task loses its reference to it at the same time, so
  // no dangling id remains.
  expect(report({ plans: [dated] }, work)).toMatchObject({
    tasks: { a: { zentConfig: { completed: true, plans: [] } } },
    plans: { p: null },
  });
  expect(report({ plans: [fixed] }, work)).toMatchObject({
    tasks: { a: { zentConfig: { plans: [], hasFixedPlan: false } } },
    plans: { p: null },
  });
  // The series goes on: the session gets a completed exception, and the expected changes touch
  // nothing else of the task.
  expect(report({ plans: [recurring] }, { ...work, planId: 'p', sessionId }).tasks).toEqual({
    a: { recurrenceInfo: { exceptions: [{ sessionId, status: 'COMPLETED', statusChangedAt: now }] } },
  });
});

// A parent and a series without a session can't take a report, nor can an unknown plan among
// several. A remaining time that isn't a number is turned down without a message.
test.each<{ stored: Stored; work?: Partial<ReportedWork>; error?: keyof typeof ServiceMessages }>([
  { stored: { others: [{ id: 'b', parent: 'a', ancestors: ['a'] }] }, error: 'errorUpdateDurationForParent' },
  { stored: { plans: [recurring] }, error: 'errorUpdateDurationForRecurring' },
  { stored: { plans: [dated, other] }, work: { planId: 'gone' }, error: 'errorDataIntegrity' },
  // The refusal of the plan's removal.
  {
    stored: { task: { fixedEventId: 'e' }, plans: [fixed] },
    work: { remaining: 0 },
    error: 'errorTaskLinkedWithFixedPlan',
  },
  { stored: {}, work: { remaining: Number.NaN } },
])('refused: $error', ({ stored, work, error }) => {
  // A refusal must carry no changes at all, so that nothing is half saved.
  const refusal = { tasks: {}, plans: {}, events: {}, ...(error && { error: ServiceMessages[error] }) };
  expect(report(stored, { remaining: 10, ...work })).toEqual(refusal);
});
