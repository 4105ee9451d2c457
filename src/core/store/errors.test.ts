/*
 * Checks on a faked clock that queued error reports move up one by one, first when the display
 * clears a report and then when only the timer does.
 */
import { createTestStore } from '@tests/support/store';
import { afterEach, expect, test, vi } from 'vitest';
import { ActionType } from './actionTypes';
import { keepErrorsMoving, setError } from './errors';

afterEach(() => {
  vi.useRealTimers();
});

test('each report waits until the one before was taken up, also where the display leaves it', () => {
  vi.useFakeTimers();
  const store = createTestStore();
  keepErrorsMoving(store);
  const getShown = () => store.getState().taskReducer.error?.error?.message;

  for (const message of ['first', 'second', 'third']) {
    store.dispatch({ type: ActionType.UPDATE_TASK_ERROR, payload: { error: { message } } });
  }
  expect(getShown()).toBe('first');
  store.dispatch(setError(null));
  expect(getShown()).toBe('second');
  // The timer set for 'first' finds another report shown and does nothing; the one for 'second'
  // clears it.
  vi.runAllTimers();
  expect(getShown()).toBe('third');
  // Nothing waits behind it.
  vi.runAllTimers();
  expect(getShown()).toBe('third');
});
