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
  const listed = getFilteredEvents(state);
  // A skipped session stays until the view is opened anew.
  const known = new Set<object>([...listed, ...added, ...modified]);
  const { filteredEvents } = doEventFilter(null, view, state, undefined, (event) => known.has(event));
  return { filteredEvents: keepList(listed, filteredEvents) };
}
