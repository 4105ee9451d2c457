/*
 * Turns calendar events into what a calendar draws: entries with display colours and dates, and
 * the styles that follow from them. Filtering comes first and attaches to each bundle its passing
 * members; the entries are then coloured and placed in the calendar. The values that this replaces
 * move to "org" fields, from which toFireStoreEvent restores the stored event. Styles come last,
 * as they read the colour that was worked out before.
 */
import {
  addMinutes,
  type DateInput,
  getDifferentMillisecondsBetween,
  getEndOfDay,
  getMomentWithTimeZoneForDate,
  getStartOfDay,
  normalizedToSlotLength,
  ONE_MINUTE,
} from '@/core/dates';
import type { CalendarEvent, ColorObject } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import type { HeatMapType } from '@/core/vocabulary';
import { type CalendarEntry, type EventTheme, getNormalizeColor, readHexColor } from './colors';
import {
  hasBundleEventStyle,
  isAllDayNoFreeNoSideLined,
  isBundle,
  isDynamicNonTimeBlockEvent,
  isEventInPast,
  isTopBarEvent,
  isUnscheduledEvent,
} from './kinds';
import type { DisplayedEvent } from './storedForm';

type Selection = readonly Pick<CalendarEvent, 'id'>[] | null | undefined;

type Mode = HeatMapType | null | undefined;

interface Colored {
  readonly color: ColorObject;
  readonly orgColor?: CalendarEvent['color'];
}

/**
 * Expects the event with its stored colour. Applied to its own result, it would put the display
 * colour into orgColor, and from there it would be stored.
 */
export const normalizeColor = (
  event: CalendarEntry,
  selected: Selection,
  mode: Mode,
  theme: EventTheme,
): CalendarEntry & Colored => ({
  ...event,
  orgColor: event.color,
  color: getNormalizeColor(event, selected, mode, theme),
});

export function toBigCalendarEvent(
  event: CalendarEntry,
  selected: Selection,
  mode: Mode,
  slotLength: number,
  timeZone: string,
  theme: EventTheme,
): DisplayedEvent {
  const { name, allDay, start, end } = event;
  // The dates have to be spread last, since the event brings its stored allDay, start and end
  // along. An all-day block loses its allDay flag so that it stands among the hours. It runs to
  // the end of its last day: one from 29 to 30 March covers both days.
  return {
    ...normalizeColor(event, selected, mode, theme),
    title: name,
    orgAllDay: allDay,
    orgStart: start,
    orgEnd: end,
    ...(isAllDayNoFreeNoSideLined(event)
      ? {
          allDayNoFreeNoSideLined: true,
          allDay: false,
          start: getStartOfDay(start).toDate(),
          end: getEndOfDay(end).toDate(),
        }
      : getPlace(event, slotLength, timeZone)),
  };
}

/** Above the hours, or among them with at least the length of a slot. */
function getPlace(event: CalendarEvent, slotLength: number, timeZone: string) {
  const allDay = isTopBarEvent(event);
  // An unscheduled event is drawn 30 minutes long, whatever end it has.
  const end = isUnscheduledEvent(event) ? addMinutes(event.start, 30) : event.end;
  const startInZone = getMomentWithTimeZoneForDate(event.start, timeZone);
  const endInZone = getMomentWithTimeZoneForDate(end, timeZone);
  if (!allDay) return { allDay, ...normalizedToSlotLength(startInZone, endInZone, slotLength) };
  // Ten characters are a date without a time, such as 2025-03-30. It names the last day, so
  // without endOf the entry would stop at that day's first moment.
  const isDay = typeof end === 'string' && end.length === 10;
  return { allDay, start: startInZone, end: isDay ? endInZone.endOf('day') : endInZone };
}

export const toBigCalendarEvents = (
  events: readonly CalendarEntry[],
  ...settings: [Selection, Mode, number, string, EventTheme]
): DisplayedEvent[] =>
  events
    .filter(({ dontShowOnCalendar }) => !dontShowOnCalendar)
    .map((event) => toBigCalendarEvent(event, ...settings));

type EventFilter = (event: CalendarEvent) => boolean;

/** The events that pass; a bundle only with those of its members that pass. */
export const prepareCalendarEvents = (
  events: readonly CalendarEvent[],
  filter: EventFilter,
  getMembers: (bundleId: string | null | undefined, filter: EventFilter) => readonly CalendarEvent[],
): CalendarEntry[] =>
  events.filter(filter).flatMap((event): CalendarEntry[] => {
    // Only bundles that passed the filter themselves get here, so one that fails takes its members
    // with it.
    if (!isBundle(event)) return [event];
    const subEvents = getMembers(event.bundleId, filter);
    // A bundle without a passing member disappears instead of being shown empty. The others are
    // copied, which leaves the stored event without subEvents.
    return subEvents.length > 0 ? [{ ...event, subEvents }] : [];
  });

export function getBundleEvents(event: CalendarEntry): readonly CalendarEvent[] {
  // A dynamic event without a time block is drawn like a bundle, so it counts as its own only
  // member.
  if (isDynamicNonTimeBlockEvent(event)) return [event];
  return isBundle(event) ? (event.subEvents ?? noItems) : noItems;
}

/**
 * Without a selection and a mode, the strip colour depends on the event and the theme alone.
 */
export const getEventBackgroundColorFromFireStoreEvent = (event: CalendarEvent, theme: EventTheme): string =>
  getNormalizeColor(event, null, null, theme).sb;

const struckThrough = (done: boolean | null | undefined) =>
  done ? ({ textDecorationLine: 'line-through' } as const) : {};

export const getCompleteStyle = ({ isCompleted }: { readonly isCompleted?: boolean }) =>
  struckThrough(isCompleted);

export const getSubEventStyle = ({ completed }: CalendarEvent) => struckThrough(completed);

/**
 * Needs an event that normalizeColor has already been through. Events in bundle style have no
 * strip on the left and a background of 80% opacity.
 */
export function getEventStyle(event: CalendarEvent & Colored) {
  const { color, completed } = event;
  const isFlat = hasBundleEventStyle(event);
  return {
    borderWidth: 1,
    borderColor: '#ddd',
    borderLeftWidth: isFlat ? 0 : 4,
    borderLeftColor: color.sb,
    borderRadius: 4,
    minHeight: '18px',
    backgroundColor: isFlat ? hex2rgb(color.bg, 0.8) : color.bg,
    color: color.fg,
    opacity: isEventInPast(event) ? 0.4 : 1,
    ...struckThrough(completed),
  };
}

/**
 * With alpha 0.8, "#4285f4" becomes "rgba(66,133,244,0.8)". An alpha of 0 is kept, because only
 * undefined counts as missing. Other notations, such as "navy", come back unchanged and without
 * the alpha.
 */
export const hex2rgb = (hex: string, alpha?: number): string =>
  hex.startsWith('#')
    ? `rgba(${[...readHexColor(hex), ...(alpha === undefined ? [] : [alpha])].join(',')})`
    : hex;

/**
 * The limit is 45 minutes and belongs to the range: 45 minutes pass, 46 don't.
 */
export const isHalfHourOrLessThanEvent = (start: DateInput, end: DateInput): boolean =>
  getDifferentMillisecondsBetween(start, end) <= 45 * ONE_MINUTE;
