import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Plan, SessionException, Task, User } from '@/core/documents';
import { withChanges } from '@/queries/index/workingState';
import { find } from '@/queries/tasks';
import {
  type AppliedSuggestion,
  applySuggestion,
  changeSuggestedDateManually,
  dismissFromSuggestion,
} from './actions';

beforeEach(() => void vi.useFakeTimers({ now: 1_741_000_000_000 }));
afterEach(() => void vi.useRealTimers());

const hot = { hot: true, status: 'UNSCHEDULED' };
const planWith = (fields: Partial<Plan>): Plan => ({
  id: 'p',
  taskId: 't',
  type: 'DYNAMIC',
  schedulingOutcome: hot,
  ...fields,
});
const taskWith = (fields: Partial<Task> = {}): Task => ({ id: 't', zentConfig: { plans: ['p'] }, ...fields });
const planChange = (oldStart: string | null, oldEnd: string | null) => ({
  auto: false,
  action: 'Apply Suggestions',
  timestamp: Date.now(),
  oldStart,
  oldEnd,
});

test.each([
  {
    name: 'moves the end, and a later start with it',
    plan: { start: '2025-03-10', end: '2025-03-12' },
    suggestedDate: '2025-03-05',
    expected: { start: '2025-03-05', end: '2025-03-05' },
  },
  {
    name: 'leaves an earlier start',
    plan: { start: '2025-03-01', end: '2025-03-02' },
    suggestedDate: '2025-03-05',
    expected: { end: '2025-03-05' },
  },
  {
    name: 'without a date takes the end away',
    plan: { start: '2025-03-01', end: '2025-03-02' },
    expected: { end: null },
  },
])('applying $name', ({ plan: fields, suggestedDate, expected }) => {
  const schedulingOutcome = { ...hot, suggestedDate };
  const plan = planWith({ ...fields, schedulingOutcome });
  const state = stateWith({ tasks: [taskWith()], plans: [plan] });
  const result = applySuggestion(state, [{ task: taskWith(), plan, primaryAction: 'APPLY_SUGGESTION' }]);
  expect(result.tasks).toEqual({});
  expect(result.plans?.p?.changes).toEqual({
    ...expected,
    schedulingOutcome: { ...hot, suggestedDate: null },
    suggestionInfo: null,
    planChange: planChange(fields.start, fields.end),
  });
});

test('a fixed plan becomes flexible, and the task only keeps its flag for another fixed one', () => {
  const task = taskWith({ zentConfig: { plans: ['p', 'q'], hasFixedPlan: true } });
  const plan = planWith({ type: 'FIXED' });
  const apply = (other: Plan['type']) =>
    applySuggestion(stateWith({ tasks: [task], plans: [plan, planWith({ id: 'q', type: other })] }), [
      { task, plan, primaryAction: 'APPLY_SUGGESTION' },
    ]);
  expect(apply('DYNAMIC').plans?.p?.changes.type).toBe('DYNAMIC');
  expect(apply('DYNAMIC').tasks?.t?.changes).toEqual({ zentConfig: { hasFixedPlan: false } });
  expect(apply('FIXED').tasks).toEqual({});
});

const sessionWith = (start: string, fields: Partial<SessionException> = {}): SessionException => ({
  sessionId: { start },
  schedulingOutcome: { ...hot, suggestedDate: '2025-03-20' },
  ...fields,
});

test('sessions of one task add up, and a refused row says so beside their changes', () => {
  const exceptions = ['2025-03-03', '2025-03-10', '2025-03-17'].map((start) => sessionWith(start));
  const weekly = planWith({ recurrencePattern: { rule: 'FREQ=WEEKLY', sessionWindow: 7 } });
  const task = taskWith({ recurrenceInfo: { exceptions } });
  const linked = taskWith({ id: 'linked', fixedEventId: 'e', zentConfig: { plans: ['q'] } });
  const plan = planWith({ id: 'q', taskId: 'linked' });
  const state = stateWith({ tasks: [task, linked], plans: [weekly, plan] });
  const rows: AppliedSuggestion[] = [
    { task, sessionProps: exceptions[0], primaryAction: 'APPLY_SUGGESTION' },
    { task: linked, plan, primaryAction: 'DE_SCHEDULE' },
    { task, sessionProps: exceptions[1], primaryAction: 'SKIP' },
  ];
  const result = applySuggestion(state, rows);
  expect(result.error).toBe('This task is linked to a fixed event.');
  expect(Object.keys(result.tasks ?? {})).toEqual(['t']);
  const settled = { suggestionInfo: null, schedulingOutcome: null };
  expect(find('t', withChanges(state, result))?.recurrenceInfo?.exceptions).toEqual([
    exceptions[2],
    {
      sessionId: { start: '2025-03-03' },
      ...settled,
      end: '2025-03-20',
      planChange: planChange('2025-03-03', '2025-03-09'),
    },
    {
      sessionId: { start: '2025-03-10' },
      ...settled,
      status: 'SKIPPED',
      statusChangedAt: Date.now(),
      planChange: null,
    },
  ]);
});

