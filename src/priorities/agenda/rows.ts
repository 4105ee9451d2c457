/*
 * Answers what a drag in the agenda has to know about a row: the time it stands for, the task,
 * session and plan behind it, and whether it may be dropped at a place. A row is either a section
 * header with a date or an item with an event, a task or a plan, so the readers test for these
 * before they use them. The check of a drop looks at the moved row first and at the row above its
 * new place second. The plan is looked up in the state; the rest is read from the rows.
 */
import { convertToValidDateFormat, getEpochOfDate, getStartOfDay } from '@/core/dates';
import type { Plan, SessionId, Task } from '@/core/documents';
import { isSameSession, isSession } from '@/core/getters/session';
import type { AgendaRow, ListRow, RootState } from '@/core/store/state';
import { AgendaSectionType } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { findPlan } from '@/queries/plans';
import { hasFixedPlan } from '@/queries/settings';
import { hasPlan, isActiveTask } from '@/queries/taskPredicates';
import { createHeader } from '@/services/calendar/agendaRows';

/** What a drop reads of a row. */
export type DropRow = ListRow & Pick<AgendaRow, 'isLeaf'>;

type MaybeRow = DropRow | null | undefined;

/** The work that a row stands for. */
export interface RelatedResources {
  readonly task: Task;
  readonly sessionId?: SessionId;
}

/** The list of today has no header of its own. */
export const createTodayHeader = (): DropRow =>
  createHeader(convertToValidDateFormat(), AgendaSectionType.DAY);

/**
 * True for section headers; a missing row counts as none.
 */
export const isAnchorObject = (row: MaybeRow): boolean => Boolean(row?.isSection);

/** The row has a time of day. */
export const isValidTaskOrEvent = (row: MaybeRow): boolean =>
  Boolean(row?.event && !row.isSection && !row.event.allDay && !row.plan);

/** Epoch milliseconds. */
export function extractEventOrSectionStart({ isSection, date, sectionStart, event }: DropRow): number {
  // A header counts as the first moment of its day, so a row dropped right below it has a lower
  // bound. An all-day event counts from the day it is listed under, not from its own start.
  if (isSection) return getStartOfDay(date).valueOf();
  return event?.allDay ? getStartOfDay(sectionStart).valueOf() : getEpochOfDate(event?.start);
}

export function getRelatedResourcesOfAgendaItem({ task, event }: DropRow): RelatedResources | undefined {
  if (!task) return undefined;
  // The sessionId key is there just for a real session, so its presence tells a session from a
  // plain task.
  return isSession(event?.sessionId) ? { task, sessionId: event.sessionId } : { task };
}

export function getPlanOfAgendaItem(state: RootState, { task, event }: DropRow): Plan | undefined {
  // The event's own plan goes first, then the first plan that the task inherits. A row without an
  // event has no plan here, even if its task has one.
  return event ? findPlan(event.planId || task?.inheritedConfigs?.plans?.[0], state) : undefined;
}

/** Other work that the scheduler is free to move. */
export function isValidItemForRelativeCalculation({ task, event }: DropRow, dropped: DropRow): boolean {
  if (!task || !event || !isActiveTask(task) || event.pinned || event.completed) return false;
  // Another session of the dropped task still counts as other work; the dropped session itself
  // doesn't.
  return task.id !== dropped.task?.id || !isSameSession(event.sessionId, dropped.event?.sessionId);
}

/**
 * Testing dropIsValid narrows the type, so a refusal is sure to come with its message.
 */
export type DropCheck =
  | { readonly dropIsValid: true; readonly message?: undefined }
  | { readonly dropIsValid: false; readonly message: string };

/** Whether a row may come to stand below another one. Nothing stands above the first row of today's list. */
export function canDropInNewPositionOfAgenda(
  rowAbove: MaybeRow,
  dropped: DropRow,
  isTodayList = false,
): DropCheck {
  // An objection to the row itself holds wherever it is dropped, so it is reported before the
  // place is looked at.
  const message = getObjection(dropped);
  if (message) return { dropIsValid: false, message };
  // At the top of today's list a day header made on the spot stands in for the missing row and
  // lets the drop pass. In other lists a missing row above means a refusal.
  if (isPlaceInDay(rowAbove ?? (isTodayList ? createTodayHeader() : undefined))) return { dropIsValid: true };
  // Reached when the place is refused: a task without a priority then gets the message about data
  // integrity instead of the one about the place.
  const isDamaged = dropped.task && !dropped.task.priority;
  return {
    dropIsValid: false,
    message: isDamaged ? ServiceMessages.errorDataIntegrity : " Can't drop the task here!",
  };
}

/** Why the row can't be moved anywhere. */
function getObjection({ task, event, isLeaf }: DropRow): string | undefined {
  // A row without a task passes. For the others the first reason that applies is the one shown, so
  // the order of these tests decides the message.
  if (!task) return undefined;
  if (!isLeaf) return 'A parent task cannot be dragged to the agenda list.';
  if (hasFixedPlan(task)) return 'Fixed plan tasks cannot be moved.';
  if (event?.completed) return 'Completed tasks cannot be moved.';
  return hasPlan(task) ? undefined : 'You had completed this task before. Please give it a new plan first.';
}

const { UNSCHEDULED, PLUS, NEW } = AgendaSectionType;
const partsWithoutTime: readonly DropRow['sectionType'][] = [UNSCHEDULED, PLUS, NEW];

function isPlaceInDay(above: MaybeRow): boolean {
  // Plan rows and unscheduled events give no time of day to follow.
  if (!above || above.plan || isUnscheduledEvent(above.event)) return false;
  return !(above.isSection && partsWithoutTime.includes(above.sectionType));
}
