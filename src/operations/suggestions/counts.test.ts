import { createTestStore } from '@tests/support/store';
import { expect, test } from 'vitest';
import { getSuggestionCount } from '@/core/selectors';
import { updateSuggestionCountInReduxAndUser } from './counts';

test('the count is replaced, then lowered, and empty at 0', () => {
  const { dispatch, getState } = createTestStore();
  const counts = [
    [4, null],
    [null, 3],
    [null, 3],
  ].map(([newCount = null, decrement]) => {
    dispatch(updateSuggestionCountInReduxAndUser(newCount, decrement));
    return getSuggestionCount(getState());
  });
  expect(counts).toEqual([4, 1, null]);
});
