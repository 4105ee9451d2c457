import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setStartOfTheWeek } from '@/core/dates';
import { PlanPhraseParser } from './dates/planPhrases';
import { createNameHighlighter, parseNlp } from './highlights';
import { inLineParsingTaskName } from './inLineParsing';

// A Wednesday afternoon; weeks begin on Sunday.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-04T15:00:00+01:00') });
  setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone: 'Europe/Berlin' });
});
afterEach(() => void vi.useRealTimers());

const read = (name: string) => inLineParsingTaskName(name, parseNlp(name));
const in2026 = (date: string | undefined) => date && `2026-${date}`;

test.each([
  ['today', 'DATED', '03-04', '03-04'],
  ['Tomorrow', 'DATED', '03-05', '03-05'],
  ['by tomorrow', 'DATED', undefined, '03-05'],
  ['after tomorrow', 'START_ONLY', '03-05', undefined],
  ['starting tomorrow', 'DATED', '03-05', undefined],
  ['from tomorrow', 'DATED', '03-05', undefined],
  ['friday', 'DATED', '03-06', '03-06'],
  ['on friday', 'DATED', '03-06', '03-06'],
  ['begin on friday', 'DATED', '03-06', undefined],
  ['complete by friday', 'DATED', undefined, '03-06'],
  ['delay until friday', 'DATED', '03-06', undefined],
  ['delay  until friday', 'DATED', undefined, '03-06'],
  ['monday', 'DATED', '03-09', '03-09'],
  ['wednesday', 'DATED', '03-04', '03-04'],
  ['from monday to friday', 'DATED', '03-09', '03-13'],
  ['in 3 days', 'DATED', undefined, '03-07'],
  ['3 days from now', 'DATED', '03-07', '03-07'],
  ['march 4', 'DATED', '03-04', '03-04'],
  ['12 March 2026', 'DATED', '03-12', '03-12'],
  ['3/12', 'DATED', '03-12', '03-12'],
  ['2026-03-12', 'DATED', '03-12', '03-12'],
  ['the week of march 12', 'DATED', '03-08', '03-14'],
  ['this week', 'DATED', '03-01', '03-07'],
  ['by next week', 'DATED', undefined, '03-14'],
  ['next month', 'DATED', '04-01', '04-30'],
  ['this weekend', 'DATED', '03-07', '03-08'],
  ['next weekend', 'DATED', '03-14', '03-15'],
  ['flexible', 'SOMEDAY', undefined, undefined],
  ['today 5pm', 'FIXED', '03-04T17:00:00', '03-04T17:00:00'],
  ['5:30 pm tomorrow', 'FIXED', '03-05T17:30:00', '03-05T17:30:00'],
  ['12 march at 9am', 'FIXED', '03-12T09:00:00', '03-12T09:00:00'],
  ['tomorrow 3pm to 5pm', 'FIXED', '03-05T15:00:00', '03-05T17:00:00'],
  // The clocks go forward on 29 March.
  ['april 2 10:15', 'FIXED', '04-02T10:15:00', '04-02T10:15:00'],
])('"%s" is a %s plan from %s to %s', (phrase, kind, start, end) => {
  expect(read(`Go ${phrase} get milk`)).toEqual({
    name: 'Go get milk',
    planActionTypes: [`HAS_${kind}_PLAN`],
    start: in2026(start),
    end: in2026(end),
  });
});

test.each([
  ['due friday', '03-06'],
  ['due by friday', '03-06'],
  ['Due on March 12', '03-12'],
  ['due in 3 days', '03-07'],
  ['due tonight', '03-04'],
  ['due tomorrow 5pm', '03-05T17:00:00'],
  ['deadline next week', '03-14'],
  ['due this month', '03-31'],
  ['due end of next week', '03-14'],
])('"%s" is due %s, and no plan', (phrase, date) => {
  expect(read(`Report ${phrase}`)).toEqual({
    name: 'Report ',
    planActionTypes: ['HAS_DUE_DATE'],
    dueDate: in2026(date),
  });
});

test.each([
  ['Call mom today 1h', 'Call mom ', { start: '2026-03-04', duration: 60 }],
  ['Work 1h 30m', 'Work ', { duration: 90 }],
  ['Read 1h then 30m', 'Read then 30m', { duration: 60 }],
  ['Read 1.5h 30m', 'Read 30m', { duration: 90 }],
  ['Read 20h before friday', 'Read ', { end: '2026-03-06', duration: 1200 }],
  ['Read march 12 20 min', 'Read ', { start: '2026-03-12', duration: 20 }],
  ['Monday notes\nfriday', 'Monday notes ', { start: '2026-03-06' }],
  ['Buy tomorrow 10 apples', 'Buy 10 apples', { start: '2026-03-05' }],
  ['Buy due tomorrow 10 apples', 'Buy 10 apples', { dueDate: '2026-03-05' }],
  ['Run evening friday', 'Run evening ', { start: '2026-03-06' }],
  ['Pay due bills tomorrow', 'Pay due bills ', { planActionTypes: ['HAS_DATED_PLAN'] }],
  ['🎂 2h due friday and today', '🎂 and ', { planActionTypes: ['HAS_DUE_DATE', 'HAS_DATED_PLAN'] }],
])('"%s" leaves the name "%s" with %j', (typed, name, settings) => {
  expect(read(typed)).toMatchObject({ name, ...settings });
});

test.each([
  '1.5 m  cable',
  'Buy 2 hammers',
  'Buy a second monitor',
  'Book a hotel for 3 days',
  'Meet at 5pm',
  'Run tomorrow evening',
  'Report due friday evening',
  'Sent 3 days ago',
])('"%s" stays as typed', (name) => expect(read(name)).toEqual({ name }));

test('dates are those of the user’s zone and week, not of the device', () => {
  // Already Sunday there, the last day of the user's week.
  vi.setSystemTime('2026-03-07T20:00:00+01:00');
  setStartOfTheWeek({ startDayOfWeek: 'MON', timezone: 'Pacific/Auckland' });
  expect(read('Go tomorrow 9am')).toMatchObject({ start: '2026-03-09T09:00:00' });
  expect(read('Go saturday')).toMatchObject({ start: '2026-03-14' });
  expect(read('Go next week')).toMatchObject({ start: '2026-03-09', end: '2026-03-15' });
  expect(read('Go due sunday next week')).toMatchObject({ dueDate: '2026-03-15' });
});

test('every phrase of a text is proposed under its own label', () => {
  const text = 'tomorrow or friday or on monday or the week of march 12 or from tuesday or today 5pm';
  const labels = PlanPhraseParser.parse(text, null, { forwardDate: true }).map((plan) => plan.customText);
  expect(labels).toEqual([
    'tomorrow',
    'On Friday',
    'on monday',
    'the week of march 12',
    'from tuesday',
    'today 5pm',
  ]);
});

test('a dismissal lasts while the phrase stays in its place', () => {
  const highlighter = createNameHighlighter();
  const parse = (text: string) => highlighter.parseHighlights({ text }).map((highlight) => highlight.text);
  expect(parse('Go 1h today')).toEqual(['1h', 'today']);
  expect(highlighter.removeHighlightWithNameIndex(5).hasRemoved).toBe(false);
  expect(highlighter.removeHighlightWithNameIndex(3).hasRemoved).toBe(true);
  expect(parse('Go 1h today please')).toEqual(['today']);
  expect(parse('Goo 1h today')).toEqual(['1h', 'today']);
  expect(parse('Go 1h today')).toEqual(['1h', 'today']);
});
