/*
 * Checks the whole way from stored tasks and plans to the sections of the suggestions screen.
 * Small builders make tasks, plans and sessions whose ids fit together, and a state whose filtered
 * lists hold them. Most expectations reduce the rows to task ids, with the session's start where
 * there is one, so they show section and order at once. The clock stands still, which lets the age
 * of the suggestions be tested to the millisecond.
 */
import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Plan, SchedulingOutcome, SessionException, Task, User } from '@/core/documents';
import type { RootState } from '@/core/store/state';
import type { SuggestionRow } from './rows';
import {
  checkSuggestionLifeTimeValidity,
  prepareSuggestionData,
  type SuggestionSections,
} from './suggestionData';

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-05T12:00:00') }));
afterEach(() => void vi.useRealTimers());

/** The store while the suggestions view is shown. */
function suggestionsOf(tasks: readonly Task[], plans: readonly Plan[], user: User = { id: 'u' }): RootState {
  // The filtered lists are filled by hand, since the rows are made from these. Plans with a
  // recurrence pattern stay out of them, so a recurring task can appear only through its sessions.
  const state = stateWith({ tasks, plans });
  return {
    ...state,
    authReducer: { ...state.authReducer, user },
    taskReducer: { ...state.taskReducer, filteredTasks: tasks },
    planReducer: { ...state.planReducer, filteredPlans: plans.filter((plan) => !plan.recurrencePattern) },
  };
}

/**
 * The plan id must match the default id that planOf gives. All tasks share one parent order, so
 * that their own order decides how they sort.
 */
const taskAt = (id: string, order: number, fields: Partial<Task> = {}): Task => ({
  id,
  order,
  parentTreeOrder: '0000001',
  zentConfig: { plans: [`p-${id}`] },
  ...fields,
});
/**
 * Hot unless the outcome says otherwise, because the outcome is spread after the default.
 */
const planOf = (taskId: string, outcome: SchedulingOutcome, fields: Partial<Plan> = {}): Plan => ({
  id: `p-${taskId}`,
  taskId,
  schedulingOutcome: { hot: true, ...outcome },
  ...fields,
});
const session = (start: string, outcome: SchedulingOutcome = {}, status?: string): SessionException => ({
  sessionId: { start },
  schedulingOutcome: { hot: true, ...outcome },
  status,
});

/**
 * A session row becomes its task id and start, as in "many 2025-03-07"; a plan row or a grouped
 * row becomes the task id alone.
 */
const idsOf = (sections: SuggestionSections) =>
  Object.fromEntries(
    Object.entries(sections).map(([name, rows]: [string, readonly SuggestionRow[]]) => [
      name,
      rows.map((row) => row.task.id + ('sessionProps' in row ? ` ${row.sessionProps.sessionId?.start}` : '')),
    ]),
  );

test('plans stand in the section of their status, one of each task, in the order of their ends', () => {
  const tasks = ['late', 'none', 'early', 'twice', 'trashed', 'dismissed'].map((id, order) =>
    taskAt(id, order + 1),
  );
  const missed = { status: 'MISSED_PLAN' };
  // The task twice has two plans for insufficient, of which the first listed counts, and one for
  // tight. The plan of elsewhere has no task in the list.
  const plans = [
    planOf('late', missed, { end: '2025-03-02' }),
    planOf('none', missed),
    planOf('early', missed, { end: '2025-03-01T09:00:00' }),
    planOf('twice', { status: 'UNSCHEDULED' }, { end: '2025-03-04' }),
    planOf('twice', { status: 'OVERDUE' }, { id: 'second', end: '2025-03-01' }),
    planOf('twice', { status: 'SCHEDULED' }, { id: 'third' }),
    planOf('trashed', missed),
    planOf('dismissed', { ...missed, dismiss: true }),
    planOf('elsewhere', missed),
  ];
  // Trashed only through what it inherits, not by a field of its own.
  const shown = tasks.map((task) =>
    task.id === 'trashed' ? { ...task, inheritedConfigs: { inTrash: true } } : task,
  );
  const { result, suggestionCounter } = prepareSuggestionData(suggestionsOf(shown, plans));
  // Within missedPlans the plan without an end comes first, then 1 March, although that end has a
  // time of day, then 2 March.
  expect(idsOf(result)).toEqual({
    missedPlans: ['none', 'early', 'late'],
    insufficient: ['twice'],
    tight: ['twice'],
    recurring: [],
  });
  // Three missed rows, one insufficient and one tight. The second insufficient plan of twice adds
  // nothing.
  expect(suggestionCounter).toBe(5);
});

