import {
  convertToValidDateFormat,
  type DateTime,
  getEndOfNextMonth,
  getEndOfNextWeek,
  getEndOfThisMonth,
  getEndOfThisWeek,
  getNextSaturday,
  getStartOfNextMonth,
  getStartOfNextWeek,
  getStartOfThisMonth,
  getStartOfThisWeek,
  getStartOfToday,
  getStartOfTomorrow,
} from '@/core/dates';
import type { Tag } from '@/core/documents';
import { getBudgetsData, getFirestoreDataByCollection, getTagById } from '@/core/selectors';
import { collections } from '@/core/shared/collections';
import type { RootState } from '@/core/store/state';
import type { InLineParsingObject } from '@/model/plans/typedSettings';
import type { Timestamp } from '@/platform/documents/types';

/** The first and the last day of each plan that a tag can name. */
const planWindows: Readonly<Record<string, () => readonly [first: DateTime, last: DateTime] | null>> = {
  TODAY: () => [getStartOfToday(), getStartOfToday()],
  TOMORROW: () => [getStartOfTomorrow(), getStartOfTomorrow()],
  THIS_WEEK: () => [getStartOfThisWeek(), getEndOfThisWeek()],
  WEEKEND: () => [getNextSaturday(), getNextSaturday().add(1, 'day')],
  NEXT_WEEK: () => [getStartOfNextWeek(), getEndOfNextWeek()],
  THIS_MONTH: () => [getStartOfThisMonth(), getEndOfThisMonth()],
  NEXT_MONTH: () => [getStartOfNextMonth(), getEndOfNextMonth()],
  FLEXIBLE: () => null,
};

/** The document with its owner and the time of its creation. */
export const getTag = <Document extends object>(
  document: Document,
  userId: string,
  createdAt: Timestamp,
) => ({
  ...document,
  userId,
  createdAt,
});

function getPlan(plan: Tag['plan']): InLineParsingObject {
  const getWindow = plan && Object.hasOwn(planWindows, plan) && planWindows[plan];
  if (!getWindow) return {};
  const [start, end] = getWindow()?.map((day) => convertToValidDateFormat(day)) ?? [null, null];
  return { planActionTypes: ['HAS_DATED_PLAN'], start, end };
}

/** What a task receives with the tag. Null when that is nothing. */
export function convertTagToInLineParsingObject(
  tag: Tag | null | undefined,
  state: RootState,
): InLineParsingObject | null {
  if (!tag) return null;
  const { duration, timeMapOperation, budgetZoneId, timeBlocked, priorityLevel } = tag;
  const timeMaps = getFirestoreDataByCollection(state, collections.TIME_MAPS);
  const timeMapIds = tag.timeMapIds?.filter((id) => timeMaps[id]) ?? [];
  const settings: InLineParsingObject = {
    ...getPlan(tag.plan),
    ...(duration && { duration }),
    ...(timeMapIds.length > 0 && { timeMapIds, ...(timeMapOperation && { timeMapOperation }) }),
    ...(budgetZoneId && getBudgetsData(state)[budgetZoneId] && { budgetZoneId }),
    ...(timeBlocked && { timeBlocked }),
    ...(priorityLevel && { priorityLevel }),
  };
  return Object.keys(settings).length > 0 ? settings : null;
}

/** Where two tags set the same thing, the later one counts. */
export const scanSmartTagsAndProcessProperties = (
  tagIds: readonly string[] | null | undefined,
  state: RootState,
): InLineParsingObject =>
  Object.assign(
    {},
    ...(tagIds ?? []).map((id) => convertTagToInLineParsingObject(getTagById(state, id), state)),
  );

/**
 * Adds the settings of the tags that a typed name mentions. What was typed itself counts more, and a plan of
 * another kind is added beside the typed one.
 */
export function manageSmartTagForInLineParsing(
  state: RootState,
  parsed: InLineParsingObject | null | undefined,
): InLineParsingObject {
  if (!parsed?.tagIds?.length) return { ...parsed };
  const { timeMapIds, ...typed } = parsed;
  const smart = scanSmartTagsAndProcessProperties(parsed.tagIds, state);
  const planActionTypes = [...new Set([...(typed.planActionTypes ?? []), ...(smart.planActionTypes ?? [])])];
  return {
    ...smart,
    ...typed,
    ...(timeMapIds?.length && { timeMapIds }),
    ...(planActionTypes.length > 0 && { planActionTypes }),
  };
}
