/*
 * Checks how a time map's weekly templates are looked up, edited and converted. The templates are
 * filled with one letter each, so the letter found on Monday tells which of them a week was given.
 * The lookup and edit tests share one time map, with templates of different intervals and an
 * exception. Clock and first day of the week are shared settings, so they are put back after each
 * test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setStartOfTheWeek } from '@/core/dates';
import type { TimeMap, WeekTemplate } from '@/core/documents';
import {
  convertTemplateToBigGranularity,
  convertTemplateToSmallGranularity,
  getWeekTemplate,
  hasPattern,
  type TimeMapEditScope,
  updateTimeMapProps,
} from './weekTemplates';

const setWeeks = (startDayOfWeek: string) => setStartOfTheWeek({ startDayOfWeek, timezone: 'Europe/Berlin' });

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-04T12:00:00') });
});
afterEach(() => {
  vi.useRealTimers();
  // The first day of the week is kept outside the tests, so a test that sets it to Monday would
  // otherwise shift the weeks of the later ones.
  setWeeks('SUN');
});

/** A template whose Monday is filled with its letter. */
const week = (letter: string, startYear: number, startWeek: number, interval: number | null = 1) =>
  ({ startYear, startWeek, interval, mon: letter.repeat(288) }) satisfies WeekTemplate;
const letterOf = ({ mon }: Pick<WeekTemplate, 'mon'>) => mon?.[0] ?? null;
const describe = (templates: readonly WeekTemplate[] = []) =>
  templates.map((template) => `${letterOf(template)} ${template.startYear}/${template.startWeek}`);

/**
 * From week 10 of 2025 a holds, from week 2 of 2026 b, and from week 20 c in every second week.
 * The exception falls on week 21, in which c rests.
 */
const timeMap: TimeMap = {
  id: 'map',
  // Stored out of order.
  templates: [week('c', 2026, 20, 2), week('a', 2025, 10), week('b', 2026, 2, null)],
  exceptions: [week('x', 2026, 21)],
};

// For c the distance from week 20 decides: week 24 is 4 weeks on and gets it, week 25 is 5 weeks
// on and rests. Week 2 of 2027 is 52 - 20 + 2 = 34 weeks on, an even number, so c holds there too.
test.each([
  { does: 'nothing before the first template', year: 2025, number: 9, letter: null, interval: 1 },
  { does: 'the first from its start week on', year: 2025, number: 10, letter: 'a', interval: 1 },
  { does: 'it still in the next year', year: 2026, number: 1, letter: 'a', interval: 1 },
  { does: 'the second one once that starts', year: 2026, number: 2, letter: 'b', interval: null },
  { does: 'every second week, in one', year: 2026, number: 24, letter: 'c', interval: 2 },
  { does: 'every second week, and rests in the next', year: 2026, number: 25, letter: null, interval: 2 },
  { does: 'an exception in a week of rest', year: 2026, number: 21, letter: 'x', interval: 1 },
  // 2026 has 52 weeks, so the even ones go on.
  { does: 'every second week across a new year', year: 2027, number: 2, letter: 'c', interval: 2 },
])('a week has $does ($year/$number)', ({ year, number, letter, interval }) => {
  // On any day: today must not decide which weeks an interval meets.
  for (const today of ['2026-03-01', '2026-03-04', '2026-03-07', '2026-12-30']) {
    // The Sunday, Wednesday and Saturday of one week, and a day close to the new year.
    vi.setSystemTime(new Date(`${today}T12:00:00`));
    const template = getWeekTemplate(timeMap, year, number);
    expect([letterOf(template), template.interval]).toEqual([letter, interval]);
  }
});

// An edit for this week replaces the exception and leaves the templates in their stored order. One
// for the following weeks too adds a template, sorts the list and drops the exception of week 21.
// One for all weeks leaves a single template, which starts in the present week 10 and not in the
// edited week 21. Without a scope the hours stay as they were.
test.each<{ scope?: TimeMapEditScope; templates: string[]; exceptions: string[] }>([
  { scope: 'THIS_WEEK', templates: ['c 2026/20', 'a 2025/10', 'b 2026/2'], exceptions: ['n 2026/21'] },
  {
    scope: 'THIS_AND_FOLLOWING_WEEKS',
    templates: ['a 2025/10', 'b 2026/2', 'c 2026/20', 'n 2026/21'],
    exceptions: [],
  },
  { scope: 'ALL_WEEKS', templates: ['n 2026/10'], exceptions: [] },
  { templates: ['c 2026/20', 'a 2025/10', 'b 2026/2'], exceptions: ['x 2026/21'] },
])('an edit of week 21 for $scope', ({ scope, templates, exceptions }) => {
  // Splits the template into the separate fields that an edit has, with the days on their own.
  const { startYear, startWeek, interval, ...days } = week('n', 2026, 21);
  const edited = updateTimeMapProps(timeMap, { name: 'Work', startYear, startWeek, interval, days, scope });
  expect([describe(edited.templates), describe(edited.exceptions)]).toEqual([templates, exceptions]);
  expect(edited.name).toBe('Work');
});

test('hours set on the first days of January hold in the weeks after', () => {
  setWeeks('MON');
  // This day is a Sunday. With weeks that begin on Monday it closes a week that began in December,
  // yet the hours must be found in week 1 of 2023.
  vi.setSystemTime(new Date('2023-01-01T12:00:00'));
  const edit = { name: 'Work', startYear: 2023, startWeek: 1, interval: 1, scope: 'ALL_WEEKS' } as const;
  const edited = updateTimeMapProps({}, { ...edit, days: { mon: 'n'.repeat(288) } });
  expect(letterOf(getWeekTemplate(edited, 2023, 1))).toBe('n');
});

test('days keep their half hours between the editor and the database, and damaged ones are refused', () => {
  // 48 characters, one for each half hour of the day. Stored, each becomes six, which makes 288.
  const mon = 'ab'.repeat(24);
  const stored = convertTemplateToSmallGranularity({ sun: null, mon });
  expect(stored.template.mon).toHaveLength(288);
  const back = convertTemplateToBigGranularity(
    { startYear: 2026, startWeek: 1, ...stored.template },
    1,
    2026,
  );
  // A day without hours stays null both ways, and the alternating letters would show a shift of
  // even one half hour.
  expect(back.template).toMatchObject({ sun: null, mon });

  // Only tue is damaged. The days before it are converted, while wed is missing from the result
  // although its own hours have the right length.
  const damaged = { ...week('a', 2026, 1), sun: 'b'.repeat(288), tue: 'short', wed: 'c'.repeat(288) };
  const { template, error } = convertTemplateToBigGranularity(damaged, 1, 2026);
  expect(error).toBe('data integrity error.');
  expect(Object.keys(template)).toEqual(expect.arrayContaining(['sun', 'mon']));
  expect(template.wed).toBeUndefined();
});

// An exception alone is enough for a pattern, and so is a template alone; a missing time map
// counts as having none.
test.each([
  { map: null, has: false },
  { map: { templates: [], exceptions: [] }, has: false },
  { map: { templates: [], exceptions: [week('a', 2026, 1)] }, has: true },
  { map: { templates: [week('a', 2026, 1)], exceptions: [] }, has: true },
])('case $#: a time map has a pattern: $has', ({ map, has }) => {
  expect(hasPattern(map)).toBe(has);
});
