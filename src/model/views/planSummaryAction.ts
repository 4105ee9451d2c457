import type { CalendarEvent, SessionId } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { EventType, SchedulingStatus } from '@/core/vocabulary';
import { getRelatedEvents } from '@/model/events/related';
import { sortPlanWithStart } from '@/queries/planLists';
import { type PlanSummary, PrimaryActionType } from './planSummaryRecord';
import { hasDependencyReason } from './unscheduledReasons';

const { DONE, VIEW_CONFLICT, VIEW_SESSIONS, EDIT_PLAN, VIEW_ON_CALENDAR } = PrimaryActionType;

/** What is known comes from an earlier look at the data, so most of it is taken back. */
const waiting = {
  type: 'New-Waiting for Update Schedule',
  date: null,
  slack: null,
  reason: null,
  unscheduledReason: null,
} satisfies PlanSummary;

/** What the main button does, to be laid over the summary. */
export function getPrimaryActionForPlanSummary(
  events: readonly CalendarEvent[],
  summary: PlanSummary,
  sessionId: SessionId | null | undefined,
  isLeaf: boolean,
): PlanSummary {
  const { schedulingOutcome, taskId, status, isValid, plans = [], repeat = [] } = summary;
  const base: PlanSummary = { primaryAction: DONE, ...(isValid === false && waiting) };

  const { conflictingDependencyOwner, unscheduledReason } = schedulingOutcome ?? {};
  const isConflict = conflictingDependencyOwner && conflictingDependencyOwner !== taskId;
  if (isConflict && hasDependencyReason(unscheduledReason)) {
    return { ...base, primaryAction: VIEW_CONFLICT, conflictingDependencyOwner };
  }
  if (repeat.length > 0 && !isSession(sessionId)) {
    return isLeaf ? { ...base, primaryAction: VIEW_SESSIONS } : { primaryAction: DONE };
  }
  if (status !== SchedulingStatus.SCHEDULED || !isValid) {
    return plans.length === 1 ? { ...base, primaryAction: EDIT_PLAN } : base;
  }
  const event = getFirstEventForPlanSummary(events, summary);
  if (!event) return base;
  return {
    ...base,
    eventId: event.id,
    primaryAction: VIEW_ON_CALENDAR,
    ...(!summary.evenStart && { evenStart: event.start }),
  };
}

/** The event that the summary speaks of, else the earliest one. */
export function getFirstEventForPlanSummary(
  events: readonly CalendarEvent[],
  { taskId, planId, sessionId, evenStart }: PlanSummary,
): CalendarEvent | undefined {
  const related = [...getRelatedEvents(events, taskId, planId, sessionId)].sort(sortPlanWithStart);
  return related.find(({ start }) => evenStart && start === evenStart) ?? related[0];
}

/** The first event of the task, plan or session that the calendar shows. A bundle stands for its members. */
export function getFirstEventForShowOnCalendar(
  events: readonly CalendarEvent[],
  taskId: string | null | undefined,
  planId?: string | null,
  sessionId?: SessionId | null,
): CalendarEvent | undefined {
  const [first] = getRelatedEvents(events, taskId, planId, sessionId)
    .filter(({ dontShowOnCalendar, bundleId }) => !dontShowOnCalendar || bundleId)
    .sort(sortPlanWithStart);
  if (!first?.bundleId) return first;
  return events.find(({ type, bundleId }) => type === EventType.BUNDLE && bundleId === first.bundleId);
}
