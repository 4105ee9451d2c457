import { getRRuleDateProperty, type recurrenceRules } from '@/core/dates';
import type { RecurrencePattern, TimeMapOperation, User } from '@/core/documents';
import { RecurringEndType, RecurringOptionTypes } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';

/** Monday is 0. A position, if any, counts within the month: the second Monday, or with -1 the last. */
export type Weekday = recurrenceRules.Weekday;

/** What the recurrence wizard shows and sends. Which fields count depends on the option type. */
export interface RecurringComponentData {
  /** "YYYY-MM-DD", the first day of the series. */
  readonly start?: string;
  readonly endType?: RecurringEndType;
  /** A number of occurrences, or the last date as "YYYY-MM-DD". */
  readonly endValue?: number | string;
  readonly optionType?: RecurringOptionTypes;
  /** Days, weeks, months or years from one occurrence to the next; the days after completion. */
  readonly interval?: number;
  /** Sessions in each occurrence. */
  readonly xTimes?: number;
  readonly selectedDays?: readonly Weekday[];
  /** On which day the week begins that the sessions of a week share. The wizard sends a list of one. */
  readonly weekStart?: Weekday | readonly Weekday[];
  readonly onDay?: number;
  readonly endOnDay?: number;
  /** Which of the month's Mondays, and so on, and which week of the month. -1 is the last. */
  readonly dayPositionInMonth?: number;
  readonly weekPositionInMonth?: number;
  /** For how many more days a session can be done. */
  readonly withInDays?: number;
  /** January is 1. */
  readonly selectedMonths?: readonly number[];
  readonly weekNo?: number;
  readonly ignoreMissed?: boolean;
  readonly ignoreUnscheduled?: boolean;
  readonly timeMapIds?: readonly string[];
  readonly inheritedTimeMapIds?: readonly string[];
  /** At most one. */
  readonly defaultTimeMap?: readonly string[];
  readonly timeMapOperation?: TimeMapOperation | null;
  readonly inheritedTimeMapOperation?: TimeMapOperation | null;
}

/** The wizard's number fields can be empty, which it sends as not a number. */
const isMissing = (value: number | string | undefined): boolean => !value;

export const isValidDayOfMonth = (day: number | undefined): day is number =>
  Number.isInteger(day) && Number(day) >= 1 && Number(day) <= 31;

type OptionTable<Value> = Readonly<Partial<Record<RecurringOptionTypes, Value>>>;
type Check = (data: RecurringComponentData) => boolean;

const hasDay: Check = ({ onDay }) => isValidDayOfMonth(onDay);

const checks: OptionTable<Check> = {
  MONTHLY_CERTAIN_DAY_NUMBER_ON_DAY: hasDay,
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY: hasDay,
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS: ({ onDay, endOnDay }) =>
    isValidDayOfMonth(onDay) && isValidDayOfMonth(endOnDay) && onDay <= endOnDay,
  MONTHLY_CERTAIN_WEEK_DAYS: ({ selectedDays, dayPositionInMonth }) =>
    Boolean(selectedDays?.length) && !isMissing(dayPositionInMonth),
  MONTHLY_DURING_CERTAIN_WEEK: ({ weekPositionInMonth }) => !isMissing(weekPositionInMonth),
  YEARLY_DURING_CERTAIN_WEEKS: ({ weekNo }) => !isMissing(weekNo),
};

/** The text of the error, or no value where a pattern can be built. */
export function checkDataValidity(
  data: RecurringComponentData | null | undefined,
  startDayOfWeek: string | null | undefined,
  user: User | null | undefined,
): string | undefined {
  const { errorDataIntegrity } = ServiceMessages;
  if (!data?.start || !data.optionType || isMissing(data.interval)) return errorDataIntegrity;
  const isValid = checks[data.optionType]?.(data) ?? true;
  return startDayOfWeek && user && hasEnd(data) && isValid ? undefined : errorDataIntegrity;
}

function hasEnd(data: RecurringComponentData): boolean {
  if (data.endType === RecurringEndType.END_AFTER_N_OCCURRENCE) return !isMissing(data.endValue);
  const { until } = getEndProps(data);
  // No rule can be written for a date that can't be read.
  return !until || !Number.isNaN(until.getTime());
}

export interface EndProps {
  readonly count?: number;
  /** Midnight UTC of the last date. */
  readonly until?: Date;
}

export function getEndProps({ endType, endValue }: RecurringComponentData): EndProps {
  if (endType === RecurringEndType.END_AFTER_N_OCCURRENCE) return { count: Number(endValue) };
  if (endType === RecurringEndType.END_UNTIL_DATE) return { until: getRRuleDateProperty(endValue) };
  return {};
}

type Window = (data: RecurringComponentData) => number | undefined;

const days =
  (count: number): Window =>
  () =>
    count;
const betweenDays: Window = ({ onDay = 0, endOnDay = 0 }) => endOnDay - onDay + 1;
const withInDaysAfter: Window = ({ withInDays = -1 }) => (withInDays >= 0 ? withInDays + 1 : undefined);

/** For how many days a session can be done. The types left out go on to the end of the month. */
const windows: OptionTable<Window> = {
  DAILY: days(1),
  DAILY_EVERY_SELECTED_DAYS: days(1),
  WEEKLY_EVERY_SELECTED_DAYS: days(1),
  WEEKLY_ANY_SELECTED_DAYS: days(7),
  MONTHLY_CERTAIN_DAY_NUMBER_ON_DAY: days(1),
  MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY: days(1),
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS: betweenDays,
  MONTHLY_CERTAIN_WEEK_DAYS: withInDaysAfter,
  MONTHLY_DURING_CERTAIN_WEEK: days(7),
  YEARLY_MONTH_OF_YEAR_ON_DAY: days(1),
  YEARLY_MONTH_OF_YEAR_ON_LAST_DAY: days(1),
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS: betweenDays,
  YEARLY_MONTH_OF_YEAR_WEEK_DAYS: withInDaysAfter,
  YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK: days(7),
  YEARLY_DURING_CERTAIN_WEEKS: days(7),
  PERIODICALLY: withInDaysAfter,
};

const typesWithTimes: readonly (string | undefined)[] = [
  RecurringOptionTypes.DAILY,
  RecurringOptionTypes.DAILY_EVERY_SELECTED_DAYS,
  RecurringOptionTypes.WEEKLY_EVERY_SELECTED_DAYS,
  RecurringOptionTypes.WEEKLY_ANY_SELECTED_DAYS,
  RecurringOptionTypes.MONTHLY_X_TIMES,
  RecurringOptionTypes.YEARLY_MONTH_OF_YEAR_X_TIMES,
];

/** What of the pattern follows from the option type. */
export function fillFixedAndCalculableValue(
  data: RecurringComponentData,
): Pick<RecurrencePattern, 'xTimes' | 'sessionWindow'> {
  const { optionType, xTimes } = data;
  const sessionWindow = optionType && windows[optionType]?.(data);
  return {
    xTimes: (typesWithTimes.includes(optionType) && xTimes) || 1,
    ...(sessionWindow !== undefined && { sessionWindow }),
  };
}
