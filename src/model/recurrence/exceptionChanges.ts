import { convertToValidDateFormat, type DateInput, getEpochOfDate } from '@/core/dates';
import type { RecurrenceInfo, SessionException, SessionId, Task, WorkDuration } from '@/core/documents';
import { isSession } from '@/core/getters/session';
import { Logger } from '@/core/logging/logger';
import type { RootState } from '@/core/store/state';
import { SessionStatus } from '@/core/vocabulary';
import { type Changes, createUpdateObject } from '@/model/changes/changes';
import { hasRecurringPlan } from '@/queries/planReadings';
import { getSessionProps } from './exceptions';
import { withException } from './replaceException';

/** The task's record with the session's new status, duration or first day in it. */
export function applyActionOnSessionId(
  recurrenceInfo: RecurrenceInfo | null | undefined,
  sessionId: SessionId | null | undefined,
  status?: SessionStatus | null,
  duration?: WorkDuration | null,
  _unused?: unknown,
  deferredDate?: string | null,
  now = Date.now(),
): RecurrenceInfo {
  if (!sessionId || Object.keys(sessionId).length === 0) {
    Logger.logError('applyActionOnSessionId', null, 'session_id_is_null', {
      recurrenceInfo,
      sessionId,
      status,
    });
    return { ...recurrenceInfo };
  }
  const { exception } = getSessionProps({ recurrenceInfo }, sessionId);
  return withException(recurrenceInfo ?? {}, sessionId, {
    sessionId,
    ...exception,
    ...(status && {
      // The record of a session that was taken back stays, with the time of it.
      status: status === SessionStatus.REMOVE_FROM_EXCEPTION ? null : status,
      statusChangedAt: now,
    }),
    ...(duration && { duration }),
    ...(deferredDate && { deferredDate }),
  });
}

/** Gives the session a first and a last day of its own, or takes both away. Anything else leaves them alone. */
export function updateTimeFrameOfSession(
  state: RootState,
  task: Task | null | undefined,
  sessionId: SessionId | null | undefined,
  first: DateInput,
  last: DateInput,
): { readonly tasks: Changes<Task> } {
  if (!task || !isSession(sessionId) || !hasRecurringPlan(task, state)) return { tasks: {} };
  const { recurrenceInfo, exception } = getSessionProps(task, sessionId);
  const changed = changeTimeFrame({ ...exception }, sessionId, first, last);
  // A record that says nothing of its session is dropped.
  const kept = Object.keys(changed).length > 1 ? changed : undefined;
  const changes = { recurrenceInfo: withException(recurrenceInfo, sessionId, kept) };
  return { tasks: { [task.id]: createUpdateObject(task, changes, 'UPDATE') } };
}

function changeTimeFrame(
  exception: SessionException,
  sessionId: SessionId,
  first: DateInput,
  last: DateInput,
): SessionException {
  if (!first && !last) {
    const { deferredDate, end, ...others } = exception;
    // Its record stays until the next schedule, because the session has other days now.
    const isMoved = deferredDate || end;
    return {
      ...others,
      ...(isMoved && { schedulingOutcome: { ...others.schedulingOutcome, invalid: true } }),
    };
  }
  const isRange = first && last && getEpochOfDate(first) <= getEpochOfDate(last);
  if (!isRange) return exception;
  return {
    sessionId,
    ...exception,
    deferredDate: convertToValidDateFormat(first),
    end: convertToValidDateFormat(last),
  };
}
