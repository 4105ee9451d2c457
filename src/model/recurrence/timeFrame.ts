import {
  convertToValidDateFormat,
  type DateTime,
  getEndOfDay,
  getMomentForDate,
  getStartOfDay,
  ONE_DAY,
} from '@/core/dates';
import { startOf } from '@/core/dates/days';
import type { Plan, RecurrencePattern, SessionException, SessionId, SuggestionInfo } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { RecurringOptionTypes } from '@/core/vocabulary';
import { getRule, listWeekdays } from './rule';

type MaybeException = SessionException | null | undefined;
type MaybePlan = Plan | null | undefined;
type MaybePattern = RecurrencePattern | null | undefined;

const {
  MONTHLY_X_TIMES,
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY,
  YEARLY_MONTH_OF_YEAR_X_TIMES,
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY,
} = RecurringOptionTypes;

/** Their sessions can be done until the month is over. */
const monthLongTypes: readonly (string | undefined)[] = [
  MONTHLY_X_TIMES,
  MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY,
  YEARLY_MONTH_OF_YEAR_X_TIMES,
  YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY,
];

const isMonthLong = (pattern: MaybePattern) => monthLongTypes.includes(pattern?.optionType);
const getDaysOfWindow = (pattern: MaybePattern) => pattern?.sessionWindow || 1;

/** The last millisecond in which the session can be done. Moving its first day leaves the end where it is. */
function getEnd({ start }: SessionId, exception: MaybeException, plan: MaybePlan): DateTime {
  if (exception?.end) return getEndOfDay(exception.end);
  const pattern = plan?.recurrencePattern;
  const firstDay = getMomentForDate(start ?? null);
  return isMonthLong(pattern)
    ? firstDay.endOf('month')
    : firstDay.add(getDaysOfWindow(pattern) - 1, 'day').endOf('day');
}

/** The only weekdays on which the plan's sessions may lie, 0 being Sunday. Empty where any will do. */
export function getAllowedWeekdays({ recurrencePattern: pattern }: Plan): readonly number[] {
  const rule = pattern?.onAnySelectedDays ? getRule(pattern) : undefined;
  return rule ? listWeekdays(rule.parts).map(({ weekday }) => (weekday + 1) % 7) : noItems;
}

/** Of the sessions that can still be done on the given day, the earliest day on which one can begin. */
export const getEarliestOpenStart = (day: number, pattern: MaybePattern): number =>
  isMonthLong(pattern) ? startOf(day, 'month', 0) : day - getDaysOfWindow(pattern) + 1;

/** In epoch milliseconds, or the last day as text. */
export function getEndOfSession(
  id: SessionId,
  exception: MaybeException,
  plan: MaybePlan,
  asDate: true,
): string;
export function getEndOfSession(
  id: SessionId,
  exception: MaybeException,
  plan: MaybePlan,
  asDate?: false,
): number;
export function getEndOfSession(id: SessionId, exception: MaybeException, plan: MaybePlan, asDate = false) {
  const end = getEnd(id, exception, plan);
  return asDate ? convertToValidDateFormat(end) : end.valueOf();
}

/** When a session can be done. The instants are in epoch milliseconds. */
export interface SessionTimeFrame {
  readonly planStart: number;
  readonly planEnd: number;
  readonly planStartDate: string;
  readonly planEndDate: string;
  /** The user or a suggestion chose the first or the last day. */
  readonly hasExplicitTimeFrame: boolean;
  /** Only of a session that is among the suggestions. */
  readonly triage?: boolean;
  readonly suggestionEdited?: boolean;
  readonly showTriage?: boolean;
  readonly suggestedDate?: number | string;
}

export function getStartAndEndDateAndEpochOfSession(
  id: SessionId,
  exception: MaybeException,
  plan: MaybePlan,
): SessionTimeFrame {
  const first = getStartOfDay(exception?.deferredDate || (id.start ?? null));
  const end = getEnd(id, exception, plan);
  return {
    planStart: first.valueOf(),
    planEnd: end.valueOf(),
    planStartDate: convertToValidDateFormat(first),
    planEndDate: convertToValidDateFormat(end),
    hasExplicitTimeFrame: Boolean(exception?.deferredDate || exception?.end),
    ...(exception?.schedulingOutcome?.hot && describeSuggestion(exception, end.valueOf())),
  };
}

function describeSuggestion({ schedulingOutcome, suggestionInfo }: SessionException, planEnd: number) {
  const { triage, suggestionEdited, competitors, suggestedDate } = schedulingOutcome ?? {};
  return {
    triage: Boolean(triage),
    suggestionEdited: Boolean(suggestionEdited),
    showTriage: Boolean(competitors?.length),
    ...(triage
      ? { suggestedDate: planEnd }
      : suggestedDate && !isDeScheduledItem(suggestionInfo) && { suggestedDate }),
  };
}

/** The server has been changing its suggestion again and again for more than a week. */
export function isDeScheduledItem(info: SuggestionInfo | null | undefined): boolean {
  const { updatedTimes = 0, updatedAt, createdAt } = info ?? {};
  return updatedTimes > 5 && Boolean(updatedAt && createdAt && updatedAt - createdAt > 7 * ONE_DAY);
}
