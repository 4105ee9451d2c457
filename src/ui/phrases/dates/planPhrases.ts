import { type DateInput, getStartOfDay, isBeforeNow } from '@/core/dates';
import {
  LEADING_DURATION,
  removePatternFromStart,
  STARTS_WITH_ONE_TO_FOUR_DIGIT_PATTERN,
  STARTS_WITH_TIME_MAP,
} from './cuts';
import {
  checkHasTime,
  createPhraseReader,
  type DatePhrase,
  isTimeOnly,
  type Marks,
  type PhraseOptions,
  readDate,
  shouldIgnoreByTags,
} from './datePhrases';
import { findKeyword, type PlanRecord } from './planKeywords';
import { type PlanWords, proposePlan } from './planProposals';
import { getSpan, trimPhraseEnd } from './spans';

/** The library knows the weekends by itself. It wants a date for every phrase; no plan uses this one. */
const readPhrases = createPhraseReader({
  pattern: () => /\bflexible\b/i,
  extract: () => ({ month: 12, day: 25 }),
});

/** Turns each date phrase of a text into the plan that it proposes. */
export const PlanPhraseParser = {
  parse: (text: string, reference: DateInput = null, options?: PhraseOptions): readonly PlanRecord[] =>
    readPhrases(text, reference, options).flatMap((phrase) => {
      const words = readWords(text, phrase, reference);
      return words ? proposePlan(words) : [];
    }),
};

const leadingPeriod = /^(?:this\s+month|this\s+week|next\s+week)\b/i;
const trailingPeriod = /\b(?:flexible|(?:(?:this|next)\s+)?weekend|(?:this|next)\s+(?:week|month))$/;

function readWords(input: string, phrase: DatePhrase, reference: DateInput): PlanWords | undefined {
  if (isTimeOnly(phrase) || shouldIgnoreByTags(phrase)) return undefined;
  const { marks } = phrase;

  // In "this week tomorrow" the rest says more than the period.
  const isNarrowed = marks.relative && (marks.casualDate || marks.merged);
  const { text, hasChanged } = removePatternFromStart(phrase.text, leadingPeriod, false, isNarrowed);
  const start = hasChanged ? readDate(text, reference) : phrase.start;
  const front = trimPhraseStart(text, marks);
  const { kept, hasDroppedNumber } = trimPhraseEnd(front.rest, marks);
  if (!start || !kept) return undefined;

  const isRange = phrase.end !== undefined && !phrase.end.isSame(phrase.start);
  const weeksLater = marks.weekday && isRange && isBeforeNow(start) ? 1 : 0;
  const date = start.add(weeksLater, 'week');
  const isTimeTrusted = !front.hasDroppedNumber && !hasDroppedNumber;

  const keptIndex = phrase.index + phrase.text.length - front.rest.length;
  const endIndex = keptIndex + kept.length;
  const period = trailingPeriod.exec(text.toLowerCase())?.[0];
  const lower = period ?? text.toLowerCase();
  const found = findKeyword(input.slice(0, phrase.index), lower, kept);
  return {
    span: getSpan(input, found?.index ?? (period ? endIndex - period.length : keptIndex), endIndex),
    kept,
    lower,
    keyword: found?.keyword,
    hasKeyword: found !== undefined,
    date: isTimeTrusted ? date : getStartOfDay(date),
    end: isRange ? phrase.end?.add(weeksLater, 'week') : undefined,
    hasTime: isTimeTrusted && checkHasTime(phrase),
  };
}

/** "5:30 tomorrow" and "5 pm tomorrow" begin with more than a bare number. */
const leadingClockTime = /^\s*\d+(?:[:.]\d|\s*[ap]\.?m\b)/i;

/** Takes off what belongs to the name or to the duration. */
function trimPhraseStart(text: string, { clockTime, dayFirst, iso }: Marks) {
  const withoutDuration = removePatternFromStart(text, LEADING_DURATION).text;
  const words = removePatternFromStart(withoutDuration, STARTS_WITH_TIME_MAP).text;
  const mayBeBare = clockTime && !dayFirst && !iso && !leadingClockTime.test(words);
  const cut = removePatternFromStart(words, STARTS_WITH_ONE_TO_FOUR_DIGIT_PATTERN, true, mayBeBare);
  return { rest: cut.text.trimStart(), hasDroppedNumber: cut.hasChanged };
}
