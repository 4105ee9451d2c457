import { getFullNameWeekDays, getWeekDays, recurrenceRules } from '@/core/dates';
import { RecurringEndType, RecurringOptionTypes } from '@/core/vocabulary';
import type { RecurringComponentData, Weekday } from '@/model/recurrence/wizardData';

export const WIZARD_STEPS = { DATE_RANGE: 0, FREQUENCY: 1, BEST_TIMES: 2 } as const;

export const RECURRING_TYPE_TAB_INDEX = {
  DAILY: 0,
  WEEKLY: 1,
  MONTHLY: 2,
  YEARLY: 3,
  PERIODICALLY: 4,
} as const;

/** By day numbers, by weekdays, during a week, or so many times a month. */
export const MONTHLY_TYPE = { TYPE1: 'TYPE1', TYPE2: 'TYPE2', TYPE3: 'TYPE3', TYPE4: 'TYPE4' } as const;
export type MonthlyType = keyof typeof MONTHLY_TYPE;

/** What a message is about. Each holds one at most. */
export const VK = {
  DATE_RANGE_END_AFTER: 'dateRangeEndAfter',
  INTERVAL: 'interval',
  X_TIMES: 'xTimes',
  ON_DAY: 'onDay',
  ON_DAY_END_ON_DAY: 'onDayEndOnDay',
  WITH_IN_DAYS: 'withInDays',
  WEEK_NO: 'weekNo',
  YEARLY_BASED_ON_MONTHS: 'yearlyBasedOnMonths',
  SELECTED_DAYS: 'selectedDays',
} as const;

export interface ValidationMessage {
  readonly key: (typeof VK)[keyof typeof VK];
  readonly text: string;
}

/** What was typed stays a text until it is checked or sent. */
export type Entered = number | string;

export type NumberField =
  'dateRangeEndAfter' | 'interval' | 'xTimes' | 'onDay' | 'endOnDay' | 'withInDays' | 'weekNo';

export interface WizardState extends Readonly<Record<NumberField, Entered>> {
  readonly activeStep: number;
  /** 0 is the choice of the kind, 1 its details. */
  readonly monthlyInnerStep: number;
  /** 0 is the choice of months or a week, 1 that of the kind, 2 its details. */
  readonly yearlyInnerStep: number;
  /** "YYYY-MM-DD", as is the end date. */
  readonly start: string;
  readonly endType: RecurringEndType;
  readonly dateRangeEndBy: string | undefined;
  readonly tabIndexValue: number;
  readonly optionType: RecurringOptionTypes;
  readonly monthlyRadioType: MonthlyType;
  /** Short names as listed. The first begins the week over which a weekly count runs. */
  readonly weekDays: readonly string[];
  /** Short or full names. */
  readonly selectedDays: readonly string[];
  /** 1 to 4, or -1 for the last. */
  readonly dayPositionInMonth: number;
  readonly weekPositionInMonth: number;
  /** January is 1. In the order of ticking. */
  readonly selectedMonths: readonly number[];
  readonly ignoreUnscheduled: boolean;
  readonly ignoreMissed: boolean;
  /** The oldest first. */
  readonly validationMessages: readonly ValidationMessage[];
}

const { DAILY, WEEKLY, MONTHLY, YEARLY, PERIODICALLY } = RECURRING_TYPE_TAB_INDEX;

const monthlyOptions = {
  onDay: RecurringOptionTypes.MONTHLY_CERTAIN_DAY_NUMBER_ON_DAY,
  betweenDays: RecurringOptionTypes.MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS,
  betweenDayAndLastDay: RecurringOptionTypes.MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY,
  onLastDay: RecurringOptionTypes.MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY,
  TYPE2: RecurringOptionTypes.MONTHLY_CERTAIN_WEEK_DAYS,
  TYPE3: RecurringOptionTypes.MONTHLY_DURING_CERTAIN_WEEK,
  TYPE4: RecurringOptionTypes.MONTHLY_X_TIMES,
};

type OptionsByRole = Readonly<Record<keyof typeof monthlyOptions, RecurringOptionTypes>>;

const yearlyOptions: OptionsByRole = {
  onDay: RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_ON_DAY,
  betweenDays: RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS,
  betweenDayAndLastDay: RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY,
  onLastDay: RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_ON_LAST_DAY,
  TYPE2: RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_WEEK_DAYS,
  TYPE3: RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK,
  TYPE4: RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_X_TIMES,
};

/** The Monthly and the Yearly tab offer the same choices under types of their own. */
export const getOptionsOfTab = (tab: number): OptionsByRole =>
  tab === MONTHLY ? monthlyOptions : yearlyOptions;

export function isByDayNumber(option: RecurringOptionTypes, tab: number): boolean {
  const { onDay, betweenDays, betweenDayAndLastDay, onLastDay } = getOptionsOfTab(tab);
  return [onDay, betweenDays, betweenDayAndLastDay, onLastDay].includes(option);
}

export function getKindOfOption(option: RecurringOptionTypes, tab: number): MonthlyType {
  const { TYPE1, TYPE2, TYPE3, TYPE4 } = MONTHLY_TYPE;
  return [TYPE2, TYPE3, TYPE4].find((kind) => getOptionsOfTab(tab)[kind] === option) ?? TYPE1;
}

