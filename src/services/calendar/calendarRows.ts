import { getMinutesBetween, ONE_MINUTE } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import type { CalendarSnippet } from '@/core/store/viewModels';
import { isDeepEqual } from '@/core/utils';
import { SnippetType, TShirtValue } from '@/core/vocabulary';
import { isBundleMember } from '@/model/events/readings';
import { getEventDuration } from '@/queries/eventDisplay/duration';

/** From bundle id to the minutes of the whole bundle. */
export type BundleMinutes = ReadonlyMap<string, number>;

const shortestGap = 15 * ONE_MINUTE;

function getSize(minutes: number): TShirtValue {
  if (minutes <= 30) return TShirtValue.SMALL;
  return minutes <= 90 ? TShirtValue.MEDIUM : TShirtValue.LARGE;
}

/** Only an event with a time of day has a size. The members of a bundle have that of the whole bundle. */
export function prepareRelatedEvent(
  event: CalendarEvent,
  startEpoch: number,
  endEpoch: number,
  sectionStart: string,
  bundleMinutes?: BundleMinutes,
): CalendarSnippet {
  const { start, end, allDay, bundleId } = event;
  const isTimed = Boolean(start && end && !allDay);
  const duration = isTimed ? (bundleMinutes?.get(bundleId ?? '') ?? getEventDuration(event)) : undefined;
  return {
    snippetType: SnippetType.EVENT,
    sectionStart,
    event,
    startEpoch,
    endEpoch,
    isAllDay: Boolean(allDay),
    duration,
    start: isTimed ? start : undefined,
    isBundleMember: isTimed ? isBundleMember(event) : undefined,
    tShirtValue: duration ? getSize(duration) : undefined,
  };
}

/** The free time between two timed rows of a day, if it is long enough to be used. */
export function createOpenEvent(
  previous: CalendarSnippet,
  next: CalendarSnippet,
): CalendarSnippet | undefined {
  const { endEpoch: startEpoch = Number.NaN, event: before } = previous;
  const { startEpoch: endEpoch = Number.NaN, event: after } = next;
  if (!(endEpoch - startEpoch >= shortestGap)) return undefined;
  const duration = getMinutesBetween(startEpoch, endEpoch);
  return {
    snippetType: SnippetType.OPEN,
    sectionStart: previous.sectionStart,
    event: {
      start: before?.end,
      startTimeStamp: startEpoch,
      end: after?.start,
      endTimeStamp: endEpoch,
    },
    startEpoch,
    endEpoch,
    isAllDay: false,
    duration,
    start: before?.end,
    isBundleMember: false,
    tShirtValue: getSize(duration),
  };
}

const getBundleId = ({ event }: CalendarSnippet) => (event && 'bundleId' in event ? event.bundleId : null);

/** Of several members of a bundle in a row only the first one shows its size. */
export function showSizeOnce(previous: CalendarSnippet, row: CalendarSnippet): CalendarSnippet {
  const bundleId = getBundleId(row);
  if (!bundleId || bundleId !== getBundleId(previous)) return row;
  const { duration, start, tShirtValue, ...withoutSize } = row;
  return withoutSize;
}

interface TimedRow {
  readonly event?: Pick<CalendarEvent, 'start' | 'allDay'> | null;
  readonly startEpoch?: number;
}

const compareStarts = (a: TimedRow, b: TimedRow): number => (a.startEpoch ?? 0) - (b.startEpoch ?? 0);

/** All-day events first. */
export function sortWithEventStartEpoch<Row extends TimedRow>(rows: readonly Row[]): readonly Row[] {
  const isAllDay = ({ event }: Row) => Boolean(event?.allDay);
  return [
    ...rows.filter(isAllDay).sort(compareStarts),
    ...rows.filter((row) => !isAllDay(row)).sort(compareStarts),
  ];
}

/** Tells the rows of a list apart. Free time is known by its start. */
export const getCalendarRowKey = ({
  snippetType,
  sectionStart,
  startEpoch,
  event,
}: CalendarSnippet): string => sectionStart + snippetType + (event && 'id' in event ? event.id : startEpoch);

/** The part of an event on one of its days is a new record each time. */
export const isSameCalendarRow = (a: CalendarSnippet, b: CalendarSnippet): boolean =>
  a.sectionStart === b.sectionStart &&
  a.snippetType === b.snippetType &&
  a.startEpoch === b.startEpoch &&
  a.endEpoch === b.endEpoch &&
  a.start === b.start &&
  a.duration === b.duration &&
  a.isBundleMember === b.isBundleMember &&
  isDeepEqual(a.event, b.event);
