/*
 * Builds the hidden event that stands in for work in the agenda. The start is reckoned in one of
 * two ways: between the neighbours of the place where a row was dropped, or after the last event
 * of a day. Both ways end in the same builder, which takes epoch milliseconds, turns them into
 * date strings and fills in the task, plan and session. Nothing is stored here; the callers get a
 * plain object without an id.
 */
import {
  convertToValidDateTimeFormat,
  dateFormatInFirestore,
  getEndOfDayEpoch,
  getEpochOfDate,
  getNextDayDate,
  getStartOfDay,
  ONE_MINUTE,
} from '@/core/dates';
import type { CalendarEvent, Plan, SessionId, User } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { getLastFilter, getUser } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { EventType, ViewFilter } from '@/core/vocabulary';
import { hasConflictWith } from '@/model/events/readings';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { getFilteredEvents } from '@/queries/events';
import { findPlan } from '@/queries/plans';
import { getDefaultDuration, getRemainingOfTask } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { type DropRow, extractEventOrSectionStart, isValidTaskOrEvent, type RelatedResources } from './rows';

/** An event that the calendar hides. It keeps a row in its place until the scheduler has run again. */
export type Placeholder = Omit<CalendarEvent, 'id'>;

type Work = RelatedResources & { readonly plan: Plan | undefined };

/**
 * Added to epoch milliseconds. The placeholder's span is the same for long and short work; the
 * real length travels in its duration field.
 */
const LENGTH = 30 * ONE_MINUTE;

/** Minutes. */
export function getDuration(
  { task, plan, sessionId }: Work,
  user: User | null | undefined,
): number | undefined {
  // The first value that isn't null or undefined wins, so a remaining time of 0 counts and ends
  // the search. A session with 20 minutes left beats a plan with 45. An inherited plan belongs to
  // another task, so its remaining time is passed over.
  const session = isSession(sessionId) ? getSessionProps(task, sessionId).exception : undefined;
  return (
    session?.duration?.remainingTime ??
    (plan?.taskId === task.id ? plan.duration?.remainingTime : undefined) ??
    getRemainingOfTask(task) ??
    getDefaultDuration(user)
  );
}

function createPlaceholder(start: number, work: Work, user: User | null | undefined): Placeholder {
  const { task, plan, sessionId } = work;
  // Absent values become null, but the sessionId key is left out altogether unless there is a
  // session.
  return {
    start: convertToValidDateTimeFormat(start),
    end: convertToValidDateTimeFormat(start + LENGTH),
    name: task.name ?? null,
    hyperlink: task.hyperlink ?? null,
    captureType: task.captureType ?? null,
    type: EventType.DYNAMIC,
    dontShowOnCalendar: true,
    bundleId: null,
    duration: getDuration(work, user) ?? null,
    taskId: task.id,
    planId: plan?.id ?? null,
    ...(isSession(sessionId) && { sessionId }),
  };
}

/** For the row at the index of a list that begins with a header. */
export function createEventForDroppedItem(
  index: number,
  rows: readonly DropRow[],
  work: Work,
  user: User | null | undefined,
): Placeholder {
  return {
    ...createPlaceholder(getStartBetweenNeighbours(index, rows), work, user),
    allDay: false,
    completed: false,
    completedAt: null,
    pinned: false,
    siblingEventsCount: 1,
    userId: user?.id,
  };
}

function getStartBetweenNeighbours(index: number, rows: readonly DropRow[]): number {
  const above = rows[index - 1] ?? {};
  // A header carries its day in date, the rows below it in sectionStart.
  const day = above.isSection ? above.date : above.sectionStart;
  const lower = extractEventOrSectionStart(above);
  // The search begins past the dropped row itself. Headers, all-day events and plan rows have no
  // time to stay ahead of, and a row of another day mustn't pull the start out of this one.
  const later = rows.slice(index + 1).find((row) => isValidTaskOrEvent(row) && row.sectionStart === day);
  // Infinity drops out of the minimum, so without a later row the day's end is the bound.
  const upper = Math.min(getEndOfDayEpoch(lower), later ? extractEventOrSectionStart(later) : Infinity);
  // Between rows at 9:00 and 11:00 this gives 10:00. Two rows at 9:00 give 9:00 again, which would
  // tie with the row above, so the start then becomes 9:01.
  let start = Math.floor((lower + upper) / 2);
  if (index === 1 && later && later === rows[2] && upper <= start) start = upper - ONE_MINUTE;
  else if (isValidTaskOrEvent(above) && lower >= start) start = lower + ONE_MINUTE;
  // Beside a row at midnight, a minute's step would list it under another day.
  return Math.min(Math.max(start, getStartOfDay(day).valueOf()), getEndOfDayEpoch(day));
}

/** Halfway from the last start of the day, or from now where that is later, to the day's end. */
export function getMaxStartOfEventsInSection(events: readonly CalendarEvent[], date: string): string {
  const nextDay = getNextDayDate(date, dateFormatInFirestore);
  // The day's start seeds the maximum, so it stands for a day without events and outweighs an
  // event that began the day before.
  const latest = events
    .filter((event) => !event.allDay && hasConflictWith(event, date, nextDay))
    .reduce((time, { start }) => Math.max(time, getEpochOfDate(start)), getStartOfDay(date).valueOf());
  // On a later day whose last event starts at 14:00 this gives about 19:00; on an empty one, about
  // noon.
  return convertToValidDateTimeFormat(
    Math.floor((Math.max(latest, Date.now()) + getEndOfDayEpoch(date)) / 2),
  );
}

/** Only while the agenda is shown. */
export function createFakeEventAfterLastEvent(
  state: RootState,
  date: string,
  taskId: string,
  planId?: string | null,
  sessionId?: SessionId,
): Placeholder | undefined {
  const view = getLastFilter(state);
  const task = find(taskId, state);
  if (!task || (view !== ViewFilter.TODAY && view !== ViewFilter.NEXT_7_DAYS)) return undefined;
  const events = getFilteredEvents(state).flatMap((event) => ('id' in event ? event : []));
  // The start comes back as a date string and has to be turned into milliseconds again for the
  // builder.
  const start = getEpochOfDate(getMaxStartOfEventsInSection(events, date));
  return createPlaceholder(start, { task, plan: findPlan(planId, state), sessionId }, getUser(state));
}
