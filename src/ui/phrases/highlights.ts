import { DueDatePhraseParser, type DueDateRecord } from './dates/dueDates';
import type { PlanRecord } from './dates/planKeywords';
import { PlanPhraseParser } from './dates/planPhrases';
import { getSpan, type TextSpan } from './dates/spans';
import { DURATION_PATTERN, type DurationReading, durationTextParser } from './durations';

/** Only the first three are found in names. */
export const ENTITY_TYPES = {
  DUE_DATE: 'dueDate',
  DURATION: 'duration',
  PLAN: 'plan',
  TAG: 'tag',
  TIME_MAP: 'timeMap',
  TASK: 'task',
  BUDGET: 'BUDGET',
  PRIORITY_OPTIONS: 'PriorityOptions',
} as const;

/** A phrase in a task's name that stands for a setting. */
export type NameHighlight =
  | (PlanRecord & { readonly type: typeof ENTITY_TYPES.PLAN })
  | (DueDateRecord & { readonly type: typeof ENTITY_TYPES.DUE_DATE })
  | (TextSpan & DurationReading & { readonly type: typeof ENTITY_TYPES.DURATION });

const firstDuration = new RegExp(DURATION_PATTERN, 'i');

/** The last plan, the last due date and the first duration of a name, in this order, as far as it has them. */
export function parseNlp(name: string): readonly NameHighlight[] {
  const options = { forwardDate: true };
  const dueDates = DueDatePhraseParser.parse(name, null, options);
  const plan = PlanPhraseParser.parse(name, null, options).findLast(
    (record) => !dueDates.some((dueDate) => isTouching(record, dueDate)),
  );
  const dueDate = dueDates.at(-1);
  const duration = firstDuration.exec(name);

  const highlights: NameHighlight[] = [];
  if (plan) highlights.push({ ...plan, type: ENTITY_TYPES.PLAN });
  if (dueDate) highlights.push({ ...dueDate, type: ENTITY_TYPES.DUE_DATE });
  if (duration) {
    const span = getSpan(name, duration.index, duration.index + duration[0].length);
    highlights.push({ ...span, ...durationTextParser(span.text, true), type: ENTITY_TYPES.DURATION });
  }
  return highlights;
}

const isTouching = (a: TextSpan, b: TextSpan) => a.startIndex <= b.endIndex && b.startIndex <= a.endIndex;

export const isSameHighlight = (a: NameHighlight, b: NameHighlight): boolean =>
  a.type === b.type && a.startIndex === b.startIndex && a.endIndex === b.endIndex;

export const sortHighlights = (highlights: readonly NameHighlight[]): readonly NameHighlight[] =>
  [...highlights].sort((a, b) => a.startIndex - b.startIndex);

/** Keeps the highlights of one name field. A dismissal lasts while the phrase stays in its place. */
export function createNameHighlighter() {
  let current: readonly NameHighlight[] = [];
  let dismissed: readonly NameHighlight[] = [];
  const isAmong = (list: readonly NameHighlight[], highlight: NameHighlight) =>
    list.some((other) => isSameHighlight(other, highlight));

  return {
    /** The highlights that are not dismissed, from left to right. */
    parseHighlights({ text }: { readonly text: string }): readonly NameHighlight[] {
      const fresh = parseNlp(text);
      dismissed = dismissed.filter((highlight) => isAmong(fresh, highlight));
      current = sortHighlights(fresh.filter((highlight) => !isAmong(dismissed, highlight)));
      return current;
    },

    /** Dismisses the highlight that holds the character at the index. */
    removeHighlightWithNameIndex(index: number): { hasRemoved: boolean; removedHighlight?: NameHighlight } {
      const removedHighlight = current.find(
        ({ startIndex, endIndex }) => startIndex <= index && index < endIndex,
      );
      if (!removedHighlight) return { hasRemoved: false };
      dismissed = [...dismissed, removedHighlight];
      return { hasRemoved: true, removedHighlight };
    },
  };
}
