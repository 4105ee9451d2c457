import type { CalendarEvent } from '@/core/documents';
import { getFilteredEvents, getLastFilter } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { ListenerPayload } from '@/core/store/actions';
import { keepList } from '@/core/utils/equality';
import { ViewFilter } from '@/core/vocabulary';
import { doEventFilter } from '@/services/calendar/eventsOfView';
import type { Arrival } from './listen';

const viewsWithEvents: readonly ViewFilter[] = [
  ViewFilter.TODAY,
  ViewFilter.NEXT_7_DAYS,
  ViewFilter.MOBILE_CALENDAR,
];

export function deriveFromEvents({ state, added, modified }: Arrival<CalendarEvent>): ListenerPayload {
  if (added.length + modified.length > 0) ShareCodeValues.lastUpdateTimestampInData = Date.now();
  const view = getLastFilter(state);
  if (!viewsWithEvents.includes(view)) return {};
  const { filteredEvents } = doEventFilter(null, view, state);
  return { filteredEvents: keepList(getFilteredEvents(state), filteredEvents) };
}
