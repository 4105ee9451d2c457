import type { DateTime } from '@/core/dates';
import { DURATION_PATTERN } from '@/ui/phrases/durations';
import { CLOCK_TIME, type ClockReading, type PartOfDay, readClockTime } from './clockTimes';
import type { FoundDays } from './days';
import type { PlanKeyword } from './planKeywords';

/** What may follow words that only their place tells from the rest of the name. */
export const isAtEnd = new RegExp(
  String.raw`^\s*(?:$|[,;.!?)]|due\b|(?:for\s+)?(?:${DURATION_PATTERN}))`,
  'i',
);
/** "at 12 Oak Street", "Sunday Times" */
export const isBeforeName = /^[ \t]+[A-Z]/;
const isBeforePreposition = /^\s+(?:w\/|(?:with|in|at|about|for|to)\b)/i;
/** "pages 10-12", "chapter 3-4" */
const isCounting = /(?:[a-rt-z]s|#|\b(?:pp?|page|chapter|ch|part|section|step|lesson|unit|level|no))\.?\s*$/i;

const PARTING = String.raw`(?:\s*[,–-])?\s+`;
/** Neither "3.5%" nor the first of two times. */
const TIME_END = String.raw`(?![\w/%€$£]|[.,:–-]\w|\s*(?:and|or|&)\s*\d)`;
const timeBehind = new RegExp(
  String.raw`^(?:${PARTING}|\s*(?=@))(?:(by|before|after)\s+)?${CLOCK_TIME}${TIME_END}`,
  'i',
);
const TIME_START = String.raw`(?<![^\s(])(?<!\b(?:and|or)\s+(?:at\s+)?)`;
const timeInFront = new RegExp(String.raw`${TIME_START}${CLOCK_TIME}${PARTING}(?:on\s+)?$`, 'i');
const timeAnywhere = new RegExp(TIME_START + CLOCK_TIME + TIME_END, 'gi');

/** The clock time of a date, and where it stands. */
export interface FoundTime extends ClockReading {
  readonly startIndex: number;
  readonly endIndex: number;
  readonly isApart?: boolean;
  readonly keyword?: PlanKeyword;
}

type TimeReader = (groups: readonly (string | undefined)[]) => ClockReading | undefined;

export interface DatePlace {
  readonly days: FoundDays;
  /** Where the date ends, with its part of the day. */
  readonly endIndex: number;
  readonly partOfDay: PartOfDay | undefined;
  /** Where the phrase before it ends. */
  readonly from: number;
  /** Where the next date begins: of "20 Nov 23:00 to 21 Nov", 21 is no hour. */
  readonly until: number;
  /** The text has no other date that the time could belong to. */
  readonly isOnly: boolean;
}

/** Only single days have a time. */
export function findTime(text: string, place: DatePlace, now: DateTime): FoundTime | undefined {
  const { days, endIndex, from, until, isOnly } = place;
  if (!days.first.isSame(days.last)) return undefined;
  const partOfDay = place.partOfDay ?? getUsualPart(text);
  const passed = days.first.isBefore(now) ? 60 * now.hour + now.minute : 0;
  const readTime: TimeReader = (groups) => readClockTime(groups, partOfDay, passed);
  return (
    findTimeBehind(text, endIndex, until, readTime) ??
    findTimeInFront(text, from, days.startIndex, readTime) ??
    (isOnly ? findTimeApart(text, days.startIndex, endIndex, readTime) : undefined)
  );
}

const eveningWords =
  /\b(?:dinner|supper|sunset|drinks|party|concert|gig|movie|cinema|theat(?:re|er)|opera|pub|quiz|book club|date night)\b/i;
/** Nobody has dinner at seven in the morning. */
function getUsualPart(text: string): PartOfDay | undefined {
  if (/\b(?:breakfast|wake|alarm|sunrise)\b/i.test(text)) return 'morning';
  return eveningWords.test(text) ? 'afternoon' : undefined;
}

/** "friday at 3", "tomorrow by noon" */
function findTimeBehind(
  text: string,
  startIndex: number,
  until: number,
  readTime: TimeReader,
): FoundTime | undefined {
  const match = timeBehind.exec(text.slice(startIndex, until));
  if (!match) return undefined;
  const [all, keyword, ...groups] = match;
  const reading = readTime([all, ...groups]);
  const endIndex = startIndex + all.length;
  const rest = text.slice(endIndex);
  const isTime = {
    form: true,
    word: !isBeforeName.test(rest),
    place: keyword !== undefined || isAtEnd.test(rest) || /^\s+w(?:ith\b|\/)/i.test(rest),
  };
  if (!reading || !isTime[reading.certainty]) return undefined;
  return {
    ...reading,
    startIndex,
    endIndex,
    ...(keyword && { keyword: keyword.toLowerCase() as PlanKeyword }),
  };
}

/** "at 3 on friday", "2-4 tomorrow" */
function findTimeInFront(
  text: string,
  from: number,
  endIndex: number,
  readTime: TimeReader,
): FoundTime | undefined {
  const match = timeInFront.exec(text.slice(from, endIndex));
  const reading = match && readTime(match);
  if (!match || !reading) return undefined;
  const startIndex = from + match.index;
  const before = text.slice(0, startIndex);
  const isPlaced =
    reading.end === undefined ? /\b(?:by|before|after)\s+$/i.test(before) : !isCounting.test(before);
  if (reading.certainty === 'place' && !isPlaced) return undefined;
  return { ...reading, startIndex, endIndex };
}

/** "call Bob at 3 about the rent tomorrow", but not "watch the 3pm news today" */
function findTimeApart(
  text: string,
  dayStart: number,
  dayEnd: number,
  readTime: TimeReader,
): FoundTime | undefined {
  for (const match of text.matchAll(timeAnywhere)) {
    const startIndex = match.index;
    const endIndex = startIndex + match[0].length;
    const rest = text.slice(endIndex);
    const isPlaced =
      (startIndex === 0 && /\d/.test(match[0])) || isAtEnd.test(rest) || isBeforePreposition.test(rest);
    // "exams of class 11a"
    if (/\d[ap]$/i.test(match[0])) continue;
    const isOutside = endIndex <= dayStart || startIndex >= dayEnd;
    const reading = isPlaced && isOutside ? readTime(match) : undefined;
    if (reading && reading.certainty !== 'place') return { ...reading, startIndex, endIndex, isApart: true };
  }
  return undefined;
}
