import { getFormattedDate } from '@/core/dates';
import type { SessionId } from '@/core/documents';
import type { ListRow } from '@/core/store/state';
import { AgendaSectionType, SnippetType, ViewFilter } from '@/core/vocabulary';

/** Keeps the number of parts the same where a row lacks one. No document has this id. */
const missing = 'null';

/** The "-" stands before each part that is there. */
const withParts = (start: string, ...parts: readonly (string | number | null | undefined)[]): string =>
  [start, ...parts.filter((part) => part !== undefined && part !== null)].join('-');

const sessionParts = (sessionId: SessionId | null | undefined) => [sessionId?.start, sessionId?.number];

const headerSuffixes: Readonly<Partial<Record<AgendaSectionType, string>>> = {
  [AgendaSectionType.UNSCHEDULED]: ' - Unscheduled:',
  [AgendaSectionType.NEW]: ' - New:',
};

/** The text of a day's header, which is its key as well. */
export const getSectionHeaderText = (header: Pick<ListRow, 'date' | 'sectionType'>): string =>
  `${getFormattedDate(header.date) ?? ''}${(header.sectionType && headerSuffixes[header.sectionType]) ?? ''}`;

/** No value for a kind of row that the calendar's list does not know. */
function getCalendarKey(row: ListRow): string | undefined {
  const day = row.sectionStart ?? missing;
  switch (row.snippetType) {
    case SnippetType.EVENT:
      return `${row.event?.id ?? missing}-${day}`;
    case SnippetType.OPEN:
      return `${row.startEpoch ?? missing}-${day}`;
    case SnippetType.SECTION:
    case SnippetType.EMPTY_HOLDER:
      return `${row.snippetType}-${day}`;
    default:
      return undefined;
  }
}

/**
 * The key of a list's row. Selection, drag and drop and the popups tie their data to it, so that everyone has
 * to ask with the same list and the same advanced-filter flag.
 */
export function getItemUniqueKey(
  row: ListRow,
  list: ViewFilter | null | undefined,
  isAdvancedFilter = false,
): string {
  if (isAdvancedFilter) {
    const id = row.task?.id ?? row.id ?? missing;
    return withParts(`advanced-filter-${id}`, ...sessionParts(row.sessionProps?.sessionId));
  }
  const calendarKey = list === ViewFilter.MOBILE_CALENDAR ? getCalendarKey(row) : undefined;
  if (calendarKey) return calendarKey;
  if (row.sectionType === AgendaSectionType.PLUS) return `flat-list-plus-section-${row.date}-${list}`;
  if (row.isSection) return getSectionHeaderText(row);

  const eventId = row.event?.id ?? missing;
  const day = row.sectionStart ?? missing;
  switch (list) {
    case ViewFilter.TRASH:
    case ViewFilter.TREE:
    case ViewFilter.INBOX:
      return `${row.id ?? missing}-${list}`;
    case ViewFilter.TODAY:
    case ViewFilter.NEXT_7_DAYS:
      return `${row.task ? (row.task.id ?? missing) : day}-${eventId}-${list}`;
    case ViewFilter.SUGGESTION:
      return withParts(
        row.task?.id ?? '',
        row.plan?.id,
        ...sessionParts(row.session?.sessionId),
        row.event?.id,
      );
    default:
      return `${row.task?.id ?? missing}-${eventId}-${row.plan?.id ?? missing}-${day}-${list}`;
  }
}
