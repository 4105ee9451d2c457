import { convertToValidDateTimeFormat } from '@/core/dates';
import type { CalendarEvent, User } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { collections } from '@/core/shared/collections';
import { EventType, SchedulingStatus } from '@/core/vocabulary';
import { convertSessionIdToClearTextOfDate } from '@/model/recurrence/labels';
import { getDateText } from '@/model/recurrence/rule';
import { getTimeBlockValueForTask } from '@/model/views/planSummary';
import { getBudgetZone, getTaskColor } from '@/queries/taskPredicates';
import { compare } from './account';
import type { Calendar } from './calendar';
import type { Grid } from './grid';
import { addUpMinutes, getLastDay, getSpan, type Span } from './spans';
import { getOwnPlanId, type Unit } from './units';
import type { Verdict } from './verdicts';
import type { Writes } from './writes';

type EventFields = Omit<CalendarEvent, 'id'>;

/** Puts the new blocks and markers into the events that the units had, so that what stays is not written. */
export function writeBlocks(
  verdicts: ReadonlyMap<Unit, Verdict>,
  { running, replaceable, surplus }: Calendar,
  user: User,
  grid: Grid,
  writes: Writes,
): void {
  for (const [unit, { status, kept, placed }] of verdicts) {
    const { end } = unit.range;
    const hasMarker = status === SchedulingStatus.UNSCHEDULED && end > grid.now && end <= grid.end;
    const shared = (placed.length > 0 || hasMarker) && describeBlock(unit, [...kept, ...placed], user);
    const current = running.get(unit)?.event;
    const [first, ...others] = placed;
    if (current && first) writes.update(collections.EVENTS, current, { ...shared, ...getTimes(first) });
    const times = [...(current ? others : placed).map(getTimes), ...(hasMarker ? [getMarker(end)] : [])];
    times.sort((a, b) => compare(a.start ?? '', b.start ?? ''));
    const stored = replaceable.get(unit) ?? noItems;
    for (const [index, time] of times.entries()) {
      const event = stored[index];
      if (event) writes.update(collections.EVENTS, event, { ...shared, ...time });
      else writes.add(collections.EVENTS, { ...shared, ...time });
    }
    for (const event of stored.slice(times.length)) writes.delete(collections.EVENTS, event);
  }
  for (const event of surplus) writes.delete(collections.EVENTS, event);
}

/** What all events of the unit have in common. */
export function describeBlock(unit: Unit, openBlocks: readonly Span[], user: User): EventFields {
  const { node, plan, sessionId } = unit;
  const { task } = node;
  return {
    userId: user.id,
    type: EventType.DYNAMIC,
    taskId: task.id,
    planId: getOwnPlanId(unit),
    ...(sessionId && {
      sessionId,
      sessionText: convertSessionIdToClearTextOfDate(sessionId, plan.recurrencePattern),
    }),
    allDay: false,
    pinned: false,
    completed: false,
    inTrash: false,
    dontShowOnCalendar: false,
    temp: false,
    timeBlocked: getTimeBlockValueForTask(task, user),
    siblingEventsCount: openBlocks.length,
    totalDuration: addUpMinutes(openBlocks),
    name: task.name ?? null,
    note: task.shortNote ?? null,
    parent: task.parent ?? null,
    parentName: task.parentName ?? null,
    color: getTaskColor(task) ?? null,
    budgetZoneId: getBudgetZone(task) ?? null,
  };
}

export const getTimes = ({ start, end }: Span): EventFields => ({
  start: convertToValidDateTimeFormat(start),
  end: convertToValidDateTimeFormat(end),
  startTimeStamp: start,
  endTimeStamp: end,
});

/** Keeps work without a time in sight on its last day. */
function getMarker(end: number): EventFields {
  const day = getDateText(getLastDay(end));
  const span = getSpan({ start: day, end: day });
  return {
    type: EventType.UNSCHEDULED,
    allDay: true,
    start: day,
    end: day,
    startTimeStamp: span.start,
    endTimeStamp: span.end - 1,
  };
}
