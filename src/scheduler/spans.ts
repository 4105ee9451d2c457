import { getEndOfDayEpoch, getEpochOfDate, getMomentForDate, getStartOfDay, ONE_MINUTE } from '@/core/dates';

/** In epoch milliseconds. The end is the first instant after it, and either side can be infinite. */
export interface Span {
  readonly start: number;
  readonly end: number;
}

interface Dated {
  readonly start?: string | null;
  readonly end?: string | null;
  readonly allDay?: boolean;
}

export const never = Number.POSITIVE_INFINITY;

const orOpen = (epoch: number, open: number) => (Number.isNaN(epoch) ? open : epoch);

/** Of a plan or an event. A date stands for its whole day, and what is no date leaves that side open. */
export function getSpan({ start = null, end = null, allDay }: Dated): Span {
  const endsWithDay = allDay || end?.length === 'YYYY-MM-DD'.length;
  return {
    start: orOpen(allDay ? getStartOfDay(start).valueOf() : getEpochOfDate(start), -never),
    end: orOpen(endsWithDay ? getEndOfDayEpoch(end) + 1 : getEpochOfDate(end), never),
  };
}

export const isClosed = ({ start, end }: Span): boolean => Number.isFinite(end - start);

/** As days since 1970 in the user's zone. */
export const getDay = (epoch: number): number =>
  Number.isFinite(epoch) ? getMomentForDate(epoch).dayNumber : epoch;

/** What ends at midnight does not touch the new day. */
export const getLastDay = (end: number): number => getDay(end - 1);

export const addUpMinutes = (spans: readonly Span[]): number =>
  spans.reduce((sum, { start, end }) => sum + Math.floor((end - start) / ONE_MINUTE), 0);