test('removing a plan takes its events along', () => {
  const event = {
    id: 'e',
    taskId: 't',
    planId: 'p',
    type: 'DYNAMIC',
    start: '2030-01-01',
    end: '2030-01-01',
  };
  const plan = planWith({});
  const state = stateWith({ tasks: [taskWith()], plans: [plan], events: [event] });
  const result = applySuggestion(state, [{ task: taskWith(), plan, primaryAction: 'DE_SCHEDULE' }]);
  expect(result.plans?.p?.method).toBe('DELETE');
  expect(result.tasks?.t?.changes.zentConfig?.plans).toEqual([]);
  expect(result.events?.e?.changes.inTrash).toBe(true);
});

test('a dismissed suggestion lowers the count by what it settles', () => {
  const user: User = { id: 'u', schedulingInfo: { suggestionCount: 2, lastScheduleTime: 7 } };
  const session = sessionWith('2025-03-03');
  const task = taskWith({
    schedulingOutcome: hot,
    recurrenceInfo: { exceptions: [session, sessionWith('2025-03-10', { status: 'SKIPPED' })] },
  });
  const plans = ['p', 'q', 'r'].map((id) => planWith({ id }));
  const loaded = stateWith({
    tasks: [task],
    plans: [...plans, planWith({ id: 'cold', schedulingOutcome: {} })],
  });
  const state = { ...loaded, authReducer: { ...loaded.authReducer, user } };
  const countOf = ({ users }: ReturnType<typeof dismissFromSuggestion>) => users?.u?.changes.schedulingInfo;

  const ofPlan = dismissFromSuggestion(state, task, plans[0]);
  expect(ofPlan.plans?.p?.changes).toEqual({ schedulingOutcome: { ...hot, dismiss: true } });
  expect(countOf(ofPlan)).toEqual({ suggestionCount: 1, lastScheduleTime: 7 });

  const ofSession = dismissFromSuggestion(state, task, null, session.sessionId);
  expect(ofSession.tasks?.t?.changes.recurrenceInfo?.exceptions?.at(-1)).toEqual({
    ...session,
    schedulingOutcome: { ...session.schedulingOutcome, dismiss: true },
  });
  expect(countOf(ofSession)?.suggestionCount).toBe(1);

  const ofTask = dismissFromSuggestion(state, task);
  expect(ofTask.tasks?.t?.changes).toEqual({ schedulingOutcome: { ...hot, dismiss: true } });
  expect(countOf(ofTask)?.suggestionCount).toBe(0);

  expect(dismissFromSuggestion(state, task, null, { start: '2025-03-10' })).toEqual({ tasks: {}, plans: {} });
});

test('the user can choose another date than the suggested one', () => {
  const session = sessionWith('2025-03-03');
  const task = taskWith({ recurrenceInfo: { exceptions: [session, sessionWith('2025-03-10')] } });
  const plan = planWith({});
  const state = stateWith({ tasks: [task], plans: [plan] });
  const edited = { suggestedDate: '2025-04-01', suggestionEdited: true };
  const ofSession = changeSuggestedDateManually(state, { task, sessionProps: session }, 't', '2025-04-01');
  expect(ofSession.tasks?.t?.changes.recurrenceInfo?.exceptions?.at(-1)).toEqual({
    ...session,
    schedulingOutcome: { ...hot, ...edited },
  });
  const ofPlan = changeSuggestedDateManually(state, { task, plan }, 't', '2025-04-01');
  expect(ofPlan.plans?.p?.changes).toEqual({ schedulingOutcome: { ...hot, ...edited } });
});
