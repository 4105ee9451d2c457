import { getEndOfDayEpoch, getNext7Day, getStartOfToday } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getToggleFilter } from '@/core/selectors';
import type { EventState, RootState, ToggleFilter } from '@/core/store/state';
import { EventType, ViewFilter } from '@/core/vocabulary';
import { isInEpochRang } from '@/model/events/readings';
import { getAllEvents, hasToggleCondition } from '@/queries/events';
import { prepareMobileCalendarData } from './calendarList';

/** The events that a view shows, from scratch; for the calendar its rows. Most views show none. */
export function doEventFilter(
  _dispatch: unknown,
  lastFilter: ViewFilter,
  state: RootState,
  toggleFilter: ToggleFilter = getToggleFilter(state),
  listsSkipped: (event: CalendarEvent) => boolean = () => false,
): Pick<EventState, 'filteredEvents'> {
  const isShown = (event: CalendarEvent) =>
    (!event.temp || listsSkipped(event)) && hasToggleCondition(event, toggleFilter);
  switch (lastFilter) {
    case ViewFilter.TODAY:
      return { filteredEvents: listEventsUntil(getEndOfDayEpoch(), state).filter(isShown) };
    case ViewFilter.NEXT_7_DAYS:
      return { filteredEvents: listEventsUntil(getEndOfDayEpoch(getNext7Day()), state).filter(isShown) };
    case ViewFilter.MOBILE_CALENDAR:
      return { filteredEvents: prepareMobileCalendarData(state).result };
    default:
      return { filteredEvents: noItems };
  }
}

/** Those that last into today or start by the given time. A bundle shows through its members. */
function listEventsUntil(end: number, state: RootState) {
  const start = getStartOfToday().valueOf();
  return getAllEvents(state).filter(
    (event) => event.type !== EventType.BUNDLE && isInEpochRang(event, start, end),
  );
}