const day = 24 * 60 * 60 * 1000;
// The last three cases mark the limits for removal: 5 changes are too few even over 14 days, 6
// changes within exactly 7 days still offer the date, and one millisecond more turns the offer
// into DE_SCHEDULE. The triage case shows the present end in place of the suggested one.
test.each([
  { outcome: {}, action: 'NONE', second: 'NONE' },
  { outcome: { suggestedDate: '2025-03-09' }, action: 'APPLY_SUGGESTION', second: '2025-03-09' },
  {
    outcome: { suggestedDate: '2025-03-09', triage: true },
    action: 'APPLY_SUGGESTION',
    second: '2025-03-04',
  },
  {
    outcome: { suggestedDate: '2025-03-09' },
    times: 5,
    span: 14 * day,
    action: 'APPLY_SUGGESTION',
    second: '2025-03-09',
  },
  {
    outcome: { suggestedDate: '2025-03-09' },
    times: 6,
    span: 7 * day,
    action: 'APPLY_SUGGESTION',
    second: '2025-03-09',
  },
  {
    outcome: { suggestedDate: '2025-03-09' },
    times: 6,
    span: 7 * day + 1,
    action: 'DE_SCHEDULE',
    second: 'DE_SCHEDULE',
  },
])('$outcome changed $times times offers $action', ({ outcome, times = 0, span = 0, action, second }) => {
  const suggestionInfo = { updatedTimes: times, createdAt: 1, updatedAt: 1 + span };
  const plan = planOf('a', { status: 'UNSCHEDULED', ...outcome }, { end: '2025-03-04', suggestionInfo });
  const { result } = prepareSuggestionData(suggestionsOf([taskAt('a', 1)], [plan]));
  expect(result.insufficient).toMatchObject([{ primaryAction: action, first: '2025-03-04', second }]);
});

test('recurring tasks have one row each, or in the linear list one for each session', () => {
  const daily = { recurrencePattern: { rule: 'FREQ=DAILY', sessionWindow: 2 } };
  const recurring = (id: string, order: number, ...exceptions: SessionException[]) =>
    taskAt(id, order, { recurrenceInfo: { exceptions } });
  // Listed out of order on purpose. The task many keeps two live sessions, as the deleted one has
  // a status; first has a single session, but not a scheduled one, so it stays among the recurring
  // tasks.
  const tasks = [
    recurring(
      'many',
      2,
      session('2025-03-09'),
      session('2025-03-07', { status: 'SCHEDULED' }),
      session('2025-03-08', {}, 'DELETED'),
    ),
    recurring('first', 1, session('2025-03-06', { status: 'UNSCHEDULED' })),
    recurring('tight', 3, session('2025-03-06', { status: 'SCHEDULED', suggestedDate: '2025-03-10' })),
  ];
  const plans = tasks.map(({ id }) => planOf(id, {}, daily));
  const state = suggestionsOf(tasks, plans);

  const grouped = prepareSuggestionData(state, false);
  expect(idsOf(grouped.result)).toMatchObject({ tight: ['tight 2025-03-06'], recurring: ['first', 'many'] });
  // The window of 2 days makes a session that starts on the 6th end on the 7th.
  expect(grouped.result.tight).toMatchObject([{ first: '2025-03-07', second: '2025-03-10' }]);
  // Sessions are counted, not rows: two of many, one of first and one of tight.
  expect(grouped.suggestionCounter).toBe(4);
  // The user has no stored choice, which counts as false, so passing false changes nothing and is
  // not reported back.
  expect(grouped).not.toHaveProperty('updatedRecurringLinearList');

  const linear = prepareSuggestionData(state, true);
  // The single scheduled session stays in tight in this mode too. The sessions of many come out by
  // date, though they are stored the other way round.
  expect(idsOf(linear.result).recurring).toEqual(['first 2025-03-06', 'many 2025-03-07', 'many 2025-03-09']);
  expect(linear).toMatchObject({ suggestionCounter: 4, updatedRecurringLinearList: true });
});

test('suggestions are good for less than three hours', () => {
  const threeHours = 3 * 60 * 60 * 1000;
  const isValid = (age: number) =>
    checkSuggestionLifeTimeValidity({ id: 'u', schedulingInfo: { lastScheduleTime: Date.now() - age } });
  // The limit itself is already too old.
  expect([isValid(threeHours - 1), isValid(threeHours)]).toEqual([true, false]);
  expect(checkSuggestionLifeTimeValidity({ id: 'u' })).toBe(false);
});
