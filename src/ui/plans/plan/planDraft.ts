import {
  convertToValidDateFormat,
  convertToValidDateTimeFormat,
  type DateTime,
  getFormattedDate,
  getMomentForDate,
  getStartOfDay,
  getStartOfToday,
  isValidDate,
} from '@/core/dates';
import type { Plan } from '@/core/documents';
import { AlertMessages } from '@/core/rest/messages';
import { PlanType } from '@/core/vocabulary';
import { PlanActionType } from '@/model/plans/typedSettings';
import { endTagPrefixText, fixedPlanTagPrefixText, someDayTagText, startTagPrefixText } from '@/ui/phrases';

const { HAS_DATED_PLAN, HAS_START_ONLY_PLAN, HAS_SOMEDAY_PLAN, HAS_FIXED_PLAN } = PlanActionType;

export type Side = 'start' | 'end';
export type Dates = { readonly [Key in Side]?: DateTime | null };

/** The plan as the editor holds it. */
export interface PlanDraft extends Required<Dates> {
  /** Null while nothing is chosen. */
  readonly kind: PlanActionType | null;
  /** The end is saved with its time of day. */
  readonly hasSelectedTime: boolean;
  /** Otherwise the stored end is saved as it is. */
  readonly isEndChanged: boolean;
}

/** Why the editor can't show a stored plan. No value for one that it can. */
export function getPlanFault({ type, start, end }: Plan): string | undefined {
  if (start && !isValidDate(start)) return AlertMessages.INVALID_START_DATE;
  if (end && !isValidDate(end)) return AlertMessages.INVALID_END_DATE;
  return type === PlanType.DYNAMIC || (type === PlanType.FIXED && start && end)
    ? undefined
    : 'DATA_INCONSISTENCY';
}

function getKind({ type, start, end }: Plan): PlanActionType {
  if (type === PlanType.FIXED) return HAS_FIXED_PLAN;
  if (end) return HAS_DATED_PLAN;
  return start ? HAS_START_ONLY_PLAN : HAS_SOMEDAY_PLAN;
}

export function getDraftOf(plan: Plan | undefined): PlanDraft {
  const read = (date: string | null | undefined) => (date ? getMomentForDate(date) : null);
  const kind = plan ? getKind(plan) : null;
  return {
    kind,
    start: read(plan?.start),
    end: read(plan?.end),
    hasSelectedTime: kind === HAS_FIXED_PLAN || Boolean(plan?.end?.includes('T')),
    isEndChanged: false,
  };
}

/** Lays a choice over the draft. One that leaves the end alone leaves its time of day too. */
export function applyChoice(
  draft: PlanDraft,
  dates: Dates,
  kind: PlanActionType,
  hasTime = false,
): PlanDraft {
  const { start, end } = { ...draft, ...dates };
  const setsEnd = dates.end !== undefined;
  return {
    kind,
    start: start && kind !== HAS_FIXED_PLAN ? getStartOfDay(start) : start,
    end,
    hasSelectedTime: setsEnd ? hasTime : draft.hasSelectedTime,
    isEndChanged: draft.isEndChanged || setsEnd,
  };
}

export function removeTag(draft: PlanDraft, side: Side): PlanDraft {
  const { kind, start, end } = draft;
  const withoutEnd = { ...draft, end: null, hasSelectedTime: false, isEndChanged: true };
  if (side === 'end') {
    return { ...withoutEnd, kind: start && HAS_START_ONLY_PLAN, start: start && getStartOfDay(start) };
  }
  if (!end) return { ...draft, kind: kind === HAS_SOMEDAY_PLAN ? kind : null, start: null };
  return kind === HAS_FIXED_PLAN
    ? { ...withoutEnd, kind: null, start: null }
    : { ...draft, start: getStartOfToday() };
}

/** The texts of the date chips, by the side that each stands for. */
export function getTags({ kind, start, end }: PlanDraft): readonly (readonly [Side, string])[] {
  if (kind === HAS_FIXED_PLAN) return [['start', `${fixedPlanTagPrefixText} ${getFormattedDate(start)}`]];
  const from = ['start', `${startTagPrefixText} ${getFormattedDate(start ?? getStartOfToday())}`] as const;
  if (end) return [from, ['end', `${endTagPrefixText} ${getFormattedDate(end)}`]];
  if (kind === HAS_SOMEDAY_PLAN) return [from, ['end', someDayTagText]];
  return start ? [from] : [];
}

export const getSearchInputValueFromPlan = ({ kind, start, end }: PlanDraft): string =>
  getFormattedDate(kind === HAS_FIXED_PLAN ? start : end) ?? '';

/** The start and the end as they are stored. */
export function getDateTexts(
  draft: PlanDraft,
  stored: Plan | undefined,
): readonly [string | null, string | null] {
  const format = (date: DateTime | null, withTime: boolean) =>
    date && (withTime ? convertToValidDateTimeFormat(date) : convertToValidDateFormat(date));
  return [
    format(draft.start, draft.kind === HAS_FIXED_PLAN),
    // Another client may have taken the stored end away, or the whole plan, while the editor shows it.
    draft.end && !draft.isEndChanged && stored?.end ? stored.end : format(draft.end, draft.hasSelectedTime),
  ];
}
