import type { Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { getFirestoreDataByCollection, isConfirmed } from '@/core/selectors';
import { findTask } from '@/core/selectors/findTask';
import { collections } from '@/core/shared/collections';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { inTrashTask } from '@/queries/taskPredicates';
import { findCriterion, readCriteria } from './criteria';
import { CriteriaType } from './criterionKinds';

type MaybeFilter = FilterObject | null | undefined;

export const checkFilterObjectBeforePersist = (filterObject: MaybeFilter): string | undefined =>
  filterObject && !filterObject.name?.trim() ? 'Filter name is missing' : undefined;

/** A filter that names no more than a part of the outline selects nothing. */
export function isValidFilterObject(filterObject: MaybeFilter): boolean {
  const criteria = readCriteria(filterObject);
  return criteria.length > 0 && !(criteria.length === 1 && criteria[0]?.type === CriteriaType.PARENT);
}

/** The criteria that list documents, and where those are stored. */
export const collectionOfList = {
  TAG: collections.TAGS,
  TIME_MAP: collections.TIME_MAPS,
  ZONE: collections.BUDGETS,
} as const;
export type ListKind = keyof typeof collectionOfList;
export const listKinds: readonly ListKind[] = ['TAG', 'TIME_MAP', 'ZONE'];

/** The ids whose documents still exist. Nobody knows before the server has said so. */
export function keepExistingIds(state: RootState, kind: ListKind, ids: readonly string[]): readonly string[] {
  if (!isConfirmed(state, collectionOfList[kind])) return ids;
  const documents = getFirestoreDataByCollection(state, collectionOfList[kind]);
  return ids.filter((id) => documents[id]);
}

/** The task below which the filter looks. */
export const getParentOfFilter = (filterObject: MaybeFilter): string | null | undefined =>
  findCriterion(readCriteria(filterObject), CriteriaType.PARENT)?.value.string;

/**
 * What to tell the user when a stored filter names something that has been deleted since. A parent that isn't loaded
 * has to be read beforehand.
 */
export function checkValidityOfFilterObject(
  state: RootState,
  filterObject: MaybeFilter,
  parent: Task | undefined = findTask(state, getParentOfFilter(filterObject)),
): string | undefined {
  const criteria = readCriteria(filterObject);
  const isStale = listKinds.some((kind) => {
    const ids = findCriterion(criteria, kind)?.value.list ?? noItems;
    return keepExistingIds(state, kind, ids).length < ids.length;
  });
  const parentId = getParentOfFilter(filterObject);
  return isStale || (parentId && (!parent || inTrashTask(parent)))
    ? 'One or more criteria in your filter have been deleted. Please edit this filter to see the invalid criteria.'
    : undefined;
}
