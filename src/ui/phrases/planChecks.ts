import {
  type DateInput,
  isBeforeDate,
  isBeforeNow,
  isBeforeToday,
  isSameDate,
  isValidDate,
} from '@/core/dates';
import { AlertMessages } from '@/core/rest/messages';

export interface PlanDates {
  readonly start?: DateInput;
  readonly end?: DateInput;
}

/** Whether the dates are valid and in order. The first fault goes to `showAlert`. */
export function validatePlan(
  plan: PlanDates | null | undefined,
  showAlert: (alert: { message: string; type: 'ERROR_MESSAGE' }) => void,
  allowPastDates = false,
  allowFutureDates = true,
  allowEqualStartAndEnd = true,
): boolean {
  const { start, end } = plan ?? {};
  const checks = [
    [start && !isValidDate(start), AlertMessages.INVALID_START_DATE],
    [start && !allowFutureDates && !isBeforeNow(start), AlertMessages.INVALID_FUTURE_DATE],
    [end && !isValidDate(end), AlertMessages.INVALID_END_DATE],
    [end && !allowPastDates && isBeforeToday(end), AlertMessages.END_IS_IN_PAST],
    [end && !allowFutureDates && !isBeforeNow(end), AlertMessages.INVALID_FUTURE_DATE],
    [start && end && !allowEqualStartAndEnd && isSameDate(end, start), AlertMessages.EQUAL_START_END_DATE],
    [start && end && isBeforeDate(end, start), AlertMessages.END_IS_BEFORE_START],
  ] as const;
  const message = checks.find(([hasFailed]) => hasFailed)?.[1];
  if (message) showAlert({ message, type: 'ERROR_MESSAGE' });
  return !message;
}
