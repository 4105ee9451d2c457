import { convertToValidDateFormat, getStartOfToday } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { getFilteredEvents, getFilteredTasks } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { Operation } from '@/core/store/operation';
import type { AgendaRow } from '@/core/store/state';
import type { CalendarSnippet } from '@/core/store/viewModels';
import { getSectionData } from '@/services/calendar/agenda';

/** While the calendar is shown, the list holds its rows in place of events. */
const isEvent = (item: CalendarEvent | CalendarSnippet): item is CalendarEvent => !('snippetType' in item);

const getRowsOfDays =
  (count: number): Operation<readonly AgendaRow[]> =>
  (_dispatch, getState) => {
    const state = getState();
    const today = getStartOfToday();
    const listed: readonly (CalendarEvent | CalendarSnippet)[] = getFilteredEvents(state);
    return getSectionData(state, {
      events: listed.filter(isEvent),
      tasks: getFilteredTasks(state),
      firstDay: convertToValidDateFormat(today),
      lastDay: convertToValidDateFormat(today.add(count - 1, 'day')),
      withHeaders: count > 1,
      focusIds: ShareCodeValues.lastAddedInAgenda,
    }).result;
  };

export const getTodayData = () => getRowsOfDays(1);

/** Each day has a header, also one without rows. */
export const getNextSevenDaysData = () => getRowsOfDays(7);
