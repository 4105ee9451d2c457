import { enter, kind, next, option, runWizard, tab } from '@tests/support/wizard';
import { expect, test } from 'vitest';
import { recurrenceRules } from '@/core/dates';
import type { RecurringComponentData } from '@/model/recurrence/wizardData';
import type { WizardAction } from './reducer';
import { getFinalRecurringPatternObject, getWizardPage } from './state';

const { MO, WE, FR } = recurrenceRules.RRule;
const back: WizardAction = { type: 'back' };
const march: WizardAction = { type: 'toggleMonth', month: 3 };
const endAfter: WizardAction = { type: 'endType', endType: 'END_AFTER_N_OCCURRENCE', today: '2026-06-10' };
const endBy: WizardAction = { type: 'endType', endType: 'END_UNTIL_DATE', today: '2026-06-10' };
const day = (name: string): WizardAction => ({ type: 'toggleDay', name });
const dayNumbers = [next, tab('MONTHLY'), next];
const between = [...dayNumbers, option('MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS')];
const weekdays = [next, tab('MONTHLY'), kind('TYPE2'), next];
const byWeek = [next, tab('YEARLY'), option('YEARLY_DURING_CERTAIN_WEEKS')];
const storedDaily: RecurringComponentData = { optionType: 'DAILY' };

const interval = 'Minimum repeat is 1, and maximum is 1000.';
const wrongDay = 'The day of the month is incorrect.';
const perWeek = 'The maximum repeat per week should not exceed the number of selected days.';
const perDay = 'The maximum repeat per day is 3.';
const noMonth = 'Select a month before moving to the next step.';
const noDay = 'Select a day before moving to the next step.';

test.each<[string, WizardAction[], string[], RecurringComponentData?]>([
  [
    '1001 occurrences',
    [endAfter, enter('dateRangeEndAfter', '1001')],
    ['The min occurrence is 1 and maximum is 1000'],
  ],
  ['a wrong count that is left', [endAfter, enter('dateRangeEndAfter', '0'), endBy], []],
  ['an empty interval', [next, enter('interval', '')], [interval]],
  ['two wrong fields', [next, enter('interval', '0'), enter('xTimes', '4')], [interval, perDay]],
  [
    'a wrong interval that stays on screen',
    [next, enter('interval', '0'), option('DAILY_EVERY_SELECTED_DAYS')],
    [interval],
  ],
  ['another tab', [next, enter('xTimes', '4'), tab('PERIODICALLY')], []],
  ['every selected day of none', [next, option('DAILY_EVERY_SELECTED_DAYS')], [noDay], storedDaily],
  ['any day of none', [next, tab('WEEKLY')], [perWeek], storedDaily],
  ['any day of one', [next, tab('WEEKLY'), day('Mon')], [], storedDaily],
  ['weekly on none', [next, tab('WEEKLY'), option('WEEKLY_EVERY_SELECTED_DAYS')], [noDay], storedDaily],
  ['7 times in 6 days', [next, tab('WEEKLY'), enter('xTimes', '7'), day('Mon')], [perWeek]],
  [
    '4 times on every day',
    [next, tab('WEEKLY'), enter('xTimes', '4'), option('WEEKLY_EVERY_SELECTED_DAYS')],
    [perDay],
  ],
  [
    '16 times a month',
    [next, tab('MONTHLY'), kind('TYPE4'), enter('xTimes', '16')],
    ['The task can repeat between 1 to 15 times a month.'],
  ],
  [
    'a wrong count of a kind that is left',
    [next, tab('MONTHLY'), kind('TYPE4'), enter('xTimes', '16'), kind('TYPE3')],
    [],
  ],
  ['day 32', [...dayNumbers, enter('onDay', '32')], [wrongDay]],
  ['days 10 to 5', [...between, enter('onDay', '10'), enter('endOnDay', '5')], [wrongDay]],
  ['days 10 to 10', [...between, enter('onDay', '10'), enter('endOnDay', '10')], []],
  ['no buffer days', [...weekdays, enter('withInDays', '0')], []],
  [
    'a buffer from another tab',
    [next, tab('PERIODICALLY'), enter('withInDays', '40'), ...weekdays.slice(1)],
    [wrongDay],
  ],
  [
    'a buffer of 1001',
    [next, tab('PERIODICALLY'), enter('withInDays', '1001')],
    ['Minimum repeat is 1, and maximum is 1000'],
  ],
  ['no month', [next, tab('YEARLY')], [noMonth]],
  ['a week instead of months', byWeek, []],
  ['week 54', [...byWeek, enter('weekNo', '54')], ['The week number is incorrect.']],
  ['back to no month', [...byWeek, option('YEARLY_MONTH_OF_YEAR_ON_DAY')], [noMonth]],
])('messages for %s', (_name, actions, messages, stored) => {
  expect(runWizard(actions, stored).validationMessages.map(({ text }) => text)).toEqual(messages);
});

