/*
 * Checks how tasks and session rows get their priority number and level, how a number moves to
 * another level, how items sort, and between which bounds a neighbouring number is searched. Small
 * helpers build the items, and tables pair inputs with expected results. The clock and the user in
 * ShareCodeValues are shared by the tests, so both are put back after each one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Task } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Timestamp } from '@/platform/documents/types';
import {
  calculatePriorityAfterUpdatingPriorityLevel,
  getOptionsOfSearchPriority,
  getPriorityLevelOfItem,
  getPriorityLevelOfItemWithInheritance,
  type PriorityItem,
  sortWithPriority,
} from './items';
import { getEffectivePriority } from './numbers';

afterEach(() => {
  vi.useRealTimers();
  // Otherwise the default level 4 that one test sets would replace the fallback 2 in tests that
  // run later.
  ShareCodeValues.user = null;
});

const task = (fields: Partial<Task> = {}): Task => ({ id: 't', ...fields });
/**
 * `own` is the session's number, `fields` go to its task, and `number` tells apart sessions with
 * the same start.
 */
const session = (own: number | undefined, fields: Partial<Task> = {}, number?: number): PriorityItem => ({
  task: task(fields),
  sessionProps: { sessionId: { start: '2026-03-10', number }, priority: own },
});

const createdAt: Timestamp = {
  seconds: 1_700_000_000,
  nanoseconds: 123_456_789,
  toDate: () => new Date(1_700_000_000_123),
  // Half a millisecond more than toDate gives, so a number built from this value would miss the
  // whole 31_700_000_000_123 expected below.
  toMillis: () => 1_700_000_000_123.5,
  isEqual: () => false,
};

// Null and 0 count as no number, so the choice passes on to the next source.
test.each<[string, Partial<Task>, number | null, number | undefined]>([
  ['its own', { zentConfig: { priority: 1 }, inheritedConfigs: { priority: 2 }, priority: 3 }, 3, 1],
  [
    "its ancestor's",
    { zentConfig: { priority: null }, inheritedConfigs: { priority: 2 }, priority: 3 },
    3,
    2,
  ],
  ['the one so far', { zentConfig: { priority: 0 }, inheritedConfigs: {}, priority: 3 }, 3, 3],
  ['one from its creation', { createdAt }, 3, 31_700_000_000_123],
  ['one from the current time', {}, 9, 91_800_000_000_000],
  ['none without a default level', { createdAt }, null, undefined],
])('a task is ordered by %s', (_name, fields, level, expected) => {
  // The row without fields takes its place from this time: 90_000_000_000_000 + 1_800_000_000_000
  // = 91_800_000_000_000.
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  expect(getEffectivePriority(task(fields), level)).toBe(expected);
});

// Only the first digit changes. Level 10 is outside 1 to 9 and leaves the number as it is, while
// level 0 or a missing number gives null before moveToLevel is called.
test.each([
  { priority: 31_700_000_000_123, level: 7, moved: 71_700_000_000_123 },
  { priority: 30_000_000_000_001, level: 1, moved: 10_000_000_000_001 },
  { priority: 99_999_999_999_998, level: 9, moved: 99_999_999_999_998 },
  { priority: 31_700_000_000_123, level: 10, moved: 31_700_000_000_123 },
  { priority: 31_700_000_000_123, level: 0, moved: null },
  { priority: undefined, level: 3, moved: null },
])('$priority moved to level $level becomes $moved', ({ priority, level, moved }) => {
  expect(calculatePriorityAfterUpdatingPriorityLevel(task({ priority }), level)).toBe(moved);
});

test('the level of a session is its own, else that of its task', () => {
  const fields: Partial<Task> = {
    priority: 5e13 + 1,
    inheritedConfigs: { priority: 4e13 + 1 },
  };
  expect([session(6e13 + 1, fields), session(undefined, fields), task()].map(getPriorityLevelOfItem)).toEqual(
    [6, 5, 2],
  );
  expect(getPriorityLevelOfItemWithInheritance(session(6e13 + 1, fields))).toEqual({
    inherited: false,
    level: 6,
  });
  // The task's `priority` of 5e13 + 1 plays no part here, as only numbers set on the item or
  // inherited are read. Hence 4, where getPriorityLevelOfItem gives 5.
  expect(getPriorityLevelOfItemWithInheritance(session(undefined, fields))).toEqual({
    inherited: true,
    level: 4,
  });
});

test('an item without any priority has the default level, where a default is wanted', () => {
  expect(getPriorityLevelOfItemWithInheritance(task())).toEqual({ inherited: true, level: 2 });
  ShareCodeValues.user = { id: 'u', schedulingPrefs: { defaultPriorityLevel: 4 } };
  // A bare `priority` is neither set nor inherited, so the user's default 4 comes out and not
  // level 1.
  expect(getPriorityLevelOfItemWithInheritance(task({ priority: 1e13 + 1 }))).toEqual({
    inherited: true,
    level: 4,
  });
  expect(getPriorityLevelOfItemWithInheritance(task(), true)).toEqual({});
  expect(getPriorityLevelOfItemWithInheritance(null)).toBeNull();
});

test('items sort by number, tree order and session, whatever order they come in', () => {
  const placed = (order: number, priority?: number) => ({ order, parentTreeOrder: '0000001', priority });
  // Session keys compare as texts: "2026-03-1010" is less than "2026-03-102", so session 10 stands
  // before session 2. Their task has an empty key and precedes both.
  const sorted = [
    task(placed(9, 1e13 + 1)),
    session(2e13 + 1, placed(8)),
    task(placed(1, 3e13 + 1)),
    task(placed(2, 3e13 + 1)),
    session(undefined, placed(2, 3e13 + 1), 10),
    session(undefined, placed(2, 3e13 + 1), 2),
    task(placed(1)),
    task(placed(2)),
  ];
  for (const [i, a] of sorted.entries()) {
    // Each pair is compared in both directions, and each item with itself, so the sign must match
    // that of the distance between their places.
    for (const [j, b] of sorted.entries()) {
      expect(Math.sign(sortWithPriority(a, b)), `${i} to ${j}`).toBe(Math.sign(i - j));
    }
  }
  // Both numbers count as Infinity here. Subtracting them would give NaN, which is why the sort
  // compares with > and <.
  expect(sortWithPriority(task(), task())).toBe(0);
});

// The 7 in the second row has no effect: with an item given, its own level 3 sets the upper bound
// 4e13 - 1.
test.each<[string, PriorityItem | null, number | null, boolean, object]>([
  ['before an item', task({ priority: 3e13 + 5 }), null, true, { minValue: 3e13, maxValue: 3e13 + 5 }],
  ['behind an item', task({ priority: 3e13 + 5 }), 7, false, { minValue: 3e13 + 5, maxValue: 4e13 - 1 }],
  ['in a level', null, 9, true, { minValue: 9e13, maxValue: 1e14 - 1 }],
])('numbers %s are searched within its level', (_name, item, level, findingMaxValue, bounds) => {
  expect(getOptionsOfSearchPriority(item, level, findingMaxValue)).toEqual({
    findingMaxValue,
    ...bounds,
    isValid: true,
  });
});

test('there is nothing to search next to an item without a number, or without a level', () => {
  // The item falls back to level 2, which yields a minValue of 2e13, but its missing number leaves
  // no maxValue.
  expect(getOptionsOfSearchPriority(task(), null, true).isValid).toBeUndefined();
  expect(getOptionsOfSearchPriority(null, 0, false)).toEqual({ findingMaxValue: false });
});
