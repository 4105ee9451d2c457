/*
 * Checks the defaults of both task detail modules against one partly filled detail.
 */
import { expect, test } from 'vitest';
import * as others from './otherClients/taskDetail';
import * as getters from './taskDetail';

test('a setting that is missing or differs reads as its default, a "no" as a "no"', () => {
  const detail = {
    timeMapIds: null,
    timeBlocked: { value: false, inherited: false },
    duration: { plan: { remainingTime: 0, inherited: true } },
  };
  // `timeMapIds` is null, so the step to `value` finds undefined and the empty list stands in.
  expect(getters.getDetailedSnippetTimeMapIds(detail)).toEqual([]);
  expect(others.getDetailedSnippetTimeBlockedValue(detail)).toBe(false);
  // A remaining time of 0 is stored data and must survive.
  expect(getters.getDetailedSnippetDuration(detail, 'plan')).toBe(0);
  expect(getters.getDetailedSnippetDuration(detail, 'other')).toBe(undefined);
  expect(others.getDetailedSnippetId({})).toBe(null);
  expect(others.getDetailedSnippetPostPoneValue({})).toBe('');
});
