/*
 * Decides which icon, status and priority a session's row shows. A status set by the user silences
 * the rest; next comes the scheduler's own outcome for the session; failing that, the session is
 * compared with the last one scheduled and with today.
 */
import { getStartOfToday } from '@/core/dates';
import type { Plan, SessionException, SessionId, Task } from '@/core/documents';
import { IconColorValue, IconShapeValue, SchedulingStatus } from '@/core/vocabulary';
import { getSessionProps } from './exceptions';
import { getIconShapeAndColor, type IconShapeAndColor } from './statusIcon';
import { getEndOfSession } from './timeFrame';

interface SessionStatusAndIcon extends IconShapeAndColor {
  /** A `SchedulingStatus`. */
  readonly status?: string;
}

/**
 * This object and the two below are shared between rows, so they must not be changed.
 */
const outOfRange: SessionStatusAndIcon = {
  iconShapeValue: IconShapeValue.RIGHT_ARROW,
  iconColorValue: IconColorValue.GREY,
  status: SchedulingStatus.OUT_OF_RANGE,
};
const missed: SessionStatusAndIcon = {
  iconShapeValue: IconShapeValue.BROKEN_ARROW,
  iconColorValue: IconColorValue.RED,
  status: SchedulingStatus.MISSED_PLAN,
};
const scheduled: SessionStatusAndIcon = {
  iconShapeValue: IconShapeValue.CALENDAR,
  iconColorValue: IconColorValue.GREEN,
  status: SchedulingStatus.SCHEDULED,
};

/** For a session of which the scheduler says nothing. It has looked ahead as far as the last session. */
export function getStatusOfSessionAccordingLastSession(
  lastSession: SessionId | null | undefined,
  sessionId: SessionId,
  plan: Plan,
  exception?: SessionException,
): SessionStatusAndIcon {
  if (!lastSession?.start) return {};
  // Checked before the end date, so a session beyond the last one is out of range even when its
  // days are over.
  if ((sessionId.start ?? '') > lastSession.start) return outOfRange;
  // Compares with midnight, not with the present moment: a session that ends today stays scheduled
  // all day and is missed from tomorrow on.
  return getStartOfToday().valueOf() > getEndOfSession(sessionId, exception, plan) ? missed : scheduled;
}

export interface SessionRowStatus extends SessionStatusAndIcon {
  readonly priority?: number | null;
  /** The priority is the session's own. */
  readonly directPriority: boolean;
  readonly directPlan: true;
}

/** What a row shows of a session besides its date. */
export function getShapeAndStatusAccordingLastSessionInScheduling(
  task: Task,
  plan: Plan,
  sessionId: SessionId,
): SessionRowStatus {
  // A priority of 0 or null counts as none, and the row then shows the task's.
  const { priority } = getSessionProps(task, sessionId).exception ?? {};
  const { iconShapeValue, iconColorValue, eventStart, status } = getStatus(task, plan, sessionId);
  return {
    iconShapeValue,
    iconColorValue,
    eventStart,
    status,
    priority: priority || task.priority,
    directPriority: Boolean(priority),
    directPlan: true,
  };
}

/** A session that the user has dealt with has none. */
function getStatus(task: Task, plan: Plan, sessionId: SessionId): SessionStatusAndIcon {
  const { recurrenceInfo, exception } = getSessionProps(task, sessionId);
  if (exception?.status) return {};
  if (!exception?.schedulingOutcome) {
    // The exception goes along because an end date of its own can keep the session from being
    // missed.
    return getStatusOfSessionAccordingLastSession(recurrenceInfo.lastSession, sessionId, plan, exception);
  }
  return { ...getIconShapeAndColor(task, null, sessionId), status: exception.schedulingOutcome.status };
}
