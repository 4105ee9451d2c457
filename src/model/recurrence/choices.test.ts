import { expect, test } from 'vitest';
import { recurrenceRules, setStartOfTheWeek } from '@/core/dates';
import type { User } from '@/core/documents';
import { createPatternFromRecurringComponentData } from './pattern';
import { prepareDataForRecurringComponent } from './readPattern';
import { getMessageOfPattern, getMessageOfRecurringComponentData } from './ruleText';
import type { RecurringComponentData } from './wizardData';

const { MO, TU, WE, TH, FR, SA, SU } = recurrenceRules.RRule;
const everyDay = [MO, TU, WE, TH, FR, SA, SU];

const userWith = (startDayOfWeek?: string, timezone?: string): User => ({
  id: 'user',
  calendarSettings: { startDayOfWeek, timezone },
});
const user = userWith('MON', 'Europe/Berlin');

const complete = (data: RecurringComponentData): RecurringComponentData => ({
  start: '2025-01-20',
  endType: 'NO_END',
  interval: 1,
  ...data,
});
const build = (data: RecurringComponentData, by = user) =>
  createPatternFromRecurringComponentData(by, complete(data));

interface Choice {
  readonly data: RecurringComponentData;
  readonly rule: string;
  readonly text: string;
}

test.each<Choice>([
  { data: { optionType: 'DAILY', xTimes: 1 }, rule: 'FREQ=DAILY;WKST=MO;INTERVAL=1', text: 'Every day' },
  {
    data: { optionType: 'DAILY', interval: 2, xTimes: 3 },
    rule: 'FREQ=DAILY;WKST=MO;INTERVAL=2',
    text: '3 times every 2 days',
  },
  {
    data: { optionType: 'DAILY_EVERY_SELECTED_DAYS', selectedDays: [MO, TU, WE, TH, FR], xTimes: 1 },
    rule: 'FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR;WKST=MO;INTERVAL=1',
    text: 'Every weekday',
  },
  {
    data: {
      optionType: 'WEEKLY_EVERY_SELECTED_DAYS',
      selectedDays: [WE, MO],
      endType: 'END_AFTER_N_OCCURRENCE',
      endValue: 10,
    },
    rule: 'FREQ=WEEKLY;BYDAY=WE,MO;WKST=MO;INTERVAL=1;COUNT=10',
    text: 'Every week on Mon, Wed for 10 times',
  },
  {
    data: { optionType: 'WEEKLY_ANY_SELECTED_DAYS', selectedDays: [MO, WE, FR], weekStart: SA, xTimes: 2 },
    rule: 'FREQ=WEEKLY;BYDAY=MO,WE,FR;WKST=SA;INTERVAL=1',
    text: '2 times every week on Mon, Wed OR Fri',
  },
  {
    data: {
      optionType: 'WEEKLY_ANY_SELECTED_DAYS',
      selectedDays: [TU, TH],
      weekStart: MO,
      endType: 'END_UNTIL_DATE',
      endValue: '2025-01-31',
    },
    rule: 'FREQ=WEEKLY;BYDAY=TU,TH;WKST=MO;INTERVAL=1;UNTIL=20250131T000000',
    text: 'Every week on Tue OR Thu  until January 31, 2025',
  },
  {
    data: { optionType: 'WEEKLY_ANY_SELECTED_DAYS', selectedDays: [SU], weekStart: MO },
    rule: 'FREQ=WEEKLY;BYDAY=SU;WKST=MO;INTERVAL=1',
    text: 'Every week on Sun',
  },
  {
    data: { optionType: 'WEEKLY_ANY_SELECTED_DAYS', selectedDays: everyDay, weekStart: MO, xTimes: 4 },
    rule: 'FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR,SA,SU;WKST=MO;INTERVAL=1',
    text: '4 times every week',
  },
  {
    data: { optionType: 'WEEKLY_ANY_SELECTED_DAYS', selectedDays: [MO, TU, WE, TH, FR], weekStart: MO },
    rule: 'FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR;WKST=MO;INTERVAL=1',
    text: 'Every week',
  },
  {
    data: { optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_ON_DAY', onDay: 21, interval: 3 },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=21;WKST=MO;INTERVAL=3',
    text: 'Every 3 months on the 21st',
  },
  {
    data: { optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY' },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=28,29,30,31;BYSETPOS=-1;WKST=MO;INTERVAL=1',
    text: 'Every month on last day',
  },
  {
    data: {
      optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY',
      interval: 3,
      endType: 'END_AFTER_N_OCCURRENCE',
      endValue: 5,
    },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=28,29,30,31;BYSETPOS=-1;WKST=MO;INTERVAL=3;COUNT=5',
    text: 'Every 3 months on last day for 5 times',
  },
  {
    data: { optionType: 'WEEKLY_EVERY_SELECTED_DAYS', interval: 2, selectedDays: everyDay },
    rule: 'FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR,SA,SU;WKST=MO;INTERVAL=2',
    text: 'Every 2 weeks on all days',
  },
  {
    data: { optionType: 'WEEKLY_ANY_SELECTED_DAYS', interval: 2, selectedDays: everyDay, weekStart: MO },
    rule: 'FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR,SA,SU;WKST=MO;INTERVAL=2',
    text: 'Every 2 weeks',
  },
  {
    data: { optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS', onDay: 10, endOnDay: 14 },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=10;WKST=MO;INTERVAL=1',
    text: 'Every month between 10th and 14th',
  },
  {
    data: { optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS', onDay: 21, endOnDay: 23 },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=21;WKST=MO;INTERVAL=1',
    text: 'Every month between 21th and 23th',
  },
  {
    data: { optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY', onDay: 2 },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=2;WKST=MO;INTERVAL=1',
    text: 'Every month between 2nd and last day of month',
  },
  {
    data: {
      optionType: 'MONTHLY_CERTAIN_WEEK_DAYS',
      selectedDays: [MO],
      dayPositionInMonth: 1,
      withInDays: 2,
    },
    rule: 'FREQ=MONTHLY;BYDAY=+1MO;WKST=MO;INTERVAL=1',
    text: 'Every month on the First Monday Or within 2 Days after then',
  },
  {
    data: {
      optionType: 'MONTHLY_CERTAIN_WEEK_DAYS',
      selectedDays: [FR],
      dayPositionInMonth: -1,
      withInDays: 0,
    },
    rule: 'FREQ=MONTHLY;BYDAY=-1FR;WKST=MO;INTERVAL=1',
    text: 'Every month on the last Friday',
  },
  {
    data: { optionType: 'MONTHLY_DURING_CERTAIN_WEEK', weekPositionInMonth: -1 },
    rule: 'FREQ=MONTHLY;BYSETPOS=-1;BYDAY=MO;WKST=MO;INTERVAL=1',
    text: 'Every month during Last week',
  },
  {
    data: { optionType: 'MONTHLY_X_TIMES', xTimes: 1 },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=1;WKST=MO;INTERVAL=1',
    text: '1 time per month',
  },
  {
    data: { optionType: 'MONTHLY_X_TIMES', xTimes: 4 },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=1;WKST=MO;INTERVAL=1',
    text: '4 times per month',
  },
  {
    data: { optionType: 'YEARLY_MONTH_OF_YEAR_ON_DAY', selectedMonths: [1, 3], onDay: 15 },
    rule: 'FREQ=YEARLY;BYMONTH=1,3;BYMONTHDAY=15;WKST=MO;INTERVAL=1',
    text: 'Every January and March on the 15th',
  },
  {
    data: { optionType: 'YEARLY_MONTH_OF_YEAR_ON_LAST_DAY', selectedMonths: [1, 3] },
    rule: 'FREQ=MONTHLY;BYMONTHDAY=28,29,30,31;BYSETPOS=-1;BYMONTH=1,3;WKST=MO;INTERVAL=1',
    text: 'Every January and March on last day',
  },
  {
    data: { optionType: 'YEARLY_MONTH_OF_YEAR_ON_LAST_DAY', selectedMonths: [1, 3], interval: 2 },
    rule: 'FREQ=YEARLY;BYMONTHDAY=-1;BYMONTH=1,3;WKST=MO;INTERVAL=2',
    text: 'Every 2 years in January and March on last day',
  },
  {
    data: {
      optionType: 'YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS',
      selectedMonths: [6],
      onDay: 1,
      endOnDay: 3,
    },
    rule: 'FREQ=YEARLY;BYMONTH=6;BYMONTHDAY=1;WKST=MO;INTERVAL=1',
    text: 'Every June between 1st and 3rd',
  },
  {
    data: { optionType: 'YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY', selectedMonths: [6], onDay: 20 },
    rule: 'FREQ=YEARLY;BYMONTH=6;BYMONTHDAY=20;WKST=MO;INTERVAL=1',
    text: 'Every June between 20th and last day of month',
  },
  {
    data: {
      optionType: 'YEARLY_MONTH_OF_YEAR_WEEK_DAYS',
      selectedMonths: [5, 11],
      selectedDays: [TU],
      dayPositionInMonth: 2,
      withInDays: 1,
    },
    rule: 'FREQ=YEARLY;BYMONTH=5,11;BYDAY=+2TU;WKST=MO;INTERVAL=1',
    text: 'Every May and November on the 2nd Tuesday Or within 1 Days after then',
  },
  {
    data: {
      optionType: 'YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK',
      selectedMonths: [1, 4, 7, 10],
      weekPositionInMonth: 1,
    },
    rule: 'FREQ=MONTHLY;BYMONTH=1,4,7,10;BYSETPOS=1;BYDAY=MO;WKST=MO;INTERVAL=1',
    text: 'Every January, April, July and October during First week',
  },
  {
    data: {
      optionType: 'YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK',
      selectedMonths: [1, 4],
      weekPositionInMonth: -1,
      interval: 3,
    },
    rule: 'FREQ=YEARLY;BYMONTH=1,4;BYDAY=-1MO;WKST=MO;INTERVAL=3',
    text: 'Every 3 years in January and April during Last week',
  },
  {
    data: { optionType: 'YEARLY_MONTH_OF_YEAR_X_TIMES', selectedMonths: [6], xTimes: 1 },
    rule: 'FREQ=YEARLY;BYMONTHDAY=1;BYMONTH=6;WKST=MO;INTERVAL=1',
    text: '1 time every June between 1st and last day of month',
  },
  {
    data: { optionType: 'YEARLY_MONTH_OF_YEAR_X_TIMES', selectedMonths: [6], xTimes: 2 },
    rule: 'FREQ=YEARLY;BYMONTHDAY=1;BYMONTH=6;WKST=MO;INTERVAL=1',
    text: '2 times every June between 1st and last day of month',
  },
  {
    data: { optionType: 'YEARLY_DURING_CERTAIN_WEEKS', weekNo: 10 },
    rule: 'FREQ=YEARLY;BYSETPOS=1;BYWEEKNO=10;WKST=MO;INTERVAL=1',
    text: 'Every year in week 10',
  },
  {
    data: { optionType: 'PERIODICALLY', interval: 3, withInDays: 0 },
    rule: 'FREQ=HOURLY;INTERVAL=3',
    text: 'Repeat 3 day(s) after completion.',
  },
])('$text', ({ data, rule, text }) => {
  const { recurrencePattern } = build(data);
  expect(recurrencePattern.rule).toBe(rule);
  expect(getMessageOfPattern(recurrencePattern)).toBe(text);
  expect(getMessageOfRecurringComponentData(user, complete(data))).toBe(text);

  const readBack = prepareDataForRecurringComponent(recurrencePattern, '2025-01-20', { id: 'task' }, null);
  expect(readBack).toMatchObject(complete(data));
  expect(build(readBack)).toEqual({ recurrencePattern });
});

test.each<{ readonly by: User; readonly data: RecurringComponentData; readonly rule: string }>([
  {
    by: userWith('SUN'),
    data: { optionType: 'MONTHLY_DURING_CERTAIN_WEEK', weekPositionInMonth: 2 },
    rule: 'FREQ=MONTHLY;BYSETPOS=2;BYDAY=SU;WKST=SU;INTERVAL=1',
  },
  {
    by: userWith('Sunday'),
    data: { optionType: 'MONTHLY_DURING_CERTAIN_WEEK', weekPositionInMonth: 2 },
    rule: 'FREQ=MONTHLY;BYSETPOS=2;WKST=MO;INTERVAL=1',
  },
  {
    by: userWith('SUN'),
    data: { optionType: 'DAILY', endType: 'END_UNTIL_DATE', endValue: '2025-01-31' },
    rule: 'FREQ=DAILY;WKST=SU;INTERVAL=1;UNTIL=20250131T000000Z',
  },
  {
    by: user,
    data: { optionType: 'WEEKLY_ANY_SELECTED_DAYS', selectedDays: [TU], weekStart: [SA] },
    rule: 'FREQ=WEEKLY;BYDAY=TU;WKST=SA;INTERVAL=1',
  },
  {
    by: user,
    data: { optionType: 'YEARLY_MONTH_OF_YEAR_ON_DAY', selectedMonths: [11, 2, 1], onDay: 5 },
    rule: 'FREQ=YEARLY;BYMONTH=1,2,11;BYMONTHDAY=5;WKST=MO;INTERVAL=1',
  },
])('the rule is $rule', ({ by, data, rule }) => {
  expect(build(data, by).recurrencePattern.rule).toBe(rule);
});

test.each<RecurringComponentData>([
  { optionType: undefined },
  { optionType: 'DAILY', start: undefined },
  { optionType: 'DAILY', interval: Number.NaN },
  { optionType: 'DAILY', endType: 'END_AFTER_N_OCCURRENCE', endValue: 0 },
  { optionType: 'DAILY', endType: 'END_UNTIL_DATE', endValue: 'soon' },
  { optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_ON_DAY', onDay: 32 },
  { optionType: 'MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS', onDay: 20, endOnDay: 10 },
  { optionType: 'MONTHLY_CERTAIN_WEEK_DAYS', selectedDays: [], dayPositionInMonth: 1 },
])('no pattern is built from $optionType', (data) => {
  expect(build(data)).toEqual({ error: 'data integrity error.', recurrencePattern: {} });
  expect(getMessageOfRecurringComponentData(user, complete(data))).toBeNull();
  expect(build({ optionType: 'DAILY' }, userWith()).error).toBe('data integrity error.');
});

test('a new recurrence is daily and has the time maps of its task', () => {
  const task = {
    id: 'task',
    zentConfig: { timeMapIds: ['own'] },
    inheritedConfigs: { timeMapIds: ['inherited'], timeMapOperation: 'OR' as const },
  };
  expect(prepareDataForRecurringComponent(null, '2025-01-20', task, { id: 'default' })).toEqual({
    optionType: 'DAILY',
    endType: 'NO_END',
    start: '2025-01-20',
    interval: 1,
    ignoreMissed: true,
    ignoreUnscheduled: true,
    timeMapIds: ['own'],
    inheritedTimeMapIds: ['inherited'],
    defaultTimeMap: ['default'],
    timeMapOperation: null,
    inheritedTimeMapOperation: 'OR',
  });
  expect(prepareDataForRecurringComponent(null, '2025-01-20', null, null)).toEqual({});
});

test('editing a series west of Greenwich leaves its last date alone', () => {
  setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone: 'America/Los_Angeles' });
  const pattern = { optionType: 'DAILY', rule: 'FREQ=DAILY;INTERVAL=1;UNTIL=20250131T000000Z' };
  const data = prepareDataForRecurringComponent(pattern, '2025-01-20', { id: 'task' }, null);
  expect(data.endValue).toBe('2025-01-31');
  expect(build(data).recurrencePattern.rule).toContain('UNTIL=20250131');
  setStartOfTheWeek({ startDayOfWeek: 'SUN', timezone: 'Europe/Berlin' });
});

test.each([{}, { rule: 'FREQ=DAILY;EVERY=2', optionType: 'DAILY' }])('%o has no sentence', (pattern) => {
  expect(getMessageOfPattern(pattern)).toBeUndefined();
});
