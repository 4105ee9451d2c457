/*
 * Runs edits and a copy of time maps against a small list in which work is the default. The
 * table's cases check which time maps an edit writes, with which default flag, and which error
 * text it gives. What they guard is that one default remains: setting a new one clears the old one
 * in the same update, and the default cannot simply be switched off.
 */
import { expect, test } from 'vitest';
import type { TimeMap } from '@/core/documents';
import { addOrUpdateTimeMap, duplicateTimeMap } from './timeMaps';
import type { TimeMapEdit } from './weekTemplates';

const now = new Date('2026-03-04T12:00:00');
const createdAt = {
  seconds: now.getTime() / 1000,
  nanoseconds: 0,
  toDate: () => now,
  toMillis: () => now.getTime(),
  isEqual: () => true,
};
const timeMaps: readonly TimeMap[] = [
  { id: 'work', name: 'Work', defaultTimeMap: true },
  { id: 'home', name: 'Home' },
];
/**
 * Carries no default flag, which is not the same as false: leaving it out keeps the default as it
 * is, while false on the default one is refused.
 */
const edit: TimeMapEdit = { name: 'New name', startYear: 2026, startWeek: 10, interval: 1, days: {} };
const keepsDefault =
  "To set another Time Map as your default, select the other Time Map and then turn on the 'Default' option.";

test.each<{
  does: string;
  id: string;
  /**
   * Laid over the common edit, so an explicit undefined removes its interval and the service has
   * to fall back to 1.
   */
  given?: Partial<TimeMapEdit>;
  isNew?: boolean;
  /**
   * The flag in each written change, by time map id. Left out, it stands for no writes at all, so
   * the refused cases also prove that nothing is changed.
   */
  defaults?: Record<string, boolean | undefined>;
  error?: string;
}>([
  {
    does: 'adds one that takes the default over',
    id: 'new',
    isNew: true,
    given: { defaultTimeMap: true },
    defaults: { new: true, work: false },
  },
  {
    does: 'makes another one the default',
    id: 'home',
    given: { defaultTimeMap: true },
    defaults: { home: true, work: false },
  },
  { does: 'leaves the default one the default', id: 'work', defaults: { work: true } },
  { does: 'refuses to leave no default', id: 'work', given: { defaultTimeMap: false }, error: keepsDefault },
  { does: 'needs no interval', id: 'work', given: { interval: undefined }, defaults: { work: true } },
  { does: 'ignores one that is gone', id: 'gone' },
  {
    does: 'refuses one without a name',
    id: 'home',
    given: { name: '' },
    error: 'Time Map name, or start date is missing.',
  },
  {
    does: 'refuses a damaged day',
    id: 'home',
    given: { days: { mon: '0' } },
    error: 'Time Map name, or start date is missing.',
  },
])('an edit $does', ({ id, given, isNew = false, defaults = {}, error }) => {
  const result = addOrUpdateTimeMap('ann', createdAt, timeMaps, id, { ...edit, ...given }, isNew);
  expect(result.error).toBe(error);
  const written = Object.entries(result.updateTimeMap);
  expect(Object.fromEntries(written.map(([key, { changes }]) => [key, changes.defaultTimeMap]))).toEqual(
    defaults,
  );
});

test('a copy has its own name and is not the default', () => {
  const [work] = timeMaps;
  // The change is stored under the new id, not under that of the original.
  expect(work && duplicateTimeMap(work, createdAt, 'copy').copy).toMatchObject({
    method: 'ADD',
    changes: { name: 'Copy Of Work', defaultTimeMap: false },
  });
});
