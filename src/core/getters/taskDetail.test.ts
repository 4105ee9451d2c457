import { expect, test } from 'vitest';
import * as getters from './taskDetail';

test('a setting that is missing or differs reads as its default, a "no" as a "no"', () => {
  const detail = {
    timeMapIds: null,
    timeBlocked: { value: false, inherited: false },
    duration: { plan: { remainingTime: 0, inherited: true } },
  };
  expect(getters.getDetailedSnippetTimeMapIds(detail)).toEqual([]);
  expect(getters.getDetailedSnippetTimeBlockedValue(detail)).toBe(false);
  expect(getters.getDetailedSnippetDuration(detail, 'plan')).toBe(0);
  expect(getters.getDetailedSnippetDuration(detail, 'other')).toBe(undefined);
  expect(getters.getDetailedSnippetId({})).toBe(null);
  expect(getters.getDetailedSnippetPostPoneValue({})).toBe('');
});
