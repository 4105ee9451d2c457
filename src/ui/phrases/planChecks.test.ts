import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { validatePlan } from './planChecks';
import { getPlanEndDateInDatePicker, getPlanMinimumDateInDatePicker } from './planOptions';

const now = '2026-03-04T15:00:00';
beforeAll(() => void vi.useFakeTimers({ now: new Date(now) }));
afterAll(() => void vi.useRealTimers());

const forPastWork = [true, false, false] as const;

test.each([
  [null, null, [], undefined],
  ['2020-01-01', '2026-03-04T00:00:00', [], undefined],
  ['2026-03-09', '2026-03-09', [], undefined],
  ['soon', '2020-01-01', [], 'Start date is invalid!'],
  [null, '2026-02-30', [], 'Completion date is invalid!'],
  ['2026-03-09', '2026-03-03', [], 'The completion date cannot be in the past!'],
  ['2026-03-09', '2026-03-08', [], 'The start time is after the completion time!'],
  ['2026-03-02', '2026-03-03', forPastWork, undefined],
  [now, null, forPastWork, 'Please select a date/time in the past.'],
  ['2026-03-03', now, forPastWork, 'Please select a date/time in the past.'],
  ['2026-03-03', '2026-03-03', forPastWork, 'The end time must be after the start time.'],
] as const)('from %s to %s with %j: %s', (start, end, allowances, message) => {
  const showAlert = vi.fn();
  const [past, future, equal] = allowances;
  expect(validatePlan({ start, end }, showAlert, past, future, equal)).toBe(!message);
  expect(showAlert.mock.calls).toEqual(message ? [[{ message, type: 'ERROR_MESSAGE' }]] : []);
});

test.each([
  [{ start: '2026-03-09', end: '2026-03-11' }, 11, 9],
  [{ start: '2026-03-09', end: 'soon' }, 9, 9],
  [{ start: null }, 4, 4],
])('the end picker of %j starts on day %i and offers no day before %i', (plan, first, earliest) => {
  expect(getPlanEndDateInDatePicker(plan)).toEqual(new Date(2026, 2, first));
  expect(getPlanMinimumDateInDatePicker(plan)).toEqual(new Date(2026, 2, earliest));
});
