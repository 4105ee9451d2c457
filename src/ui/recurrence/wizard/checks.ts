import { RecurringEndType, RecurringOptionTypes } from '@/core/vocabulary';
import {
  type Entered,
  getOptionsOfTab,
  getWizardPage,
  MONTHLY_TYPE,
  type NumberField,
  RECURRING_TYPE_TAB_INDEX,
  toNumber,
  type ValidationMessage,
  VK,
  type WizardPage,
  type WizardState,
} from './state';

interface Check extends ValidationMessage {
  readonly passes: (state: WizardState) => boolean;
}

const isBetween = (value: Entered, least: number, most: number): boolean =>
  toNumber(value) >= least && toNumber(value) <= most;

const range = (key: NumberField & Check['key'], least: number, most: number, text: string): Check => ({
  key,
  text,
  passes: (state) => isBetween(state[key], least, most),
});

const wrongDay = 'The day of the month is incorrect.';

const occurrences = range(VK.DATE_RANGE_END_AFTER, 1, 1000, 'The min occurrence is 1 and maximum is 1000');
const interval = range(VK.INTERVAL, 1, 1000, 'Minimum repeat is 1, and maximum is 1000.');
const perDay = range(VK.X_TIMES, 1, 3, 'The maximum repeat per day is 3.');
const perMonth = range(VK.X_TIMES, 1, 15, 'The task can repeat between 1 to 15 times a month.');
const day = range(VK.ON_DAY, 1, 31, wrongDay);
const bufferInMonth = range(VK.WITH_IN_DAYS, 0, 31, wrongDay);
const bufferAfterCompletion = range(VK.WITH_IN_DAYS, 0, 1000, 'Minimum repeat is 1, and maximum is 1000');
const weekNumber = range(VK.WEEK_NO, 1, 53, 'The week number is incorrect.');
const perWeek: Check = {
  key: VK.X_TIMES,
  text: 'The maximum repeat per week should not exceed the number of selected days.',
  passes: ({ xTimes, selectedDays }) => isBetween(xTimes, 1, selectedDays.length),
};
const dayRange: Check = {
  key: VK.ON_DAY_END_ON_DAY,
  text: wrongDay,
  passes: ({ onDay, endOnDay }) => isBetween(onDay, 1, 31) && isBetween(endOnDay, toNumber(onDay), 31),
};
const someMonth: Check = {
  key: VK.WEEK_NO,
  text: 'Select a month before moving to the next step.',
  passes: ({ selectedMonths }) => selectedMonths.length > 0,
};
const someDay: Check = {
  key: VK.SELECTED_DAYS,
  text: 'Select a day before moving to the next step.',
  passes: ({ selectedDays }) => selectedDays.length > 0,
};

const checksOfPages: Readonly<Record<WizardPage, (state: WizardState) => readonly (Check | false)[]>> = {
  dateRange: ({ endType }) => [endType === RecurringEndType.END_AFTER_N_OCCURRENCE && occurrences],
  daily: ({ optionType }) => [perDay, interval, optionType !== RecurringOptionTypes.DAILY && someDay],
  weekly: ({ optionType }) =>
    optionType === RecurringOptionTypes.WEEKLY_ANY_SELECTED_DAYS
      ? [perWeek, interval]
      : [perDay, interval, someDay],
  months: ({ optionType }) => [
    interval,
    optionType === RecurringOptionTypes.YEARLY_DURING_CERTAIN_WEEKS ? weekNumber : someMonth,
  ],
  kind: ({ monthlyRadioType }) => [monthlyRadioType === MONTHLY_TYPE.TYPE4 && perMonth],
  dayNumbers({ optionType, tabIndexValue }) {
    const { onDay, betweenDays, betweenDayAndLastDay } = getOptionsOfTab(tabIndexValue);
    return [
      tabIndexValue === RECURRING_TYPE_TAB_INDEX.MONTHLY && interval,
      (optionType === onDay || optionType === betweenDayAndLastDay) && day,
      optionType === betweenDays && dayRange,
    ];
  },
  weekdays: () => [bufferInMonth],
  certainWeek: () => [],
  periodically: () => [interval, bufferAfterCompletion],
  bestTimes: () => [],
};

/**
 * Only what the user can put right is checked: the fields on screen whose option is chosen. A message keeps its
 * place for as long as it holds, so the one on show isn't pushed away by a later one.
 */
export function getValidationMessages(state: WizardState): ValidationMessage[] {
  const failed = checksOfPages[getWizardPage(state)](state).flatMap((check) =>
    check && !check.passes(state) ? { key: check.key, text: check.text } : [],
  );
  const keys = new Set([...state.validationMessages, ...failed].map(({ key }) => key));
  return [...keys].flatMap((key) => failed.filter((message) => message.key === key));
}
