import { type DateInput, getEpochOfDate, hasTime, toLastDay } from '@/core/dates';
import type { CalendarEvent, Criterion, CriterionValue, Plan } from '@/core/documents';
import { isBlocked, isDynamic, isEventInPast, isImported, isUnscheduledEvent } from '@/queries/eventDisplay';
import { getTimeFrameOfRelativeDate, hasConflict, hasConflictForEpoch } from './dateRanges';
import type { SessionItem, Test } from './itemRules';
import { DateRangeType } from './vocabulary';

/**
 * The two criteria that look at other documents than the listed items: a block on the calendar selects its task or
 * session, and so does a plan. As with the other criteria, the test is made once for a run.
 */

type MaybeCriterion = Criterion | null | undefined;

const passAll = () => true;

type Frame = readonly [from: number, to: number];

/** No value where one of the two ends is missing. */
function getFrame(value: CriterionValue): Frame | undefined {
  const { startEpoch, endEpoch } = getTimeFrameOfRelativeDate(value);
  return startEpoch && endEpoch ? [startEpoch, endEpoch] : undefined;
}

const isHidden = ({ dontShowOnCalendar, bundleId }: CalendarEvent) =>
  Boolean(dontShowOnCalendar && !bundleId);

const overlaps = ({ start, end }: CalendarEvent, frame: Frame | undefined): boolean =>
  Boolean(frame && hasConflict(start, end, ...frame, false));

/** Blocks of time for tasks. Past ones that nobody completed still count for the next days. */
export function makeEventTest(criterion: MaybeCriterion, includeUnscheduled: boolean): Test<CalendarEvent> {
  if (!criterion) return passAll;
  const { value } = criterion;
  const frame = getFrame(value);
  const countsOverdue = value.string === DateRangeType.NEXT_X_DAYS;
  const isBlock = (event: CalendarEvent) =>
    isDynamic(event) || (includeUnscheduled && isUnscheduledEvent(event));
  const isTaskOfOtherCalendar = (event: CalendarEvent) =>
    Boolean(isImported(event) && event.taskId && !event.sideLined);
  return (event) =>
    (!isHidden(event) && (isBlock(event) || isTaskOfOtherCalendar(event)) && overlaps(event, frame)) ||
    (countsOverdue && isBlock(event) && !event.completed && isEventInPast(event));
}

export const hasEventCriteria = (
  event: CalendarEvent,
  criterion: MaybeCriterion,
  includeUnscheduled: boolean,
): boolean => makeEventTest(criterion, includeUnscheduled)(event);

/** Events that take time away from tasks. */
export function hasMetricForFixedEvent(event: CalendarEvent, criterion: MaybeCriterion): boolean {
  if (!criterion) return true;
  const isFixed = isBlocked(event) || (isImported(event) && !event.taskId);
  return (
    isFixed &&
    !isHidden(event) &&
    !event.allDay &&
    !event.sideLined &&
    overlaps(event, getFrame(criterion.value))
  );
}

/** An appointment until midnight ends on the day before. Without a time before it, midnight stands for its day. */
const getLastMoment = ({ start, end }: Plan): DateInput =>
  toLastDay(end) !== end && start && hasTime(start) ? getEpochOfDate(end) - 1 : end;

export function makePlanTest({ value }: Criterion): Test<Plan> {
  if (value.string === DateRangeType.FLEXIBLE) return ({ start, end }) => !start && !end;
  const frame = getFrame(value);
  const contained = Boolean(value.boolean);
  return (plan) =>
    Boolean(
      frame &&
        (plan.start || plan.end
          ? hasConflict(plan.start, getLastMoment(plan), ...frame, contained)
          : value.includeFlexible),
    );
}

/** For the days of a session. They are always set, so none is flexible. */
export function makeSessionPlanTest({ value }: Criterion): Test<SessionItem> {
  const frame = getFrame(value);
  const contained = Boolean(value.boolean);
  return ({ planStart, planEnd }) =>
    Boolean(frame && hasConflictForEpoch(planStart, planEnd, ...frame, contained));
}
