import type { DateTime } from '@/core/dates';
import type { PlanActionType } from '@/model/plans/typedSettings';
import type { PlanPeriod } from '@/ui/phrases/planOptions';
import type { TextSpan } from './spans';

/** A plan that a phrase proposes. */
export interface PlanRecord extends TextSpan, PlanPeriod {
  /** What the proposal is called where it is offered as a choice. */
  readonly customText: string;
  readonly planType: PlanActionType;
}

/** The words that may stand in front of a date. Of two that a phrase begins with, the earlier one counts. */
export const PlanKeyword = {
  BY: 'by',
  AFTER: 'after',
  BEFORE: 'before',
  ON: 'on',
  IN: 'in',
  COMPLETE_BY: 'complete by',
  START: 'start',
  START_IN: 'start in',
  STARTING: 'starting',
  STARTING_IN: 'starting in',
  START_ON: 'start on',
  BEGIN: 'begin',
  BEGIN_IN: 'begin in',
  BEGIN_ON: 'begin on',
  NO_EARLIER_THAN: 'no earlier than',
  DELAY_UNTIL: 'delay until',
  THE_WEEK_OF: 'the week of',
  FROM: 'from',
} as const;
export type PlanKeyword = (typeof PlanKeyword)[keyof typeof PlanKeyword];

const keywords = Object.values(PlanKeyword);
const keywordAtEnd = new RegExp(String.raw`\b(?:${keywords.join('|').replaceAll(' ', '\\s+')})\s+$`, 'i');

export interface FoundKeyword {
  /** No value when its words are parted by more than one blank. */
  readonly keyword: PlanKeyword | undefined;
  /** Where it begins, when it stands in front of the phrase. */
  readonly index?: number;
}

/** The keyword that ends the text before a phrase, or else one that a form of the phrase begins with. */
export function findKeyword(before: string, ...forms: readonly string[]): FoundKeyword | undefined {
  const match = keywordAtEnd.exec(before);
  if (match) {
    const words = match[0].trim().toLowerCase();
    return { keyword: keywords.find((keyword) => keyword === words), index: match.index };
  }
  const keyword = keywords.find((each) => forms.some((form) => form.toLowerCase().startsWith(each)));
  return keyword && { keyword };
}

const endOnly: readonly PlanKeyword[] = ['by', 'before', 'in', 'complete by'];
const startAndEnd: readonly PlanKeyword[] = ['on', 'the week of', 'from'];

/** Keeps the sides of the period that the keyword speaks of. All others than those listed speak of the start. */
export function applyPlanKeyword(
  record: PlanRecord,
  start: DateTime | null,
  end: DateTime | null,
  keyword: PlanKeyword | null | undefined,
): PlanRecord {
  if (!keyword) return record;
  const isEndOnly = endOnly.includes(keyword);
  return {
    ...record,
    planStart: isEndOnly ? null : start,
    planEnd: isEndOnly || startAndEnd.includes(keyword) ? end : null,
    planType: keyword === PlanKeyword.AFTER ? 'HAS_START_ONLY_PLAN' : 'HAS_DATED_PLAN',
  };
}

/** A clock time makes the plan a fixed block, whatever its keyword. */
export function applyFixedTime(
  hasTime: boolean,
  record: PlanRecord,
  start: DateTime,
  end?: DateTime | null,
): PlanRecord {
  if (!hasTime) return record;
  const customText = record.text;
  return { ...record, planStart: start, planEnd: end ?? start, planType: 'HAS_FIXED_PLAN', customText };
}
