import type { CalendarEvent, SessionId } from '@/core/documents';
import { isSameSession, isSession } from '@/core/getters/session';
import type { Changes } from '@/model/changes/changes';
import { applyActionOnEvents } from './actions';

type MaybeId = string | null | undefined;

/** Whether the event belongs to the task, and where they are given, to the plan and the session. */
export const isRelatedEvent = (
  event: CalendarEvent,
  taskId: MaybeId,
  planId?: MaybeId,
  sessionId?: SessionId | null,
): boolean =>
  Boolean(taskId) &&
  event.taskId === taskId &&
  (!planId || event.planId === planId) &&
  (!isSession(sessionId) || isSameSession(event.sessionId, sessionId));

/** Those in the trash are left out. */
export const getRelatedEvents = (
  events: readonly CalendarEvent[],
  taskId: MaybeId,
  planId?: MaybeId,
  sessionId?: SessionId | null,
): readonly CalendarEvent[] =>
  events.filter((event) => !event.inTrash && isRelatedEvent(event, taskId, planId, sessionId));

/** Moves them to the trash, except for the record of work done. The plan comes before the task here. */
export const deleteRelatedEvent = (
  events: readonly CalendarEvent[],
  planId: MaybeId,
  taskId: MaybeId,
  sessionId?: SessionId | null,
): Changes<CalendarEvent> =>
  applyActionOnEvents(getRelatedEvents(events, taskId, planId, sessionId), 'DELETE');
