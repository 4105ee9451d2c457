/*
 * Checks how the settings of a tag become typed settings, first for one tag and then for several
 * combined with what the user typed. The state holds one time map and one budget, which lets the
 * cases tell references that exist from those that don't. Plans are relative to today, so the
 * tests set the fake clock, and the start of the week where it matters, before they convert a tag.
 */
import { stateWith } from '@tests/support/state';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setStartOfTheWeek } from '@/core/dates';
import type { Tag } from '@/core/documents';
import { convertTagToInLineParsingObject, manageSmartTagForInLineParsing } from './smartTags';

beforeEach(() => {
  vi.useFakeTimers();
});
// The start of the week is kept outside the state and would carry over into the next test, so it
// is put back to Sunday.
afterEach(() => {
  vi.useRealTimers();
  setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone: 'Europe/Berlin' });
});

const stateWithTags = (tags: readonly Tag[] = []) =>
  stateWith({ tags, timemaps: [{ id: 'hours' }], budgets: [{ id: 'home' }] });

// 4 March 2026 is a Wednesday, so its week is 1 to 7 March from Sunday and 2 to 8 March from
// Monday. On a Saturday the weekend is the current one, on a Sunday already the next. From 31
// January the next month must still be February.
test.each([
  { plan: 'TODAY', today: '2026-03-04', start: '2026-03-04', end: '2026-03-04' },
  { plan: 'TOMORROW', today: '2026-12-31', start: '2027-01-01', end: '2027-01-01' },
  { plan: 'THIS_WEEK', today: '2026-03-04', start: '2026-03-01', end: '2026-03-07' },
  { plan: 'THIS_WEEK', today: '2026-03-04', weeks: 'MON', start: '2026-03-02', end: '2026-03-08' },
  { plan: 'WEEKEND', today: '2026-03-04', start: '2026-03-07', end: '2026-03-08' },
  { plan: 'WEEKEND', today: '2026-03-07', start: '2026-03-07', end: '2026-03-08' },
  { plan: 'WEEKEND', today: '2026-03-08', start: '2026-03-14', end: '2026-03-15' },
  { plan: 'NEXT_WEEK', today: '2026-02-28', start: '2026-03-01', end: '2026-03-07' },
  { plan: 'THIS_MONTH', today: '2024-02-10', start: '2024-02-01', end: '2024-02-29' },
  { plan: 'NEXT_MONTH', today: '2026-06-30', start: '2026-07-01', end: '2026-07-31' },
  { plan: 'NEXT_MONTH', today: '2026-01-31', start: '2026-02-01', end: '2026-02-28' },
  { plan: 'FLEXIBLE', today: '2026-03-04', start: null, end: null },
])('a tag for $plan plans from $start to $end on $today', ({ plan, today, weeks = 'SUN', start, end }) => {
  setStartOfTheWeek({ startDayOfWeek: weeks, timezone: 'Europe/Berlin' });
  // The first and the last second of a day must give the same window, as the time of day has no
  // say.
  for (const time of ['00:00:00', '23:59:59']) {
    vi.setSystemTime(new Date(`${today}T${time}`));
    const settings = convertTagToInLineParsingObject({ id: 'tag', plan }, stateWithTags());
    expect(settings).toEqual({ planActionTypes: ['HAS_DATED_PLAN'], start, end });
  }
});

// "toString" exists on every plain object, so the plan must be looked up among own keys. Zero and
// false count as not set, and an operation goes away when none of its time maps is left.
test.each<{ tag: Omit<Tag, 'id'>; settings: object | null }>([
  { tag: { plan: 'toString' }, settings: null },
  { tag: { timeMapIds: ['gone'], timeMapOperation: 'AND' }, settings: null },
  { tag: { duration: 0, timeBlocked: false, priorityLevel: 0, budgetZoneId: 'gone' }, settings: null },
  {
    tag: { timeMapIds: ['gone', 'hours'], timeMapOperation: 'AND', budgetZoneId: 'home', timeBlocked: true },
    settings: { timeMapIds: ['hours'], timeMapOperation: 'AND', budgetZoneId: 'home', timeBlocked: true },
  },
])('case $#: a tag gives only what is set and still exists', ({ tag, settings }) => {
  expect(convertTagToInLineParsingObject({ id: 'tag', ...tag }, stateWithTags())).toEqual(settings);
});

test('what was typed counts more than the tags, and a later tag more than an earlier one', () => {
  vi.setSystemTime(new Date('2026-03-04T12:00:00'));
  const state = stateWithTags([
    { id: 'short', duration: 30, plan: 'TODAY', timeMapIds: ['hours'] },
    { id: 'next', plan: 'NEXT_WEEK' },
  ]);
  const tagIds = ['short', 'next'];
  // "next" comes later and replaces the dates of "short", but leaves the duration and time maps
  // that it doesn't set itself.
  const ofTags = { duration: 30, timeMapIds: ['hours'], start: '2026-03-08', end: '2026-03-14' };
  // An empty list of typed time maps doesn't override those of the tags.
  expect(manageSmartTagForInLineParsing(state, { tagIds, timeMapIds: [] })).toEqual({
    ...ofTags,
    tagIds,
    planActionTypes: ['HAS_DATED_PLAN'],
  });
  // The typed 15 minutes win over the tag's 30. The due date is another kind of plan, so the tag's
  // dated plan is added after it with its own start and end.
  const due = { planActionTypes: ['HAS_DUE_DATE'], dueDate: '2026-04-01', duration: 15 } as const;
  expect(manageSmartTagForInLineParsing(state, { tagIds, ...due })).toEqual({
    ...ofTags,
    ...due,
    tagIds,
    planActionTypes: ['HAS_DUE_DATE', 'HAS_DATED_PLAN'],
  });
  // Without tags the typed settings come back unchanged.
  expect(manageSmartTagForInLineParsing(state, due)).toEqual(due);
});
