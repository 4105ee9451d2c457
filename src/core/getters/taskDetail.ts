/*
 * Reads scheduling settings of a task detail. Fixed paths go through `gettersOf`; times are filed
 * under a key known only at the call, so `getTimeOf` looks them up.
 */
import type { DetailSnippetProps, RemainingTime } from '@/core/store/viewModels';
import { gettersOf, noItems } from './field';

type MaybeDetail = DetailSnippetProps | null | undefined;

const field = gettersOf<MaybeDetail>();

export const getDetailedSnippetDontScheduleValue = field('dontSchedule.value', null);
export const getDetailedSnippetTimeMapIds = field('timeMapIds.value', noItems);
export const getDetailedSnippetTimeMapIdsInherited = field('timeMapIds.inherited', false);

/** The key is a plan's id, or the task's own. */
const getTimeOf = (detail: MaybeDetail, key: string): RemainingTime | undefined => detail?.duration?.[key];

/**
 * An unknown key gives undefined, a stored 0 stays 0.
 */
export const getDetailedSnippetDuration = (detail: MaybeDetail, key: string): number | null | undefined =>
  getTimeOf(detail, key)?.remainingTime;
/**
 * Null counts as false here too.
 */
export const getDetailedSnippetDurationInherited = (detail: MaybeDetail, key: string): boolean =>
  getTimeOf(detail, key)?.inherited ?? false;
