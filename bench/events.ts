import { convertToValidDateFormat, getDaysFromNow, getEpochOfDate } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { getTaskList } from '@/queries/tasks';
import { getSectionData } from '@/services/calendar/agenda';
import { prepareMobileCalendarData } from '@/services/calendar/calendarList';
import { compare, type Row } from './measure';

type Build = (state: RootState, events: readonly CalendarEvent[]) => unknown;

const time = (day: string, minutes: number) =>
  `${day}T${String(Math.floor(minutes / 60)).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}:00`;

/** On so many days from today on. Every tenth is an all-day event or lasts over midnight. */
function createEvents(state: RootState, count: number, days: number): CalendarEvent[] {
  const tasks = getTaskList(state);
  return Array.from({ length: count }, (_, index): CalendarEvent => {
    const day = getDaysFromNow(index % days);
    const nextDay = getDaysFromNow((index % days) + 1);
    const task = tasks[(index * 7) % tasks.length];
    const common = { id: `event${index}`, userId: 'bench', name: `Event ${index}`, completed: false };
    if (index % 20 === 0) {
      return { ...common, type: 'IMPORTED', allDay: true, start: day, end: nextDay };
    }
    const start = time(day, (index * 7) % 1380);
    const end = index % 20 === 10 ? time(nextDay, 60) : time(day, ((index * 7) % 1380) + 45);
    const times = { start, end, startTimeStamp: getEpochOfDate(start), endTimeStamp: getEpochOfDate(end) };
    return index % 20 === 10
      ? { ...common, ...times, type: 'BLOCKED', allDay: false }
      : {
          ...common,
          ...times,
          type: 'DYNAMIC',
          allDay: false,
          taskId: task?.id ?? null,
          planId: `plan${index}`,
        };
  });
}

async function measureBuild(state: RootState, work: string, days: number, build: Build): Promise<Row> {
  const [few, many] = [createEvents(state, 200, days), createEvents(state, 2000, days)];
  const fresh = (events: readonly CalendarEvent[]) => events.map((event) => ({ ...event }));
  let now = { few, many };
  const prepare = () => {
    now = { few: fresh(few), many: fresh(many) };
  };
  const measureAgainst = (yardstick: () => unknown) =>
    compare(work, null, { prepare, work: () => build(state, now.many), yardstick }, 200);
  const { ratio } = await measureAgainst(() => structuredClone(now.many));
  const { ratio: growth } = await measureAgainst(() => build(state, now.few));
  return { work, ratio, limit: 2, growth, growthLimit: 12 };
}

/** The growth is that of the time from 200 events to 2,000. */
export const measureEvents = async (state: RootState): Promise<readonly Row[]> => [
  await measureBuild(state, 'the agenda of Today, 2,000 events', 1, (_, events) => {
    const today = convertToValidDateFormat();
    // No row is left over from the round before.
    ShareCodeValues.agendaRows = [];
    return getSectionData(state, { events, tasks: [], firstDay: today, lastDay: today, withHeaders: false });
  }),
  await measureBuild(state, "the calendar's rows, 2,000 events", 20, prepareMobileCalendarData),
];
