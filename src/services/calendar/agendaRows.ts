import type { CalendarEvent, Task } from '@/core/documents';
import type { AgendaRow } from '@/core/store/state';
import { getRandomUUID, isDeepEqual } from '@/core/utils';
import { AgendaSectionType } from '@/core/vocabulary';
import { getEndEpoch, getStartEpoch } from '@/model/events/readings';

export const createHeader = (date: string, sectionType: AgendaSectionType): AgendaRow => ({
  isSection: true,
  date,
  draggable: false,
  sectionType,
});

/** A fixed event, or the part of it that lies on the day. */
export const createFixedRow = (event: CalendarEvent, day: string): AgendaRow => ({
  sectionType: AgendaSectionType.DAY,
  sectionStart: day,
  draggable: false,
  event,
  task: null,
  startEpoch: getStartEpoch(event),
  endEpoch: getEndEpoch(event),
});

/** A block that lasts over midnight has one row. */
export const createBlockRow = (event: CalendarEvent, task: Task, day: string): AgendaRow => ({
  id: getRandomUUID(),
  sectionType: AgendaSectionType.DAY,
  sectionStart: day,
  draggable: true,
  event,
  task,
  isLeaf: true,
  startEpoch: getStartEpoch(event),
  endEpoch: getEndEpoch(event),
});

/** Work that has no time on its day. */
export const createMarkerRow = (
  event: CalendarEvent,
  task: Task,
  sectionType: AgendaSectionType,
  isLeaf: boolean,
): AgendaRow => ({
  id: getRandomUUID(),
  sectionType,
  sectionStart: event.end ?? '',
  draggable: true,
  event,
  task,
  isLeaf,
});

export const getAgendaRowKey = ({ sectionType, date, sectionStart, event }: AgendaRow): string =>
  sectionType + (date ?? sectionStart) + event?.id;

/** Whatever their ids, which are new each time, except for the one that the list is to bring into focus. */
export const isSameAgendaRow = (a: AgendaRow, b: AgendaRow): boolean =>
  a.sectionStart === b.sectionStart &&
  a.sectionType === b.sectionType &&
  a.date === b.date &&
  a.startEpoch === b.startEpoch &&
  a.endEpoch === b.endEpoch &&
  a.isLeaf === b.isLeaf &&
  a.focused === b.focused &&
  (!b.focused || a.id === b.id) &&
  a.task === b.task &&
  isDeepEqual(a.event, b.event);
