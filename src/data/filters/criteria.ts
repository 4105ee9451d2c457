/*
 * Reads and changes the criteria of a stored filter without altering the object passed in.
 * `readCriteria` is the lenient way for a run: it drops what it can't use, field by field, and
 * reports nothing. `addCriteria` and `removeCriteria` are the strict way for edits: a new value
 * must pass `getCriteriaObject`, and a failure comes back as `error` beside the filter to keep.
 * Both ways start from `getStoredCriteria`, so entries without a text `type` are gone before
 * anything else looks at them.
 */
import type { Criterion, CriterionValue } from '@/core/documents';
import type { FilterObject } from '@/core/shared/shareCodeValues';
import { isArray, isObject } from '@/core/utils/objects';
import { NodeTimeMapOperation } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';
import { CriteriaType, kindOf } from './criterionKinds';
import { isNumber } from './valueForms';

type MaybeFilter = FilterObject | null | undefined;

/**
 * Checks `type` alone. The value may still be anything, so `readCriteria` looks at it separately.
 */
const isCriterion = (entry: unknown): entry is Criterion =>
  isObject(entry) && 'type' in entry && typeof entry.type === 'string';

const getStoredCriteria = (filterObject: MaybeFilter): readonly Criterion[] => {
  const criteria: unknown = filterObject?.criteria;
  return isArray(criteria) ? criteria.filter(isCriterion) : [];
};

/**
 * For TAG, ZONE, TAG the third entry finds its type at place 0, not 2, and is dropped.
 */
const isFirstOfKind = ({ type }: Criterion, place: number, criteria: readonly Criterion[]): boolean =>
  criteria.findIndex((criterion) => criterion.type === type) === place;

const isBoolean = (value: unknown): value is boolean => typeof value === 'boolean';
const isText = (value: unknown): value is string => typeof value === 'string';

/**
 * A field of the wrong type, or null, becomes undefined by itself and leaves its neighbours
 * intact: `{ string: 5, number: 3 }` keeps the 3.
 */
const textIn = (value: unknown) => (isText(value) ? value : undefined);
const numberIn = (value: unknown) => (isNumber(value) ? value : undefined);
const booleanIn = (value: unknown) => (isBoolean(value) ? value : undefined);

/**
 * The criteria as a run can rely on them, one of each kind. Other clients store filters too, and what they store
 * damaged, or in a form that came later, must not stop the list.
 */
export function readCriteria(filterObject: MaybeFilter): readonly Criterion[] {
  // Duplicates go before the values are read, so the first of a kind wins even if its value is
  // damaged.
  const criteria = getStoredCriteria(filterObject).filter(isFirstOfKind);
  return criteria.map(({ type, value }) => {
    // Typing each field as unknown makes the compiler insist on a check before the field is used.
    const stored: { readonly [Field in keyof CriterionValue]: unknown } = isObject(value) ? value : {};
    return {
      type,
      value: {
        string: textIn(stored.string),
        boolean: booleanIn(stored.boolean),
        number: numberIn(stored.number),
        list: isArray(stored.list) ? stored.list.filter(isText) : undefined,
        lowerBound: numberIn(stored.lowerBound),
        upperBound: numberIn(stored.upperBound),
        includeFlexible: booleanIn(stored.includeFlexible),
      },
    };
  });
}

export const findCriterion = (criteria: readonly Criterion[], type: CriteriaType): Criterion | undefined =>
  criteria.find((criterion) => criterion.type === type);

interface BuiltCriterion {
  readonly criteria?: Criterion;
  readonly error?: string;
}

/** The criterion to store, or why there can be none. Neither where nothing was asked for. */
export function getCriteriaObject(
  type: string | null | undefined,
  value: CriterionValue | null | undefined,
): BuiltCriterion {
  // An unknown kind ends as "nothing asked for", not as an error.
  const kind = type ? kindOf(type) : undefined;
  if (!value || !type || !kind) return {};
  // Must come before the validity check, so that a missing keyword counts as no request. An empty
  // string goes on to that check.
  if (type === CriteriaType.KEYWORDS && typeof value.string !== 'string') return {};
  if (!kind.value.isValid(value)) return { error: ServiceMessages.errorDataIntegrity };
  // A task has one zone, so it can't be in all of several.
  const isZone = type === CriteriaType.ZONE;
  // The copy keeps the caller's value unchanged, and OR overrides whatever operation it held.
  return { criteria: { type, value: isZone ? { ...value, string: NodeTimeMapOperation.OR } : value } };
}

interface ChangedFilter {
  readonly result: MaybeFilter;
  readonly error?: string;
}

/** The filter with the criterion in place of the one of its kind. */
export function addCriteria(
  filterObject: MaybeFilter,
  type: string | null | undefined,
  value: CriterionValue | null | undefined,
): ChangedFilter {
  if (!type || !value) return { result: filterObject, error: ServiceMessages.errorDataIntegrity };
  const former: FilterObject = filterObject ?? {};
  const { criteria: added, error } = getCriteriaObject(type, value);
  // Hands back the filter as it was, except that null has become an empty object.
  if (error) return { result: former, error };
  const others = getStoredCriteria(former).filter((criterion) => criterion.type !== type);
  // If nothing was built, the former criterion of this type is still gone: KEYWORDS without a
  // string clears the keyword.
  return { result: { ...former, criteria: added ? [...others, added] : others } };
}

export function removeCriteria(filterObject: MaybeFilter, type: string | null | undefined): ChangedFilter {
  if (!type || !filterObject || Object.keys(filterObject).length === 0) {
    return { result: filterObject, error: ServiceMessages.errorDataIntegrity };
  }
  const criteria = getStoredCriteria(filterObject);
  const others = criteria.filter((criterion) => criterion.type !== type);
  // If nothing matched, the very same object comes back, not a copy.
  return { result: others.length === criteria.length ? filterObject : { ...filterObject, criteria: others } };
}