/** The name of each type begins with that of its tab. */
const getTabOfOption = (option: RecurringOptionTypes): number =>
  Object.entries(RECURRING_TYPE_TAB_INDEX).find(([name]) => option.startsWith(name))?.[1] ?? DAILY;

export type WizardPage =
  | 'dateRange'
  | 'daily'
  | 'weekly'
  | 'months'
  | 'kind'
  | 'dayNumbers'
  | 'weekdays'
  | 'certainWeek'
  | 'periodically'
  | 'bestTimes';

const detailPages = { TYPE1: 'dayNumbers', TYPE2: 'weekdays', TYPE3: 'certainWeek', TYPE4: 'kind' } as const;

export function getWizardPage(state: WizardState): WizardPage {
  const { activeStep, tabIndexValue: tab } = state;
  if (activeStep === WIZARD_STEPS.DATE_RANGE) return 'dateRange';
  if (activeStep === WIZARD_STEPS.BEST_TIMES) return 'bestTimes';
  if (tab === DAILY) return 'daily';
  if (tab === WEEKLY) return 'weekly';
  if (tab === PERIODICALLY) return 'periodically';
  if (tab === YEARLY && state.yearlyInnerStep === 0) return 'months';
  const isChoosingKind = tab === MONTHLY ? state.monthlyInnerStep === 0 : state.yearlyInnerStep === 1;
  return isChoosingKind ? 'kind' : detailPages[state.monthlyRadioType];
}

export const toNumber = (value: Entered): number => Number.parseInt(String(value), 10);

export const isSameWeekday = (a: string, b: string): boolean =>
  getFullNameWeekDays(a) === getFullNameWeekDays(b);

export const isDaySelected = ({ selectedDays }: WizardState, name: string): boolean =>
  selectedDays.some((day) => isSameWeekday(day, name));

/** Rules count their weekdays from Monday. */
const ruleDayNames = getWeekDays(1);

const toRuleWeekday = (name: string): Weekday =>
  new recurrenceRules.Weekday(ruleDayNames.findIndex((day) => isSameWeekday(day, name)));

/** The user's week. A count over any days of the week keeps the week that it was stored with. */
export function getListedWeekDays(option: RecurringOptionTypes, stored: RecurringComponentData): string[] {
  const [weekStart] = [stored.weekStart].flat();
  return weekStart && option === RecurringOptionTypes.WEEKLY_ANY_SELECTED_DAYS
    ? getWeekDays(weekStart.weekday, ruleDayNames)
    : getWeekDays();
}

export function openWizard(stored: RecurringComponentData, isNew: boolean, today: string): WizardState {
  const { optionType = RecurringOptionTypes.DAILY, endType = RecurringEndType.NO_END, endValue } = stored;
  const tabIndexValue = getTabOfOption(optionType);
  const weekDays = getListedWeekDays(optionType, stored);
  const storedDays = stored.selectedDays?.flatMap(
    ({ weekday }) => getFullNameWeekDays(ruleDayNames[weekday]) ?? [],
  );
  return {
    activeStep: WIZARD_STEPS.DATE_RANGE,
    monthlyInnerStep: 0,
    yearlyInnerStep: 0,
    start: stored.start || today,
    endType,
    dateRangeEndAfter: (endType === RecurringEndType.END_AFTER_N_OCCURRENCE && endValue) || '',
    dateRangeEndBy: endType === RecurringEndType.END_UNTIL_DATE ? String(endValue) : undefined,
    tabIndexValue,
    optionType,
    monthlyRadioType: getKindOfOption(optionType, tabIndexValue),
    interval: stored.interval || 1,
    xTimes: stored.xTimes || 1,
    onDay: stored.onDay || 1,
    endOnDay: stored.endOnDay || 1,
    withInDays: stored.withInDays || 0,
    weekNo: stored.weekNo || 1,
    weekDays,
    selectedDays: storedDays ?? (isNew ? weekDays : []),
    dayPositionInMonth: stored.dayPositionInMonth || 1,
    weekPositionInMonth: stored.weekPositionInMonth || 1,
    selectedMonths: stored.selectedMonths ?? [],
    ignoreUnscheduled: stored.ignoreUnscheduled ?? false,
    ignoreMissed: stored.ignoreMissed ?? false,
    validationMessages: [],
  };
}

/** The choices as the rules take them. The time maps are the task's, and are added by the caller. */
export function getFinalRecurringPatternObject(state: WizardState): RecurringComponentData {
  const { start, endType, optionType, dayPositionInMonth, weekPositionInMonth, selectedMonths } = state;
  return {
    start,
    endType,
    endValue:
      endType === RecurringEndType.END_UNTIL_DATE ? state.dateRangeEndBy : toNumber(state.dateRangeEndAfter),
    optionType,
    interval: toNumber(state.interval),
    xTimes: toNumber(state.xTimes),
    selectedDays: state.selectedDays.map(toRuleWeekday),
    weekStart: state.weekDays.slice(0, 1).map(toRuleWeekday),
    onDay: toNumber(state.onDay),
    endOnDay: toNumber(state.endOnDay),
    dayPositionInMonth,
    weekPositionInMonth,
    withInDays: toNumber(state.withInDays),
    selectedMonths,
    weekNo: toNumber(state.weekNo),
    ignoreUnscheduled: state.ignoreUnscheduled,
    ignoreMissed: state.ignoreMissed,
  };
}
