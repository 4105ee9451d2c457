import type { DateTime } from '@/core/dates';
import type { PlanActionType } from '@/model/plans/typedSettings';
import type { PlanPeriod } from '@/ui/phrases/planOptions';
import type { Days } from './days';
import type { TextSpan } from './spans';

/** A plan that a phrase proposes. */
export interface PlanRecord extends TextSpan, PlanPeriod {
  /** What the proposal is called where it is offered as a choice. */
  readonly customText: string;
  readonly planType: PlanActionType;
  /** The dates count with their time of day. */
  readonly hasTime: boolean;
  /** The clock time, where it stands apart from the date. */
  readonly timeSpan?: TextSpan | undefined;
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
  NO_LATER_THAN: 'no later than',
  DELAY_UNTIL: 'delay until',
  THE_WEEK_OF: 'the week of',
  FROM: 'from',
} as const;
export type PlanKeyword = (typeof PlanKeyword)[keyof typeof PlanKeyword];

const keywords = Object.values(PlanKeyword);
const keywordAtEnd = new RegExp(String.raw`\b(?:${keywords.join('|').replaceAll(' ', '\\s+')})\s+$`, 'i');

/** "drop by tomorrow" */
const verbAtEnd = /\b(?:drop|stop|swing|come|pop|pass)(?:ping)?\s+by\s+$/i;

/** The keyword that the text in front of a date ends with, and where it begins. */
export function findKeyword(text: string, days: Days): { keyword: PlanKeyword; index: number } | undefined {
  const match = verbAtEnd.test(text) ? null : keywordAtEnd.exec(text);
  const words = match?.[0].trim().toLowerCase().replace(/\s+/g, ' ');
  const keyword = keywords.find((each) => each === words);
  return match && keyword && isKeywordOf(keyword, days) ? { keyword, index: match.index } : undefined;
}

/** "log on tomorrow" and "check in friday" have none. */
function isKeywordOf(keyword: PlanKeyword, days: Days): boolean {
  if (/\bin$/.test(keyword)) return days.needs === 'in' || days.isMonth === true;
  return keyword !== PlanKeyword.ON || !days.hasName;
}

const endOnly: readonly PlanKeyword[] = ['by', 'before', 'in', 'complete by', 'no later than'];
export const isEndOnly = (keyword: PlanKeyword): boolean => endOnly.includes(keyword);
const startAndEnd: readonly PlanKeyword[] = ['on', 'the week of', 'from'];

/** Keeps the sides of the period that the keyword speaks of. All others than those listed speak of the start. */
export function applyPlanKeyword(
  record: PlanRecord,
  start: DateTime | null,
  end: DateTime | null,
  keyword: PlanKeyword | null | undefined,
): PlanRecord {
  if (!keyword) return record;
  const endsOnly = isEndOnly(keyword);
  return {
    ...record,
    planStart: endsOnly ? null : start,
    planEnd: endsOnly || startAndEnd.includes(keyword) ? end : null,
    planType: keyword === PlanKeyword.AFTER ? 'HAS_START_ONLY_PLAN' : 'HAS_DATED_PLAN',
  };
}

/** A clock time makes the plan a fixed block. */
export function applyFixedTime(
  hasTime: boolean,
  record: PlanRecord,
  start: DateTime,
  end?: DateTime | null,
): PlanRecord {
  if (!hasTime) return record;
  const customText = record.text;
  return {
    ...record,
    planStart: start,
    planEnd: end ?? start,
    planType: 'HAS_FIXED_PLAN',
    customText,
    hasTime,
  };
}
