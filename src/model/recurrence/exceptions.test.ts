import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RecurrenceInfo, SessionException } from '@/core/documents';
import type { SessionStatus } from '@/core/vocabulary';
import { applyActionOnSessionId, updateTimeFrameOfSession } from './exceptionChanges';

const now = new Date('2025-03-05T12:00:00').getTime();
beforeEach(() => void vi.useFakeTimers({ now }));
afterEach(() => void vi.useRealTimers());

const monday = { start: '2025-03-03' };
const firstOfMonday = { start: '2025-03-03', number: 1 };
const other: SessionException = { sessionId: firstOfMonday, status: 'SKIPPED' };

test.each<{
  readonly status?: SessionStatus;
  readonly stored: SessionException;
  readonly changed: SessionException;
}>([
  {
    status: 'COMPLETED',
    stored: { sessionId: monday, priority: 7 },
    changed: { sessionId: monday, priority: 7, status: 'COMPLETED', statusChangedAt: now },
  },
  {
    status: 'REMOVE_FROM_EXCEPTION',
    stored: { sessionId: monday, status: 'SKIPPED', statusChangedAt: 1 },
    changed: { sessionId: monday, status: null, statusChangedAt: now },
  },
  {
    stored: { sessionId: monday, status: 'SKIPPED', statusChangedAt: 1 },
    changed: { sessionId: monday, status: 'SKIPPED', statusChangedAt: 1 },
  },
])('$status is noted on the session and on no other', ({ status, stored, changed }) => {
  const info: RecurrenceInfo = { lastSession: monday, exceptions: [stored, other] };
  expect(applyActionOnSessionId(info, monday, status)).toEqual({
    lastSession: monday,
    exceptions: [other, changed],
  });
});

test('a session without anything stored gets a record, and no session at all gets none', () => {
  expect(applyActionOnSessionId(null, monday, 'SKIPPED')).toEqual({
    exceptions: [{ sessionId: monday, status: 'SKIPPED', statusChangedAt: now }],
  });
  expect(applyActionOnSessionId({ exceptions: [other] }, {}, 'SKIPPED')).toEqual({ exceptions: [other] });
});

const framed = { sessionId: monday, deferredDate: '2025-03-04', end: '2025-03-05' };

test.each<{
  readonly stored?: SessionException;
  readonly first: string | null;
  readonly last: string | null;
  readonly changed?: SessionException;
}>([
  { first: '2025-03-04', last: '2025-03-05', changed: framed },
  {
    stored: framed,
    first: '2025-03-06',
    last: '2025-03-06',
    changed: { ...framed, deferredDate: '2025-03-06', end: '2025-03-06' },
  },
  { stored: framed, first: '2025-03-07', last: '2025-03-06', changed: framed },
  { stored: framed, first: '2025-03-07', last: null, changed: framed },
  {
    stored: framed,
    first: null,
    last: null,
    changed: { sessionId: monday, schedulingOutcome: { invalid: true } },
  },
  {
    stored: { ...framed, priority: 7 },
    first: null,
    last: null,
    changed: { sessionId: monday, priority: 7, schedulingOutcome: { invalid: true } },
  },
  { first: null, last: '2025-03-05' },
])('a time frame from $first to $last', ({ stored, first, last, changed }) => {
  const task = {
    id: 'task',
    zentConfig: { plans: ['plan'] },
    recurrenceInfo: { exceptions: [...(stored ? [stored] : []), other] },
  };
  const state = stateWith({
    tasks: [task],
    plans: [{ id: 'plan', recurrencePattern: { rule: 'FREQ=DAILY' } }],
  });
  expect(updateTimeFrameOfSession(state, task, monday, first, last).tasks).toEqual({
    task: {
      original: task,
      method: 'UPDATE',
      oldId: null,
      changes: { recurrenceInfo: { exceptions: [other, ...(changed ? [changed] : [])] } },
    },
  });
  expect(updateTimeFrameOfSession(stateWith({ tasks: [task] }), task, monday, first, last).tasks).toEqual({});
});
