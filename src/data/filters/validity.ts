import { getFirestoreDataByCollection } from '@/core/selectors';
import { findTask } from '@/core/selectors/findTask';
import { collections } from '@/core/shared/collections';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import type { RootState } from '@/core/store/state';
import { inTrashTask } from '@/queries/taskPredicates';
import { findCriterion, readCriteria } from './criteria';
import { CriteriaType } from './vocabulary';

type MaybeFilter = FilterObject | null | undefined;

export const checkFilterObjectBeforePersist = (filterObject: MaybeFilter): string | undefined =>
  filterObject && !filterObject.name ? 'Filter name is missing' : undefined;

/** A filter that names no more than a part of the outline selects nothing. */
export function isValidFilterObject(filterObject: MaybeFilter): boolean {
  const criteria = readCriteria(filterObject);
  return criteria.length > 0 && !(criteria.length === 1 && criteria[0]?.type === CriteriaType.PARENT);
}

const listCriteria = [
  [CriteriaType.TIME_MAP, collections.TIME_MAPS],
  [CriteriaType.TAG, collections.TAGS],
  [CriteriaType.ZONE, collections.BUDGETS],
] as const;

/** What to tell the user when a stored filter names something that has been deleted since. */
export function checkValidityOfFilterObject(state: RootState, filterObject: MaybeFilter): string | undefined {
  const criteria = readCriteria(filterObject);
  const isStale = listCriteria.some(([type, storeKey]) => {
    const documents = getFirestoreDataByCollection(state, storeKey);
    return findCriterion(criteria, type)?.value.list?.some((id) => !documents[id]);
  });
  const parentId = findCriterion(criteria, CriteriaType.PARENT)?.value.string;
  const parent = findTask(state, parentId);
  return isStale || (parentId && (!parent || inTrashTask(parent)))
    ? 'One or more criteria in your filter have been deleted. Please edit this filter to see the invalid criteria.'
    : undefined;
}
