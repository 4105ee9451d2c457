import type { CalendarEvent } from '@/core/documents';
import type { CalendarSnippet } from '@/core/store/viewModels';
import { SnippetType, TShirtValue } from '@/core/vocabulary';
import { getTitle } from '@/queries/eventDisplay/title';

/** Empty space below every row but a bundle's member. It counts into the row's height. */
export const PADDING_BOTTOM = 11;
export const LEFT_PART_WIDTH = 106;
export const CHECK_BOX_SIZE = 24;
export const CHECK_BOX_PADDING = 16;
export const ROW_MARGIN_RIGHT = 11;
export const EVENT_ROW_PADDING = 12;
export const EVENT_ROW_PADDING_TOP = 9;
/** Three lines: the start, and the duration in up to two. */
export const TIME_COLUMN_HEIGHT = 48;

const TITLE_FONT_SIZE = 14;
const TITLE_LINE_HEIGHT = 19;

/** The width left for a title. */
export const getEventRowWidth = (windowWidth: number): number =>
  windowWidth -
  (LEFT_PART_WIDTH + CHECK_BOX_SIZE + 2 * CHECK_BOX_PADDING + ROW_MARGIN_RIGHT + 2 * EVENT_ROW_PADDING);

export const getBundleEventNumberOfLines = (text: string, fontSize = TITLE_FONT_SIZE, width = 200): 1 | 2 =>
  ((text.length || 1) * fontSize) / width / 1.5 >= 2 ? 2 : 1;

/** Free time has no event. */
export const getEvent = ({ event }: CalendarSnippet): CalendarEvent | undefined =>
  event && 'id' in event ? event : undefined;

export const getEventTitle = (event: CalendarEvent | undefined): string => getTitle(event?.name ?? '', event);

const sizes = {
  [TShirtValue.SMALL]: { height: 37, lines: 1 },
  [TShirtValue.MEDIUM]: { height: 74, lines: 2 },
  [TShirtValue.LARGE]: { height: 128, lines: 3 },
};

export const getRowSize = (row: CalendarSnippet): TShirtValue | undefined =>
  row.isAllDay ? TShirtValue.SMALL : row.tShirtValue;

export function getTitleLines(row: CalendarSnippet, rowWidth: number, fontScale = 1): number {
  return row.isBundleMember
    ? getBundleEventNumberOfLines(getEventTitle(getEvent(row)), TITLE_FONT_SIZE * fontScale, rowWidth)
    : sizes[getRowSize(row) ?? TShirtValue.SMALL].lines;
}

/** From the row's data alone, so that the list can jump to a row that it has never drawn. */
export function getSnippetHeight(row: CalendarSnippet, rowWidth: number, fontScale = 1): number {
  const timeHeight = Math.ceil(TIME_COLUMN_HEIGHT * fontScale);
  if (row.isBundleMember)
    return Math.max(timeHeight, getTitleLines(row, rowWidth, fontScale) === 2 ? 67 : 48);
  const size = getRowSize(row);
  if (size) {
    const { height, lines } = sizes[size];
    const titleHeight = Math.ceil(lines * TITLE_LINE_HEIGHT * fontScale) + 2 * EVENT_ROW_PADDING_TOP;
    return Math.max(timeHeight, Math.max(height, titleHeight) + PADDING_BOTTOM);
  }
  return (row.snippetType === SnippetType.EMPTY_HOLDER ? 48 : 32) + PADDING_BOTTOM;
}

/** A row as the list takes it, with the place where it lies. */
export interface PlacedRow extends Pick<CalendarSnippet, 'snippetType' | 'sectionStart' | 'startEpoch'> {
  readonly event: CalendarEvent | undefined;
  readonly snippet: CalendarSnippet;
  readonly top: number;
  readonly height: number;
}

export function placeRows(
  snippets: readonly CalendarSnippet[],
  rowWidth: number,
  fontScale = 1,
): readonly PlacedRow[] {
  let bottom = 0;
  return snippets.map((snippet) => {
    const { snippetType, sectionStart, startEpoch } = snippet;
    const height = getSnippetHeight(snippet, rowWidth, fontScale);
    const top = bottom;
    bottom += height;
    return { snippetType, sectionStart, startEpoch, event: getEvent(snippet), snippet, top, height };
  });
}

/** The day of the second row on screen: the first one lies under the pinned header. */
export const getDayAtOffset = (rows: readonly PlacedRow[], offset: number): string | undefined =>
  rows.find(({ top }) => top > offset)?.sectionStart;

export const findHeaderOfDay = (rows: readonly PlacedRow[], day: string): number =>
  rows.findIndex((row) => row.snippetType === SnippetType.SECTION && row.sectionStart === day);

/** The row above the event, which the pinned header covers; without an event, the day's header. */
export const getOpeningIndex = (rows: readonly PlacedRow[], today: string, eventId?: string): number =>
  Math.max(
    0,
    eventId ? rows.findIndex(({ event }) => event?.id === eventId) - 1 : findHeaderOfDay(rows, today),
  );
