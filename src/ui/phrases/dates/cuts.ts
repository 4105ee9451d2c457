import { HOUR_PATTERN, MIN_PATTERN } from '@/ui/phrases/durations';

/** Found anywhere in a text, also at the beginning of a longer word. */
export const STARTS_WITH_TIME_MAP = /\b(?:morning|afternoon|evening|noon|night|midnight)/i;
export const STARTS_WITH_ONE_TO_FOUR_DIGIT_PATTERN = /^\d{1,4}\b/;
export const ENDS_WITH_ONE_TO_FOUR_DIGIT_PATTERN = /\b\s+\d{1,4}\s*$/;
export const LEADING_DURATION = new RegExp(`^(?:${HOUR_PATTERN}|${MIN_PATTERN})`, 'i');
export const TRAILING_DURATION = new RegExp(String.raw`(?:${HOUR_PATTERN}|${MIN_PATTERN})\s*$`, 'i');

/** Cuts the text off where the pattern first matches. */
export function removePatternFromEnd(text: string, pattern: RegExp, enabled = true) {
  const match = enabled ? pattern.exec(text) : null;
  const kept = text.slice(0, match?.index);
  return { text: kept, hasChanged: match !== null, removeLength: text.length - kept.length };
}

/** Cuts off everything up to the end of the match, and the character after it. */
export function removePatternFromStart(text: string, pattern: RegExp, repeat = true, enabled = true) {
  let rest = text;
  while (enabled && rest) {
    const searched = repeat ? rest.trimStart() : rest;
    const match = pattern.exec(searched);
    if (!match) break;
    rest = searched.slice(match.index + match[0].length + 1);
    if (!repeat) break;
  }
  return { text: rest, hasChanged: rest !== text };
}
