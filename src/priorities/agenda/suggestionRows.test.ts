/*
 * Checks the merged suggestion list on one recurring task with three session exceptions and on two
 * plans, whose tasks are completed and trashed. The expected rows show the order by day as well as
 * the statuses and actions derived for each.
 */
import { recurring } from '@tests/support/plans';
import { stateOf } from '@tests/support/priorities';
import { expect, test } from 'vitest';
import { getTaskList } from '@/queries/tasks';
import { getSuggestionFilterData } from './suggestionRows';

test('plans and sessions are one list by their last days, each with what can be done about it', () => {
  // The exception of 8 June has no outcome and so gets no row.
  const missed = { hot: true, status: 'MISSED_PLAN' };
  const exceptions = [
    {
      sessionId: { start: '2026-06-15', number: 2 },
      schedulingOutcome: { ...missed, suggestedDate: '2026-06-19' },
    },
    { sessionId: { start: '2026-06-01' }, schedulingOutcome: missed, status: 'SKIPPED' },
    { sessionId: { start: '2026-06-08' } },
  ];
  const schedulingOutcome = { status: 'UNSCHEDULED', unscheduledReason: 'OUT_OF_BUDGET', triage: true };
  // The plan of the trashed task must vanish, because its task is left out before the plans are
  // matched.
  const filteredPlans = ['done', 'trashed'].map((id) => ({
    id,
    taskId: id,
    end: '2026-06-10',
    schedulingOutcome,
  }));
  const state = stateOf(
    {
      a: { zentConfig: { plans: ['p'] }, recurrenceInfo: { exceptions } },
      done: { zentConfig: { completed: true } },
      trashed: { inTrash: true },
    },
    { plans: [recurring] },
  );
  const { result, taskWithSessionKeyInSuggestion } = getSuggestionFilterData({
    ...state,
    taskReducer: { ...state.taskReducer, filteredTasks: getTaskList(state) },
    planReducer: { ...state.planReducer, filteredPlans },
  });
  expect(result).toMatchObject([
    {
      primaryAction: 'SKIP',
      second: 'SKIP',
      showDatePicker: false,
      suggestionStatusOrder: 2,
      sessionStatus: 'SKIP',
    },
    { second: '2026-06-10', suggestionStatusOrder: 6, taskStatus: 'COMPLETE', planStatus: 'DELETE' },
    {
      primaryAction: 'APPLY_SUGGESTION',
      second: '2026-06-19',
      suggestionStatusOrder: 1,
      sessionStatus: 'ACTIVE',
    },
  ]);
  // The keys follow the order of the rows. The last one is the task id, the start 2026-06-15 and
  // the number 2 run together; the plan's row adds none.
  expect(taskWithSessionKeyInSuggestion).toEqual(['a2026-06-01', 'a2026-06-152']);
});
