import { describeResult, recurring, stateOf } from '@tests/support/plans';
import { beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import type { SessionStatus } from '@/core/vocabulary';
import { applyActionOnSelectedSessions, type SessionChange } from './sessions';

const now = new Date('2026-06-15T10:00').valueOf();
beforeEach(() => void vi.useFakeTimers({ now }));

const sessionId = { start: '2026-06-15' };
const open = { ...sessionId, number: 2 };
const follower: Task = { id: 'b', ancestors: ['a'], inheritedConfigs: { plans: ['p'] } };
const event = (id: string, fields: Partial<CalendarEvent> = {}): CalendarEvent => ({
  id,
  taskId: id.slice(0, 1),
  type: 'DYNAMIC',
  sessionId,
  ...fields,
});
const past = { completed: true, end: '2026-06-15T09:00:00' };
const events = [
  event('a1'),
  event('a2', { type: 'UNSCHEDULED' }),
  event('a3', past),
  event('a4', { sessionId: open }),
  event('a5', { sessionId: undefined }),
  event('b1'),
];

function apply(change: Omit<SessionChange, 'planId' | 'sessionIds'>, sessionIds = [sessionId]) {
  const recurrenceInfo = { exceptions: [{ sessionId, status: 'SKIPPED', priority: 3 }, { sessionId: open }] };
  const state = stateOf({ task: { recurrenceInfo }, others: [follower], plans: [recurring], events });
  return describeResult(applyActionOnSelectedSessions(state, 'a', { planId: 'p', sessionIds, ...change }));
}

const done = { completed: true, completedAt: now };
const reopened = { completed: false, completedAt: null };
const trashed = { inTrash: true, dontShowOnCalendar: true };

test.each<{ change: Pick<SessionChange, 'action' | 'status'>; events: object; status: SessionStatus | null }>(
  [
    {
      change: { action: 'COMPLETE', status: 'COMPLETED' },
      status: 'COMPLETED',
      events: { a1: done, a2: trashed, a3: done, b1: done },
    },
    {
      change: { action: 'TRASH', status: 'DELETED' },
      status: 'DELETED',
      events: { a1: trashed, a2: trashed, b1: trashed },
    },
    // What the subtasks took over stays with them.
    {
      change: { action: 'UNDO_COMPLETE', status: 'REMOVE_FROM_EXCEPTION' },
      status: null,
      events: { a1: reopened, a2: reopened, a3: reopened },
    },
    { change: { action: 'UNDO_SKIP', status: 'REMOVE_FROM_EXCEPTION' }, status: null, events: {} },
  ],
)('$change.action', ({ change, status, events: changedEvents }) => {
  const changed = { sessionId, status, statusChangedAt: now };
  const exceptions = [{ sessionId: open }, { ...changed, priority: 3 }];
  expect(apply(change)).toEqual({
    tasks: {
      a: { recurrenceInfo: { exceptions } },
      ...(status && { b: { recurrenceInfo: { exceptions: [changed] } } }),
    },
    plans: {},
    events: changedEvents,
  });
});

test('an empty session is none, and not all of the task', () => {
  expect(apply({ action: 'COMPLETE', status: 'COMPLETED' }, [{ start: '' }])).toEqual({
    tasks: {},
    plans: {},
    events: {},
  });
});
