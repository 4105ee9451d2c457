import {
  type DateTime,
  getEndOfDay,
  getEndOfNextMonth,
  getEndOfThisMonth,
  getEndOfWeek,
  getFormattedDate,
  getNextSaturday,
  getStartOfDay,
  getStartOfNextMonth,
  getStartOfThisMonth,
  getStartOfWeek,
} from '@/core/dates';
import { getPopularPlanOptionsDate, type PlanPeriod } from '@/ui/phrases/planOptions';
import { applyFixedTime, applyPlanKeyword, PlanKeyword, type PlanRecord } from './planKeywords';
import type { TextSpan } from './spans';

/** What was understood of one date phrase. */
export interface PlanWords {
  /** The phrase with its keyword. */
  readonly span: TextSpan;
  /** The phrase without what belongs to the name. */
  readonly kept: string;
  /** The phrase in small letters, or only the period that it ends with. */
  readonly lower: string;
  readonly keyword: PlanKeyword | undefined;
  readonly hasKeyword: boolean;
  readonly date: DateTime;
  /** Only of a range. */
  readonly end: DateTime | undefined;
  readonly hasTime: boolean;
}

const between = (planStart: DateTime | null, planEnd: DateTime | null) => ({ planStart, planEnd });

function getWeekend(weeksLater: number): PlanPeriod {
  const saturday = getNextSaturday().add(weeksLater, 'week');
  return between(saturday, saturday.add(1, 'day'));
}

/** The first that matches counts. */
const namedPeriods: readonly (readonly [RegExp, () => PlanPeriod])[] = [
  [/^weekend$|this\s*weekend/, () => getWeekend(0)],
  [/next\s*weekend/, () => getWeekend(1)],
  [/^today$/, () => getPopularPlanOptionsDate()['Later Today']],
  [/^tomorrow$/, () => getPopularPlanOptionsDate().Tomorrow],
  [/this\s*week/, () => getPopularPlanOptionsDate()['This Week']],
  [/next\s*week/, () => getPopularPlanOptionsDate()['Next Week']],
  [/this\s*month/, () => between(getStartOfThisMonth(), getEndOfThisMonth())],
  [/next\s*month/, () => between(getStartOfNextMonth(), getEndOfNextMonth())],
];

export function proposePlan(words: PlanWords): PlanRecord {
  const { span, kept, lower, keyword, hasKeyword, date, end, hasTime } = words;
  const dated = (customText: string, period: PlanPeriod): PlanRecord => ({
    ...span,
    ...period,
    customText,
    planType: 'HAS_DATED_PLAN',
  });
  const byKeyword = (record: PlanRecord, start = record.planStart) =>
    applyPlanKeyword(record, start, record.planEnd, keyword);
  const byClock = (record: PlanRecord) => applyFixedTime(hasTime, record, date, end);

  if (lower.includes('flexible')) {
    return { ...dated(kept, between(null, null)), planType: 'HAS_SOMEDAY_PLAN' };
  }
  const isOpenEnded = keyword === PlanKeyword.FROM && (lower === 'today' || lower === 'tomorrow');
  const getPeriod = namedPeriods.find(([pattern]) => pattern.test(lower))?.[1];
  if (getPeriod && !isOpenEnded) {
    const record = byKeyword(dated(kept, getPeriod()));
    return lower === 'today' || lower === 'tomorrow' ? byClock(record) : record;
  }
  if (!hasKeyword && !hasTime) {
    const planEnd = getEndOfDay(end ?? date);
    return dated(`On ${getFormattedDate(planEnd)}`, between(getStartOfDay(date), planEnd));
  }
  if (keyword === PlanKeyword.THE_WEEK_OF) {
    return byClock(dated(`the week of ${kept}`, between(getStartOfWeek(date), getEndOfWeek(date))));
  }
  if (keyword === PlanKeyword.FROM) {
    return byClock(dated(`from ${kept}`, between(getStartOfDay(date), end ? getEndOfDay(end) : null)));
  }
  return byClock(byKeyword(dated(span.text, between(null, getEndOfDay(date))), getStartOfDay(date)));
}
