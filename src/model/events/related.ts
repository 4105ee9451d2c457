import type { CalendarEvent, SessionId } from '@/core/documents';
import { isSameSession, isSession } from '@/core/getters/session';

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