test.each<[WizardAction[], string]>([
  [[tab('MONTHLY')], 'kind dayNumbers bestTimes'],
  [[tab('MONTHLY'), kind('TYPE3')], 'kind certainWeek bestTimes'],
  [[tab('MONTHLY'), kind('TYPE4')], 'kind bestTimes'],
  [[tab('YEARLY'), march], 'months kind dayNumbers bestTimes'],
  [[tab('MONTHLY'), kind('TYPE4'), tab('YEARLY'), march], 'months kind bestTimes'],
  [byWeek.slice(1), 'months bestTimes'],
])('Next and Back take the same way: %j', (choices, way) => {
  const pages = way.split(' ');
  const pageAfter = (presses: WizardAction[]) => getWizardPage(runWizard([next, ...choices, ...presses]));
  const forth = pages.slice(1).map(() => next);
  expect(pages.map((_page, index) => pageAfter(forth.slice(0, index)))).toEqual(pages);
  expect(pages.map((_page, index) => pageAfter([...forth, ...Array(index + 1).fill(back)]))).toEqual(
    ['dateRange', ...pages.slice(0, -1)].reverse(),
  );
});

const fromWednesday: RecurringComponentData = {
  optionType: 'WEEKLY_ANY_SELECTED_DAYS',
  selectedDays: [MO, FR],
  weekStart: WE,
};

test.each<[string, WizardAction[], RecurringComponentData, RecurringComponentData?]>([
  ['a fraction', [next, enter('interval', '2.5'), enter('interval', '2.5x')], { interval: 2 }],
  ['Arabic digits', [next, enter('interval', '١٢')], { interval: 12 }],
  ['an end date that was never picked', [endAfter, endBy], { endValue: '2026-06-10' }],
  [
    'an end date of a series that starts later',
    [{ type: 'set', values: { start: '2026-06-20' } }, endBy],
    { endValue: '2026-06-20' },
  ],
  [
    'a start after the proposed end',
    [endBy, { type: 'set', values: { start: '2026-06-20' } }],
    { endValue: '2026-06-20' },
  ],
  [
    'an end before the start',
    [endBy, { type: 'set', values: { dateRangeEndBy: '2026-06-01' } }],
    { endValue: '2026-06-10' },
  ],
  ['a count that was left', [endAfter, enter('dateRangeEndAfter', '9'), endBy, endAfter], { endValue: 1 }],
  ['a stored week', [next, day('Mon')], { weekStart: [WE], selectedDays: [FR] }, fromWednesday],
  [
    'a turned week',
    [next, { type: 'rotateLeft' }, { type: 'rotateRight' }, { type: 'rotateRight' }, { type: 'rotateRight' }],
    { weekStart: [MO] },
    fromWednesday,
  ],
  ['weekdays without a day', weekdays, { selectedDays: [recurrenceRules.RRule.SU] }, storedDaily],
  ['months', [next, tab('YEARLY'), march, { type: 'toggleMonth', month: 1 }], { selectedMonths: [3, 1] }],
  [
    'a kind from the Monthly tab',
    [next, tab('MONTHLY'), kind('TYPE2'), tab('YEARLY'), march, next],
    { optionType: 'YEARLY_MONTH_OF_YEAR_WEEK_DAYS' },
  ],
  [
    'a flag of a periodic task',
    [next, tab('PERIODICALLY'), { type: 'toggleFlag', flag: 'ignoreMissed' }],
    { ignoreMissed: false, withInDays: 1 },
  ],
  [
    'a buffer ticked after a typed 0',
    [next, tab('PERIODICALLY'), enter('withInDays', '0'), { type: 'toggleBuffer' }],
    { withInDays: 1 },
  ],
])('what is sent for %s', (_name, actions, sent, stored) => {
  expect(getFinalRecurringPatternObject(runWizard(actions, stored))).toMatchObject(sent);
});
