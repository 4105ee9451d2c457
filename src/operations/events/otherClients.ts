import type { DateInput } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import * as bundles from '@/model/events/bundles';
import { type MaybeId, query, reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { isUnscheduledEvent } from '@/queries/eventDisplay/kinds';
import { findEvent, getAllEvents } from '@/queries/events';
import { convertUnScheduleEventToDynamic } from '@/services/events/conversion';

/** One member for each piece of work in the bundle. */
export const getBundleMembersWithBundleAndZoneId = (
  bundleId: MaybeId,
  accept?: (event: CalendarEvent) => boolean,
) =>
  query((state) => {
    const members = bundles.getBundleMembers(getAllEvents(state), bundleId, accept);
    return Array.from(bundles.mappingBundleMembers(members).values(), ({ event }) => event);
  });

export const setSearchedEvents = (payload: readonly CalendarEvent[]) => ({
  type: ActionType.SET_SEARCHED_EVENTS,
  payload,
});

/** Pins work for which the scheduler found no time at the given start. */
export const createDynamicEventForUnscheduledEvent =
  (eventId: MaybeId, start: DateInput): Operation<boolean> =>
  (dispatch, getState) => {
    const event = findEvent(eventId, getState());
    if (!isUnscheduledEvent(event)) return false;
    const result = convertUnScheduleEventToDynamic(getState(), event, start);
    return dispatch(writeChanges(result, reportAs('UPDATE_EVENT', [eventId])));
  };
