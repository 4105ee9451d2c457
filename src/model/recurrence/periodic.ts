import { getMomentForDate } from '@/core/dates';
import type { Plan, RecurrenceInfo, SessionException, SessionId } from '@/core/documents';
import { getDateText, getRule } from './rule';

/** Texts of dates sort by date. */
export function sortExceptionWithStart(a: SessionException, b: SessionException): number {
  const [startOfA, startOfB] = [a.sessionId?.start ?? '', b.sessionId?.start ?? ''];
  return Number(startOfA > startOfB) - Number(startOfA < startOfB);
}

/**
 * The one open session of a plan that goes on so many days after its last session was finished. No value once
 * the series has ended.
 */
export function getCurrentSessionOfPeriodicPattern(
  plan: Plan,
  recurrenceInfo: RecurrenceInfo | null | undefined,
): SessionId | undefined {
  if (!getMomentForDate(plan.start ?? null).isValid()) return undefined;
  const finished = (recurrenceInfo?.exceptions ?? [])
    .filter(({ status }) => status)
    .sort(sortExceptionWithStart);
  const rule = getRule(plan.recurrencePattern);
  const day = getNextDay(plan, finished, rule?.interval || 1);
  const goesOn = day <= (rule?.until ?? day) && finished.length < (rule?.count || Number.POSITIVE_INFINITY);
  return goesOn ? { start: getDateText(day) } : undefined;
}

function getNextDay({ start }: Plan, finished: readonly SessionException[], interval: number): number {
  const latest = finished.at(-1);
  if (!latest) return getMomentForDate(start).dayNumber;
  const latestDay = getMomentForDate(latest.sessionId?.start).dayNumber;
  const finishedAt =
    latest.statusChangedAt || Math.max(0, ...finished.map(({ statusChangedAt }) => statusChangedAt ?? 0));
  const finishedDay = finishedAt ? getMomentForDate(finishedAt).dayNumber : latestDay;
  // A session finished ahead of its time must not open a day that has had its session.
  const steps = Math.max(1, Math.floor((latestDay - finishedDay) / interval) + 1);
  return finishedDay + steps * interval;
}
