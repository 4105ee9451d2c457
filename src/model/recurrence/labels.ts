import { getFormattedDate, toFormat } from '@/core/dates';
import type { RecurrencePattern, SessionId } from '@/core/documents';
import { RecurringOptionTypes } from '@/core/vocabulary';

const {
  DAILY,
  DAILY_EVERY_SELECTED_DAYS,
  WEEKLY_EVERY_SELECTED_DAYS,
  WEEKLY_ANY_SELECTED_DAYS,
  PERIODICALLY,
} = RecurringOptionTypes;

const daysOfTheirOwn: readonly (string | undefined)[] = [
  DAILY,
  DAILY_EVERY_SELECTED_DAYS,
  WEEKLY_EVERY_SELECTED_DAYS,
  PERIODICALLY,
];

/** The session as the user reads it, such as "wk of 03 Mar" or "Mar 2025 (2nd)". */
export function convertSessionIdToClearTextOfDate(
  sessionId: SessionId | null | undefined,
  pattern: RecurrencePattern | null | undefined,
): string {
  if (!sessionId || !pattern) return '';
  const ordinal = (pattern.xTimes ?? 1) > 1 && getOccurrenceIdTitle(sessionId.number);
  return getDateLabel(sessionId.start, pattern.optionType) + (ordinal ? ` (${ordinal})` : '');
}

function getDateLabel(start: string | undefined, optionType: string | undefined): string {
  const date = getFormattedDate(start, false) ?? '';
  if (daysOfTheirOwn.includes(optionType)) return date;
  if (optionType === WEEKLY_ANY_SELECTED_DAYS) return `wk of ${date}`;
  return optionType && optionType in RecurringOptionTypes ? toFormat(start, 'MMM YYYY') : '';
}

const ordinals: Readonly<Record<number, string>> = { 1: '1st', 2: '2nd', 3: '3rd' };

export function getOccurrenceIdTitle(number: number | null | undefined): string {
  return !number || number < 1 ? '' : (ordinals[number] ?? `${number}th`);
}
