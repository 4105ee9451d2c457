import {
  type DateInput,
  type DateTime,
  getEndOfDay,
  getEndOfNextWeek,
  getEndOfThisMonth,
  getEndOfThisWeek,
  getEndOfToday,
  getEndOfTomorrow,
  getEpochOfDate,
  getMomentForDate,
  getStartOfDay,
  getStartOfNextWeek,
  getStartOfThisMonth,
  getStartOfThisWeek,
  getStartOfToday,
  getStartOfTomorrow,
} from '@/core/dates';
import type { CriterionValue } from '@/core/documents';
import { DateRangeType, isValueOf } from './vocabulary';

/** Epoch milliseconds, both included. A range that can't be told has no bounds, and nothing lies in it. */
export interface TimeFrame {
  readonly startEpoch?: number;
  readonly endEpoch?: number;
}

type Bounds = readonly [start: DateTime | number, end: DateTime | number];

/** Before every date, so that "any date in the past" takes in plans without a start. */
const BEGINNING = -1;

const frames: Readonly<Record<DateRangeType, (value: CriterionValue) => Bounds | undefined>> = {
  TODAY: () => [getStartOfToday(), getEndOfToday()],
  TOMORROW: () => [getStartOfTomorrow(), getEndOfTomorrow()],
  THIS_WEEK: () => [getStartOfThisWeek(), getEndOfThisWeek()],
  NEXT_WEEK: () => [getStartOfNextWeek(), getEndOfNextWeek()],
  THIS_MONTH: () => [getStartOfThisMonth(), getEndOfThisMonth()],
  NEXT_X_DAYS: ({ number }) =>
    number ? [getStartOfToday(), getStartOfDay(getMomentForDate().add(number, 'day'))] : undefined,
  PAST_X_DAYS: ({ number }) =>
    number ? [getMomentForDate().subtract(number, 'day'), getMomentForDate()] : undefined,
  ANY_DATE_IN_PAST: () => [BEGINNING, getMomentForDate()],
  ABSOLUTE: ({ lowerBound, upperBound }) => [lowerBound ?? 0, getEndOfRange(upperBound ?? 0)],
  FLEXIBLE: () => undefined,
};

/** Stored ranges end with the first moment of the day that was chosen as the last. That day counts whole. */
function getEndOfRange(epoch: number): DateTime | number {
  return epoch && getStartOfDay(epoch).valueOf() === epoch ? getEndOfDay(epoch) : epoch;
}

export function getTimeFrameOfRelativeDate(value: CriterionValue | null | undefined): TimeFrame {
  const type = value?.string;
  const bounds = value && isValueOf(DateRangeType, type) ? frames[type](value) : undefined;
  if (!bounds) return {};
  const [start, end] = bounds;
  // 0 stands for a missing bound, and not a number for one beyond the range of dates.
  return { startEpoch: start.valueOf() || undefined, endEpoch: end.valueOf() || undefined };
}

type Test<Item> = (item: Item) => boolean;

/** Whether an instant lies in the range. */
export function makeInstantTest(value: CriterionValue): Test<number | null | undefined> {
  const { startEpoch, endEpoch } = getTimeFrameOfRelativeDate(value);
  if (!startEpoch || !endEpoch) return () => false;
  return (epoch) => Boolean(epoch && epoch >= startEpoch && epoch <= endEpoch);
}

/** Whether a stretch of time lies within the frame, or else touches it. */
function isInFrame(start: number, end: number, from: number, to: number, contained: boolean): boolean {
  return contained ? start >= from && end <= to : end >= from && (end < to || start < to);
}

/** A missing start lies before every date, a missing end after. */
export const hasConflict = (
  start: DateInput,
  end: DateInput,
  from: number,
  to: number,
  contained: boolean,
): boolean =>
  isInFrame(
    start ? getEpochOfDate(start) : BEGINNING,
    end ? getEpochOfDate(end) : Number.MAX_VALUE,
    from,
    to,
    contained,
  );

export const hasConflictForEpoch = (
  start: number | null | undefined,
  end: number | null | undefined,
  from: number,
  to: number,
  contained: boolean,
): boolean => Boolean(start && end && isInFrame(start, end, from, to, contained));
