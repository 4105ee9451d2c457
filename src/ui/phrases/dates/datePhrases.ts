import { type DateInput, type DateTime, getMomentForDate } from '@/core/dates';
import { PART_OF_DAY, type PartOfDay } from './clockTimes';
import { type FoundDays, findDays } from './days';
import { findTime, isAtEnd, isBeforeName } from './placedTimes';
import { findKeyword, type PlanKeyword } from './planKeywords';
import { getSpan, type TextSpan } from './spans';

/** A date in a text, with its keyword and its clock time. */
export interface DatePhrase extends TextSpan {
  readonly days: FoundDays;
  readonly keyword: PlanKeyword | undefined;
  /** Behind "due" or "deadline". */
  readonly isDue: boolean;
  readonly time: { readonly start: DateTime; readonly end: DateTime | undefined } | undefined;
  /** Only where the time stands apart from the date: "tomorrow call Bob at 3". */
  readonly timeSpan: TextSpan | undefined;
}

const DUE = /\b(?:is\s+|are\s+)?(?:deadline(?:\s+is)?|due(?:\s+back)?(?:\s+(?:to|by|on|in|before))?):?\s+$/i;

/** These tie a date to the name: "notes of last friday", "slides for tomorrow", "every friday". */
const TIE =
  /(?:\b(?:of|about|for|to|the|an?|my|your|our|his|her|their|this|first|second|third|fourth|last|past|previous|every|each|weekly|other|some|any|no|until|till?|since|than|is|are|with|without|per|black|good|cyber|easter)|['’]s|[&+#])\s+$/i;
/** "2 days before friday", "move lunch from monday to friday" */
const TIE_OF_KEYWORD =
  /\b(?:(?:minute|hour|day|week|month)s?|(?:move|reschedule|postpone|shift|change|switch)\b.*)\s+$/i;

const partOfDayBehind = new RegExp(String.raw`^\s+${PART_OF_DAY}\b`, 'i');

/** The dates that a text names, from left to right. */
export function readPhrases(text: string, reference?: DateInput): readonly DatePhrase[] {
  const now = getMomentForDate(reference ?? undefined);
  const found = findDays(text, now.startOf('day'));
  const phrases: DatePhrase[] = [];
  for (const days of found) {
    const phrase = readPhrase(text, days, now, {
      from: phrases.at(-1)?.endIndex ?? 0,
      isOnly: found.length === 1,
    });
    if (phrase) phrases.push(phrase);
  }
  return phrases;
}

function readPhrase(
  text: string,
  days: FoundDays,
  now: DateTime,
  place: { readonly from: number; readonly isOnly: boolean },
): DatePhrase | undefined {
  const part = partOfDayBehind.exec(text.slice(days.endIndex));
  const partOfDay = (part?.[1]?.toLowerCase() as PartOfDay | undefined) ?? days.partOfDay;
  const dayEnd = days.endIndex + (part?.[0].length ?? 0);
  const time = findTime(text, { ...place, days, endIndex: dayEnd, partOfDay }, now);
  // "tomorrow evening" says more than a plan without a time can hold.
  if (part && !time) return undefined;

  const joined = time?.isApart ? undefined : time;
  const firstIndex = Math.min(days.startIndex, joined?.startIndex ?? days.startIndex);
  const endIndex = Math.max(dayEnd, joined?.endIndex ?? dayEnd);
  const before = text.slice(0, firstIndex);
  const due = DUE.exec(before);
  const keyword = due ? undefined : findKeyword(before, days);
  const startIndex = due?.index ?? keyword?.index ?? firstIndex;
  const words = { days, isNamed: startIndex < firstIndex, hasTime: time !== undefined };
  if (!isMeant(text, getSpan(text, startIndex, endIndex), firstIndex, words)) return undefined;

  const at = (minutes: number) => days.first.at(0, minutes);
  const weeksLater = time && days.isWeekday && at(time.start).isBefore(now) ? 1 : 0;
  return {
    ...getSpan(text, startIndex, endIndex),
    days,
    keyword: keyword?.keyword ?? time?.keyword,
    isDue: due !== null,
    time: time && {
      start: at(time.start).add(weeksLater, 'week'),
      end: time.end === undefined ? undefined : at(time.end).add(weeksLater, 'week'),
    },
    timeSpan: time?.isApart ? getSpan(text, time.startIndex, time.endIndex) : undefined,
  };
}

interface PhraseWords {
  readonly days: FoundDays;
  /** A keyword stands in front. */
  readonly isNamed: boolean;
  readonly hasTime: boolean;
}

/** Whether the words stand for a date here, and not for a part of the name. */
function isMeant(
  text: string,
  { startIndex, endIndex, text: phrase }: TextSpan,
  firstIndex: number,
  { days: { first, last, needs }, isNamed, hasTime }: PhraseWords,
): boolean {
  const before = text.slice(0, startIndex);
  const rest = text.slice(endIndex);
  if (isNamed ? TIE_OF_KEYWORD.test(before) : TIE.test(before)) return false;
  // "report on this week"
  if (!isNamed && first.isBefore(last) && /\bon\s+$/i.test(before)) return false;
  if (needs === 'in') return /\bin\s+$/i.test(text.slice(0, firstIndex));
  if (isNamed || hasTime) return true;
  if (startIndex > 0 && /\b[A-Z]\w+$/.test(phrase) && isBeforeName.test(rest)) return false;
  const isAlone = `${before}${rest}`.trim() === '';
  return !needs || isAlone || (needs === 'keywordOrEnd' && isAtEnd.test(rest) && /^[a-z\d]/.test(phrase));
}
