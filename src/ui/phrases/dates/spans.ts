import { ENDS_WITH_ONE_TO_FOUR_DIGIT_PATTERN, removePatternFromEnd, TRAILING_DURATION } from './cuts';
import type { Marks } from './datePhrases';

/** A bare number that was read as a clock time is more likely a part of the name: "tomorrow 10 apples". */
export function trimPhraseEnd(text: string, { clockTime, monthFirst }: Marks) {
  const withoutDuration = removePatternFromEnd(text, TRAILING_DURATION).text;
  const cut = removePatternFromEnd(
    withoutDuration,
    ENDS_WITH_ONE_TO_FOUR_DIGIT_PATTERN,
    clockTime && !monthFirst,
  );
  return { kept: cut.text.trim(), hasDroppedNumber: cut.hasChanged };
}

/** A stretch of a text, counted in UTF-16 code units, without the character at `endIndex`. */
export interface TextSpan {
  readonly startIndex: number;
  readonly endIndex: number;
  readonly text: string;
}

export const getSpan = (text: string, startIndex: number, endIndex: number): TextSpan => ({
  startIndex,
  endIndex,
  text: text.slice(startIndex, endIndex),
});
