import { weakMapMemoize } from '@reduxjs/toolkit';
import type { CalendarEvent, SessionId } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { isSameSession, isSession } from '@/core/getters/session';
import { Logger } from '@/core/logging/logger';
import { getFirestoreOrderedByCollection } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { RootState, ToggleFilter } from '@/core/store/state';
import { EventType } from '@/core/vocabulary';
import { indexOf } from './index/sharedIndex';
import { SearchScope, searchByName } from './search';
import { passesCompleteOption } from './views';

export { getFilteredEvents } from '@/core/selectors';

/** No value for an event in the trash. */
export function findEvent(id: string | null | undefined, state: RootState): CalendarEvent | undefined {
  Logger.consoleLog('find event called');
  const event = id ? indexOf(state).events.get(id) : undefined;
  return event?.inTrash ? undefined : event;
}

/** Those in the trash are left out. */
export const getAllEvents = (state: RootState): readonly CalendarEvent[] =>
  withoutTrash(getFirestoreOrderedByCollection(state, collections.EVENTS));

const withoutTrash = weakMapMemoize((events: readonly CalendarEvent[]) =>
  events.filter(({ inTrash }) => !inTrash),
);

/** Whether the quick filter shows the event. */
export const hasToggleCondition = (
  { completed, completedAt }: Pick<CalendarEvent, 'completed' | 'completedAt'>,
  toggleFilter: Pick<ToggleFilter, 'completeOption'>,
): boolean => passesCompleteOption(completed, completedAt, toggleFilter);

const compareTexts = (a = '', b = '') => (a < b ? -1 : a > b ? 1 : 0);

/** By name, then by start. */
export const sortSearchEvents = (a: CalendarEvent, b: CalendarEvent): number =>
  compareTexts(a.name ?? '', b.name ?? '') || compareTexts(a.start, b.start);

/** The events whose names come close to the term, the closest first. */
export const searchEvents = (
  term: string | null | undefined,
  state: RootState,
  scope: SearchScope,
): readonly CalendarEvent[] =>
  scope === SearchScope.ALL_EVENTS ? searchByName(term, getSearchable(getAllEvents(state))) : noItems;

/** A bundle is found through its members. */
const getSearchable = weakMapMemoize((events: readonly CalendarEvent[]) =>
  events.filter(({ name, type }) => name && type !== EventType.BUNDLE).sort(sortSearchEvents),
);

/** The completed events of a task, or of one of its sessions, in the order of their starts. */
export function getCompletedEvents(
  state: RootState,
  _ignored: unknown,
  userId: string | null | undefined,
  taskId: string | null | undefined,
  sessionId?: SessionId | null,
): readonly CalendarEvent[] {
  if (!userId || !taskId) return noItems;
  return indexOf(state)
    .eventsOf(taskId)
    .filter(
      (event) =>
        event.completed === true && (!isSession(sessionId) || isSameSession(event.sessionId, sessionId)),
    )
    .sort((a, b) => compareTexts(a.start, b.start));
}
