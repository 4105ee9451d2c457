import { describeResult, recurring, stateOf } from '@tests/support/plans';
import { beforeEach, expect, test, vi } from 'vitest';
import type { CalendarEvent, Task } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import type { SessionStatus } from '@/core/vocabulary';
import { getAllEvents } from '@/queries/events';
import { withChanges } from '@/queries/index/workingState';
import { find } from '@/queries/tasks';
import { applyActionOnSelectedSessions, type SessionChange } from './sessions';

const now = new Date('2026-06-15T10:00').valueOf();
beforeEach(() => void vi.useFakeTimers({ now }));

const sessionId = { start: '2026-06-15' };
const open = { ...sessionId, number: 2 };
const follower: Task = { id: 'b', ancestors: ['a'], inheritedConfigs: { plans: ['p'] } };
const event = (id: string, fields: Partial<CalendarEvent> = {}): CalendarEvent => ({
  id,
  taskId: id.slice(0, 1),
  planId: id.startsWith('a') ? 'p' : null,
  type: 'DYNAMIC',
  sessionId,
  ...fields,
});
const past = { completed: true, completedAt: 5, end: '2026-06-15T09:00:00' };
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
const trashed = { inTrash: true, dontShowOnCalendar: true };
const hidden = { temp: true, dontShowOnCalendar: true };

test.each<{ change: Pick<SessionChange, 'action' | 'status'>; events: object; status: SessionStatus }>([
  {
    change: { action: 'COMPLETE', status: 'COMPLETED' },
    status: 'COMPLETED',
    events: { a1: done, a2: { inTrash: true, trashedAt: now }, b1: done },
  },
  {
    change: { action: 'TRASH', status: 'DELETED' },
    status: 'DELETED',
    events: { a1: trashed, a2: trashed, b1: trashed },
  },
  {
    change: { action: 'SKIP', status: 'SKIPPED' },
    status: 'SKIPPED',
    events: { a1: hidden, a2: hidden, b1: hidden },
  },
])('$change.action', ({ change, status, events: changedEvents }) => {
  const changed = { sessionId, status, statusChangedAt: now };
  const exceptions = [{ sessionId: open }, { ...changed, priority: 3 }];
  expect(apply(change)).toEqual({
    tasks: {
      a: { recurrenceInfo: { exceptions } },
      b: { recurrenceInfo: { exceptions: [changed] } },
    },
    plans: {},
    events: changedEvents,
  });
});

test.each<[SessionChange['action'], SessionStatus, SessionChange['action']]>([
  ['COMPLETE', 'COMPLETED', 'UNDO_COMPLETE'],
  ['SKIP', 'SKIPPED', 'UNDO_SKIP'],
])('%s is taken back for the subtasks that took it over', (action, status, undo) => {
  const own = { recurrenceInfo: { exceptions: [{ sessionId, status: 'COMPLETED', statusChangedAt: 5 }] } };
  const others = [follower, { ...follower, id: 'c', ...own }];
  const before = stateOf({ others, plans: [recurring], events: [...events, event('c1', past)] });
  const change = (state: RootState, changes: Pick<SessionChange, 'action' | 'status'>) =>
    withChanges(
      state,
      applyActionOnSelectedSessions(state, 'a', { planId: 'p', sessionIds: [sessionId], ...changes }),
    );
  const after = change(change(before, { action, status }), { action: undo, status: 'REMOVE_FROM_EXCEPTION' });
  const getStatus = (id: string) => find(id, after)?.recurrenceInfo?.exceptions?.[0]?.status;
  expect(['a', 'b', 'c'].map(getStatus)).toEqual([null, null, 'COMPLETED']);
  const describe = (state: RootState) =>
    getAllEvents(state).map(({ id, completed = false, dontShowOnCalendar = false }) => [
      id,
      completed,
      dontShowOnCalendar,
    ]);
  expect(describe(after)).toEqual(describe(before));
});

test('an empty session is none, and not all of the task', () => {
  expect(apply({ action: 'COMPLETE', status: 'COMPLETED' }, [{ start: '' }])).toEqual({
    tasks: {},
    plans: {},
    events: {},
  });
});
