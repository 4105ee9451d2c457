import {
  type DateInput,
  type DateTime,
  getEndOfNextMonth,
  getEndOfNextWeek,
  getEndOfThisMonth,
  getEndOfThisWeek,
  getStartOfDay,
} from '@/core/dates';
import { removePatternFromStart, STARTS_WITH_TIME_MAP } from './cuts';
import {
  createPhraseReader,
  type DatePhrase,
  isTimeOnly,
  type PhraseOptions,
  shouldIgnoreByTags,
} from './datePhrases';
import { getSpan, type TextSpan, trimPhraseEnd } from './spans';

export interface DueDateRecord extends TextSpan {
  readonly customText: string;
  readonly dueDate: DateTime;
  readonly hasTime: boolean;
}

/** The keyword, which stands directly in front of the phrase. */
const DUE_DATE_PATTERN = /\b(?:deadline|due to|due(?:\s+(?:by|on|in))?)\s+$/i;

const trailingPeriod = /\b\s*(?:this|next)\s+(?:week|month)\s*$/i;
const leadingPeriods = [
  [/^(?:end of )?this\s+month/i, getEndOfThisMonth],
  [/^(?:end of )?next\s+month/i, getEndOfNextMonth],
  [/^(?:end of )?this\s+week\b/i, getEndOfThisWeek],
  [/^(?:end of )?next\s+week\b/i, getEndOfNextWeek],
] as const;

const readPhrases = createPhraseReader();

/** Finds "due friday" and "deadline next week" in a task's name. */
export const DueDatePhraseParser = {
  parse: (name: string, reference: DateInput = null, options?: PhraseOptions): readonly DueDateRecord[] =>
    readPhrases(name, reference, options).flatMap((phrase) => toDueDate(name, phrase) ?? []),
};

function toDueDate(name: string, phrase: DatePhrase): DueDateRecord | undefined {
  if (isTimeOnly(phrase) || shouldIgnoreByTags(phrase)) return undefined;
  const { kept, hasDroppedNumber } = trimPhraseEnd(phrase.text, phrase.marks);
  const keyword = DUE_DATE_PATTERN.exec(name.slice(0, phrase.index));
  if (!keyword || !removePatternFromStart(kept, STARTS_WITH_TIME_MAP).text) return undefined;

  const { length = kept.length, endOfPeriod } = readPeriod(phrase.text);
  const span = getSpan(name, keyword.index, phrase.index + length);
  return {
    ...span,
    customText: span.text,
    dueDate: endOfPeriod ?? (hasDroppedNumber ? getStartOfDay(phrase.start) : phrase.start),
    hasTime: phrase.marks.clockTime && !hasDroppedNumber && !endOfPeriod,
  };
}

/** A period at the end of a phrase is left out of it; one at its beginning is all that counts. */
function readPeriod(text: string): { length?: number; endOfPeriod?: DateTime } {
  const trailing = trailingPeriod.exec(text);
  if (trailing && !/^(?:end of)?$/i.test(text.slice(0, trailing.index))) return { length: trailing.index };
  for (const [pattern, getEnd] of leadingPeriods) {
    const match = pattern.exec(text);
    if (match) return { length: match[0].length, endOfPeriod: getEnd() };
  }
  return {};
}
