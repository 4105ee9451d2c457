import { casual, type ParsedResult, type Parser, type ParsingResult, type Refiner } from 'chrono-node/en';
import { type DateInput, type DateTime, getMomentForDate } from '@/core/dates';
import { DURATION_PATTERN } from '@/ui/phrases/durations';

/** What a phrase is made of. */
export interface Marks {
  /** "today", "tomorrow". */
  readonly casualDate: boolean;
  readonly clockTime: boolean;
  /** A date together with a clock time. */
  readonly merged: boolean;
  readonly timeAgo: boolean;
  /** "March 12". */
  readonly monthFirst: boolean;
  /** "12 March". */
  readonly dayFirst: boolean;
  /** All in digits: "2026-03-12", "3/12". */
  readonly iso: boolean;
  readonly weekday: boolean;
  /** "this week", "next month". */
  readonly relative: boolean;
}

/** A date phrase in a text, with its dates in the user's time zone. */
export interface DatePhrase {
  readonly text: string;
  readonly index: number;
  readonly start: DateTime;
  readonly end: DateTime | undefined;
  readonly marks: Marks;
}

export interface PhraseOptions {
  /** A phrase that could mean a past or a future date means the future one. */
  readonly forwardDate?: boolean;
}

export const checkHasTime = ({ marks }: DatePhrase): boolean => marks.clockTime && marks.merged;

export const isTimeOnly = ({ marks }: DatePhrase): boolean =>
  marks.clockTime && !marks.casualDate && !marks.merged;

export const shouldIgnoreByTags = ({ marks: { timeAgo, ...others } }: DatePhrase): boolean =>
  timeAgo && !Object.values(others).includes(true);

const countsFromADate =
  /^(?:in|within|this|next|last|past|after)\b|\b(?:ago|earlier|later|before|after|now)$/i;

/** Runs before the library merges what it has found. */
const prepareFindings: Refiner = {
  refine({ text }, results) {
    for (const { start } of results) {
      // The library takes a day for its noon, so in the afternoon today's date would mean next year's.
      const isOpenDay = start.isOnlyWeekdayComponent() || start.isDateWithUnknownYear();
      if (isOpenDay && start.isOnlyDate()) start.imply('hour', 23).imply('minute', 59).imply('second', 59);
    }
    // In a task's name "a second" and "for 3 days" are no dates.
    const isSpan = (result: ParsingResult) =>
      result.tags().has('result/relativeDate') && !countsFromADate.test(result.text);
    // Merged with the time of day in front of it, the "friday" of "evening friday" would get lost.
    const hidesDay = (result: ParsingResult, next: ParsingResult | undefined) =>
      result.tags().has('parser/ENCasualTimeParser') &&
      next?.start.isOnlyTime() === false &&
      /^\W*(?:on|of)?\s*$/i.test(text.slice(result.index + result.text.length, next.index));
    return results.filter((result, index) => !isSpan(result) && !hidesDay(result, results[index + 1]));
  },
};

/** Makes a reader of casual English date phrases, which also knows the given rules. */
export function createPhraseReader(...rules: readonly Parser[]) {
  const parser = casual.clone();
  parser.parsers.push(...rules);
  parser.refiners.unshift(prepareFindings);

  return (text: string, reference?: DateInput, options: PhraseOptions = {}): readonly DatePhrase[] => {
    const now = getMomentForDate(reference ?? undefined);
    // The library knows only the device's zone. It works on the user's wall clock, as if that were the device's.
    const clock = new Date(now.year, now.month - 1, now.day, now.hour, now.minute, now.second);
    return parser.parse(hideDurations(text), clock, options).map((result) => toPhrase(result, now));
  };
}

const readPlainly = createPhraseReader();

/** The start of the first date phrase in the text. */
export const readDate = (text: string, reference?: DateInput): DateTime | undefined =>
  readPlainly(text, reference)[0]?.start;

const durations = new RegExp(DURATION_PATTERN, 'gi');

/** Or the 20 of "March 12 20 min" would be a year, and the 10 of "March 12 10 min" an hour. */
function hideDurations(text: string): string {
  let hidden = '';
  for (const { 0: duration, index } of text.matchAll(durations)) {
    const isDistance =
      /\b(?:in|within)\s+$/i.test(text.slice(0, index)) ||
      /^\s*(?:ago|later|from now)\b/i.test(text.slice(index + duration.length));
    if (!isDistance) hidden += text.slice(hidden.length, index) + '#'.repeat(duration.length);
  }
  return hidden + text.slice(hidden.length);
}

function toPhrase(result: ParsedResult, now: DateTime): DatePhrase {
  const text = getTextWithoutZone(result);
  const start = toUserDate(result.start);
  const end = result.end ? toUserDate(result.end) : undefined;
  const marks = getMarks(result);
  return {
    text,
    index: result.index,
    start: marks.weekday && !end ? placeInNamedWeek(start, text, now) : start,
    end,
    marks,
  };
}

function toUserDate(components: ParsedResult['start']): DateTime {
  const part = (name: Parameters<typeof components.get>[0], length = 2) =>
    String(components.get(name)).padStart(length, '0');
  return getMomentForDate(
    `${part('year', 4)}-${part('month')}-${part('day')}T${part('hour')}:${part('minute')}`,
  );
}

/** "friday next week" goes by the user's weeks, which the library doesn't know. */
function placeInNamedWeek(date: DateTime, text: string, now: DateTime): DateTime {
  const which = /\b(this|next)\s*week\b/i.exec(text)?.[1]?.toLowerCase();
  if (!which) return date;
  const first = now.add(which === 'next' ? 1 : 0, 'week').startOf('week');
  return first.add((date.weekday - first.weekday + 7) % 7, 'day').at(date.hour, date.minute);
}

/** Times are the user's own, and what the library takes for a zone is mostly a word: "5pm get milk". */
function getTextWithoutZone(result: ParsedResult): string {
  const tags = result.tags();
  const isFromNow = tags.has('result/relativeDateAndTime') || tags.has('casualReference/now');
  const namesZone = result.start.isCertain('timezoneOffset') && !isFromNow;
  return namesZone ? result.text.replace(/[\s,(]+[a-z]{2,4}\)?$/i, '') : result.text;
}

const MONTH = '(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)[a-z]*';
const monthFirst = new RegExp(String.raw`\b${MONTH}[\s.,/-]*\d{1,2}(?!\d)`, 'i');
const dayFirst = new RegExp(String.raw`\b\d{1,2}(?:st|nd|rd|th)?[\s,/-]*(?:of\s+)?${MONTH}`, 'i');

/** The library names only some of its rules in a result; the others show in the text. */
function getMarks(result: ParsedResult): Marks {
  const { text, start } = result;
  const tags = result.tags();
  const clockTime = tags.has('parser/ENTimeExpressionParser');
  const relative = /\b(?:this|next|last|past)\s*(?:week|month|year)\b/i.test(text);
  const namesDay = start.isCertain('day') || start.isCertain('weekday') || start.isCertain('month');
  return {
    casualDate: tags.has('parser/ENCasualDateParser'),
    clockTime,
    merged: clockTime && (namesDay || relative),
    timeAgo: /\b(?:ago|earlier|before)$/i.test(text),
    monthFirst: monthFirst.test(text),
    dayFirst: dayFirst.test(text),
    iso: /\d\/\d|\d[.-]\d+[.-]\d/.test(text),
    weekday: /\b(?:mon|tue|wed|thu|fri|sat|sun)(?!th)/i.test(text),
    relative,
  };
}
