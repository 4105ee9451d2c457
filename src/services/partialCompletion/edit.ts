/*
 * Edits the data of a partial completion while the user enters, moves and removes blocks of
 * finished work. Adding, updating and deleting meet in one function, which works out how many
 * minutes a block counts for, takes them from the time that is left and totals the work anew. The
 * functions return a new object, or the given one where nothing changes, and leave their input as
 * it was. Times that fail validation come back as an error on otherwise unchanged data. With
 * several plans the remaining time doesn't follow the blocks but is entered by hand.
 */
import { getEpochOfDate, getNowEpoch } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { getRandomUUID, removeEmpty } from '@/core/utils';
import { EventType } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { sortEventWithStart } from '@/model/events/order';
import { getEventDuration } from '@/queries/eventDisplay/duration';
import { getBudgetZone, getTaskColor, getTimeBlocked } from '@/queries/taskPredicates';
import { getDoneMinutes, getTotalCompletedTime } from './prepare';
import {
  EventActionForPartialComplete,
  type PartialCompleteData,
  planStatus,
  type RemainingWork,
  type WorkedEvent,
} from './types';

const { ADDED, UPDATED, REMOVED } = EventActionForPartialComplete;

/** Work that is done lies in the past. No text where the times are good. */
export function checkPartialEventValidation(
  _ignored: unknown,
  start: string | null | undefined,
  end: string | null | undefined,
): string | undefined {
  const [from, to] = [getEpochOfDate(start ?? null), getEpochOfDate(end ?? null)];
  // Work may end at this very moment, but it must have a length: at 15:00, 10:00 to 15:00 passes,
  // while 10:00 to 15:01 and 10:00 to 10:00 are refused.
  return from < to && to <= getNowEpoch() ? undefined : ServiceMessages.errorDataIntegrity;
}

export function addNewEvent(start: string, end: string, data: PartialCompleteData): PartialCompleteData {
  const error = checkPartialEventValidation(true, start, end);
  // The blocks and minutes stay as they were, and the next change that is applied drops the error.
  if (error) return { ...data, error };
  const event = createEvent(start, end, data);
  return applyEventChangesOnPartialComplete(data, { ...event, duration: getEventDuration(event) });
}

function createEvent(start: string, end: string, data: PartialCompleteData): WorkedEvent {
  const { task, session } = data;
  // A new block is tied to a plan if the task has a single direct one. In the other cases planId
  // stays undefined, as there is no one plan to choose.
  const [planId] = data.planStatus === planStatus.SINGLE_DIRECT_PLAN ? Object.keys(data.plans ?? {}) : [];
  return removeEmpty({
    id: getRandomUUID(),
    start,
    end,
    parent: task.parent,
    parentName: task.parentName,
    name: task.name,
    isNew: true,
    action: ADDED,
    taskId: task.id,
    userId: task.userId,
    type: EventType.DYNAMIC,
    completed: true,
    completedAt: getNowEpoch(),
    note: task.shortNote || undefined,
    timeBlocked: getTimeBlocked(task),
    budgetZoneId: getBudgetZone(task),
    color: getTaskColor(task),
    hyperlink: task.hyperlink || undefined,
    captureType: task.captureType || undefined,
    planId,
    sessionId: session?.exception.sessionId,
    sessionText: session?.sessionText,
  });
}

export function updatePartialEvent(
  eventId: string,
  start: string,
  end: string,
  data: PartialCompleteData,
): PartialCompleteData {
  const error = checkPartialEventValidation(true, start, end);
  if (error) return { ...data, error };
  // The times are checked before the lookup, so bad times give an error even for an unknown id,
  // while good times with an unknown id change nothing.
  const former = data.events.find(({ id }) => id === eventId);
  if (!former) return data;
  // A hidden event had its place in a bundle, which it leaves.
  const shown: Partial<CalendarEvent> = former.dontShowOnCalendar
    ? { dontShowOnCalendar: false, bundleId: null }
    : {};
  // The spread keeps isNew, so a block that was added and then moved can still be told from a
  // stored one although its action is now UPDATED.
  const event: WorkedEvent = { ...former, action: UPDATED, start, end, ...shown };
  return applyEventChangesOnPartialComplete(data, { ...event, duration: getEventDuration(event) }, former);
}

