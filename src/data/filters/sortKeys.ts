import { getMomentWithTimeZoneForDate } from '@/core/dates';
import type { CalendarEvent, Plan, SessionId, Task } from '@/core/documents';
import { getCreatedAt, getStatus, getTaskName } from '@/core/getters/task';
import { getTimeZone } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Timestamp } from '@/platform/documents/types';
import { getBudgetZone, getDueDate, getRemainingOfTask } from '@/queries/taskPredicates';
import { calculateParentTreeOrder } from '@/queries/treeOrder';
import { getSessionCompletedAt, type SessionItem } from './itemRules';

/**
 * What a row can be sorted by, under the names of the sort fields in lower case. All rows name the first eight,
 * because the choices of the sort menu are those of the first row.
 */
export type SortOptions = {
  readonly name: string;
  readonly tree_order: string | undefined;
  /** Of a session a text, as its date is a part of it. */
  readonly created_at: Timestamp | string | undefined;
  readonly completion_time: number | null | undefined;
  readonly zone: string | undefined;
  readonly due_date: string | undefined;
  readonly duration: number | undefined;
  readonly status: string | null | undefined;
  readonly start_time?: number;
  readonly plan_end?: number;
};

/** Sessions of one task follow each other by their day and their number in it. Names compare the numbers in them. */
const getSuffix = (sessionId: SessionId | null | undefined): string =>
  [sessionId?.start, sessionId?.number].filter(Boolean).join(' ');

export function prepareSortOfTaskNestedProps(
  task: Task,
  sessionId: SessionId | null | undefined,
  defaultDuration: number | undefined,
): SortOptions {
  const suffix = getSuffix(sessionId);
  const { order, parentTreeOrder, createdAt } = task;
  // The tasks at the top of the outline have an empty text there, which is a place as well.
  const treeOrder = typeof parentTreeOrder === 'string' && calculateParentTreeOrder(order, parentTreeOrder);
  const zone = getBudgetZone(task);
  const dueDate = getDueDate(task);
  return {
    name: suffix ? `${getTaskName(task)} ${suffix}` : getTaskName(task),
    tree_order: treeOrder ? treeOrder + suffix : undefined,
    created_at: suffix && createdAt ? getCreatedAtText(createdAt) + suffix : createdAt,
    completion_time: task.completedAt,
    zone: zone ? zone + suffix : undefined,
    due_date: dueDate ? dueDate + suffix : undefined,
    duration: getRemainingOfTask(task) || defaultDuration,
    status: getStatus(task),
  };
}

/** Sorts by time. */
export const getCreatedAtText = (createdAt: Timestamp): string =>
  getCreatedAt({ createdAt })?.toISOString() ?? '';

export const getUserTimeZone = (): string => getTimeZone(ShareCodeValues.user) ?? '';

/** Dates are stored as the clocks of the user's time zone show them. */
const getTime = (date: string): number => getMomentWithTimeZoneForDate(date, getUserTimeZone()).valueOf();

const getEventKeys = (event: CalendarEvent | null | undefined) =>
  event?.start ? { start_time: getTime(event.start) } : {};

/** The keys of a task's row, with the times of the plan and the block that selected it. */
export const prepareSortOfTask = (
  task: Task,
  plan: Plan | null | undefined,
  event: CalendarEvent | null | undefined,
  defaultDuration: number | undefined,
): SortOptions => ({
  ...prepareSortOfTaskNestedProps(task, null, defaultDuration),
  ...getEventKeys(event),
  ...(plan?.end && { plan_end: getTime(plan.end) }),
});

/** The keys of a session's row, over those of its task. */
export function prepareSortObjectForSession(
  row: SessionItem,
  event: CalendarEvent | null | undefined,
  defaultDuration: number | undefined,
): SortOptions {
  const { sessionProps, planEnd, status } = row;
  const keys = prepareSortOfTaskNestedProps(row.task, sessionProps?.sessionId, defaultDuration);
  return {
    ...keys,
    completion_time: getSessionCompletedAt(row) ?? keys.completion_time,
    duration: sessionProps?.duration?.remainingTime || keys.duration,
    status: status || keys.status,
    ...getEventKeys(event),
    ...(planEnd && { plan_end: planEnd }),
  };
}
