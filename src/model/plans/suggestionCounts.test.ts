import { stateWith } from '@tests/support/state';
import { expect, test } from 'vitest';
import type { Plan, SessionException, Task, User } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import { createUpdateObject } from '@/model/changes/changes';
import {
  countResolvedSuggestions,
  getReducedSuggestionCountInRemovePlan,
  getSuggestionCountChanges,
} from './suggestionCounts';

const schedulingOutcome = { hot: true };
const session = (start: string, status?: string): SessionException => ({
  sessionId: { start },
  schedulingOutcome,
  ...(status && { status }),
});
const open = session('2025-03-03');
const skipped = session('2025-03-04', 'SKIPPED');
const later = session('2025-03-05');

const tasks: readonly Task[] = [
  { id: 'weekly', recurrenceInfo: { exceptions: [open, skipped, later] } },
  { id: 't' },
];
const plans: readonly Plan[] = [
  { id: 'series', taskId: 'weekly', schedulingOutcome, recurrencePattern: { rule: 'FREQ=WEEKLY' } },
  { id: 'p', taskId: 't', schedulingOutcome },
  { id: 'q', taskId: 't', schedulingOutcome, recurrencePattern: {} },
  { id: 'dismissed', taskId: 't', schedulingOutcome: { hot: true, dismiss: true } },
];
const state = stateWith({ tasks, plans });

test.each([
  { plan: 'series', count: 2 },
  { plan: 'p', count: 1 },
  { plan: 'q', count: 1 },
  { plan: 'dismissed', count: 0 },
  { plan: 'missing', count: 0 },
])('removing the plan "$plan" settles $count suggestions', ({ plan, count }) => {
  expect(getReducedSuggestionCountInRemovePlan(state, plan)).toBe(count);
});

const exceptionsBecome = (id: string, ...exceptions: SessionException[]) => {
  const task = tasks.find((each) => each.id === id) ?? { id };
  return { [id]: createUpdateObject<Task>(task, { recurrenceInfo: { exceptions } }, 'UPDATE') };
};

test.each([
  {
    what: 'a completed session',
    changes: exceptionsBecome('weekly', skipped, later, { ...open, status: 'COMPLETED' }),
    count: 1,
  },
  {
    what: 'a status that changes again',
    changes: exceptionsBecome('weekly', open, later, { ...skipped, status: 'COMPLETED' }),
    count: 0,
  },
  {
    what: 'a status taken back',
    changes: exceptionsBecome('weekly', open, later, { ...skipped, status: null }),
    count: 0,
  },
  {
    what: 'the first sessions of a task',
    changes: exceptionsBecome('t', { ...open, status: 'COMPLETED' }),
    count: 0,
  },
  {
    what: 'a task with two suggested plans',
    changes: { t: createUpdateObject<Task>({ id: 't' }, { zentConfig: { completed: true } }, 'UPDATE') },
    count: 2,
  },
])('$what settles $count suggestions', ({ changes, count }) => {
  expect(countResolvedSuggestions(state, changes)).toBe(count);
});

const stateWithCount = (suggestionCount: number | null, user: Omit<User, 'id'>): RootState => ({
  ...state,
  filterReducer: { ...state.filterReducer, suggestionCount },
  authReducer: { ...state.authReducer, user: { id: 'u', ...user } },
});

test('the store and the user document get the same count, except while the scheduler runs', () => {
  const schedulingInfo = { suggestionCount: 3, lastScheduleTime: 7 };
  const counted = stateWithCount(3, { schedulingInfo });
  expect(getSuggestionCountChanges(counted, null, 5)).toEqual({
    suggestionCount: 0,
    userChanges: { schedulingInfo: { suggestionCount: 0, lastScheduleTime: 7 } },
  });
  expect(getSuggestionCountChanges(counted, 3)).toEqual({ suggestionCount: 3, userChanges: {} });
  expect(getSuggestionCountChanges(counted, 0, null, false)).toEqual({
    suggestionCount: 0,
    userChanges: {
      schedulingInfo: { suggestionCount: 0, lastScheduleTime: 7 },
      suggestionPrefs: { recurringLinearList: false },
    },
  });
  const running = stateWithCount(null, { schedulingInfo: { ...schedulingInfo, inProgress: true } });
  expect(getSuggestionCountChanges(running, null, 2)).toEqual({ suggestionCount: 0, userChanges: {} });
});
