import type { CalendarEvent } from '@/core/documents';
import { getBundleId, getToggleFilter } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import * as bundles from '@/model/events/bundles';
import { type MaybeId, query } from '@/operations/commands';
import { isBundle } from '@/queries/eventDisplay/kinds';
import { findEvent, getAllEvents, hasToggleCondition } from '@/queries/events';

const selectShownMembers = (state: RootState, bundleId: string): readonly CalendarEvent[] =>
  bundles.getBundleMembers(getAllEvents(state), bundleId, (member) =>
    hasToggleCondition(member, getToggleFilter(state)),
  );

const showBundle = (bundleId: string | null, filteredEvents: readonly CalendarEvent[]) => ({
  type: ActionType.BUNDLE_ID_AND_MEMBERS,
  payload: { filteredEvents, bundleId },
});

/** Makes the members of the bundle the list that is shown. */
export const getBundleMembers =
  (eventId: MaybeId): Operation =>
  (dispatch, getState) => {
    const event = findEvent(eventId, getState());
    if (!isBundle(event) || !event?.bundleId) return;
    dispatch(showBundle(event.bundleId, selectShownMembers(getState(), event.bundleId)));
  };

export const clearBundleDataInStore = () => showBundle(null, []);

/**
 * The rows of the bundle that is shown, or null without one. The members are looked up anew: the next delivery
 * of events puts those of the view back into the list.
 */
export const getBundleData = () =>
  query((state) => {
    const bundleId = getBundleId(state);
    return bundleId ? bundles.getBundleMemberList(state, selectShownMembers(state, bundleId)).result : null;
  });