export function deletePartialEvent(eventId: string, data: PartialCompleteData): PartialCompleteData {
  // A removed block stays in the list with its action set. Skipping it here makes a second removal
  // return the data as it is.
  const former = data.events.find(({ id, action }) => id === eventId && action !== REMOVED);
  return former ? applyEventChangesOnPartialComplete(data, { ...former, action: REMOVED }, former) : data;
}

/** Takes in an event that was added, moved or removed, with what it means for the time that is left. */
export function applyEventChangesOnPartialComplete(
  data: PartialCompleteData,
  event: WorkedEvent,
  former?: WorkedEvent,
): PartialCompleteData {
  if (!event.action || !event.id) return data;
  const minutes = event.action === REMOVED ? 0 : getEventDuration(event);
  const givenBack = former ? getDoneMinutes(former) : 0;
  // More than was left can't be taken from it, and doesn't come back either.
  const left = getRemainingTime(data);
  // The minutes of the former version are available again before the new ones are taken. With 15
  // left and a block growing from 45 to 90 minutes, min(90, 15 + 45) counts 60, and 15 - 60 + 45
  // leaves 0. Were all 90 recorded, removing the block later would give back 90 instead of 60.
  const doneMinutes = left === undefined ? minutes : Math.min(minutes, left + givenBack);
  const counted = { ...event, doneMinutes };
  // Without a former version the filter drops nothing. The sort works on the fresh array, so the
  // list in the given data keeps its order.
  const events = [...data.events.filter(({ id }) => id !== former?.id), counted].sort(sortEventWithStart);
  // Changing a block that had counted for no minutes leaves the remaining time alone.
  const countsNow = event.action === ADDED || givenBack > 0;
  const { error: _settled, ...rest } = data;
  return {
    ...rest,
    ...(countsNow &&
      updatePlanAndDurationInPartialComplete(data.plans, data.duration, doneMinutes, givenBack)),
    events,
    totalCompletedTime: getTotalCompletedTime(events),
    updated: true,
  };
}

/** No value with several plans: the user says what is left of each. */
function getRemainingTime({ plans, duration }: PartialCompleteData): number | undefined {
  // A single plan's own time goes before the task's. Undefined for several plans means that the
  // minutes of a block aren't capped.
  const [entry, ...others] = Object.values(plans ?? {});
  return others.length > 0 ? undefined : (entry?.duration ?? duration)?.remainingTime;
}

/** Only a single plan follows the events. With several, the user says what is left of each. */
export function updatePlanAndDurationInPartialComplete(
  plans: PartialCompleteData['plans'],
  duration: RemainingWork | undefined,
  minutesDone: number,
  minutesGivenBack: number,
): Pick<PartialCompleteData, 'plans' | 'duration'> {
  const change = ({ remainingTime }: RemainingWork): RemainingWork => ({
    remainingTime: Math.max(0, remainingTime - minutesDone + minutesGivenBack),
    isDefault: false,
  });
  // Without a plan the task's time changes. With one plan that plan's time changes and the task's
  // passes through as it was, so the minutes aren't taken off twice.
  const [entry, ...others] = Object.values(plans ?? {});
  if (!entry) return duration ? { duration: change(duration) } : {};
  const changed =
    others.length > 0 ? plans : { [entry.plan.id]: { ...entry, duration: change(entry.duration) } };
  return { plans: changed, ...(duration && { duration }) };
}

/**
 * The minutes replace what was left rather than being subtracted from it. An id that isn't among
 * the plans changes no time, though the data still counts as updated.
 */
export function updateManuallyRemainingTime(
  planId: string | null | undefined,
  data: PartialCompleteData,
  minutes: number,
): PartialCompleteData {
  const duration: RemainingWork = { remainingTime: minutes, isDefault: false };
  const entry = planId ? data.plans?.[planId] : undefined;
  return {
    ...data,
    updated: true,
    ...(planId && entry && { plans: { ...data.plans, [planId]: { ...entry, duration } } }),
    ...(!planId && data.duration && { duration }),
  };
}

/** Whether nothing is left to do, so that the user can be asked to complete the whole. */
export function showConfirmCompletePopup({ session, plans, duration }: PartialCompleteData): boolean {
  // A session is judged by its own duration, not by the plans. The length check matters because
  // every() is true for an empty list, which would announce a task without plans as finished.
  const entries = session ? [] : Object.values(plans ?? {});
  return entries.length > 0
    ? entries.every((entry) => entry.duration.remainingTime === 0)
    : duration?.remainingTime === 0;
}
