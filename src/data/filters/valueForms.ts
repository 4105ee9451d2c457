import type { Criterion, CriterionValue } from '@/core/documents';
import { NodeTimeMapOperation } from '@/core/vocabulary';
import { DateRangeType, isValueOf } from './vocabulary';

/** What the filter editor's record holds for a criterion: its value, or only the part of it that counts. */
export type Choice = string | number | boolean | CriterionValue | Criterion | null;

/** What the values of a criterion look like. */
export interface ValueForm {
  /** Whether the value can be stored. */
  readonly isValid: (value: CriterionValue) => boolean;
  /** What the editor takes from a stored value. */
  readonly read: (value: CriterionValue) => Choice | undefined;
}

export const isNumber = (value: unknown): value is number =>
  typeof value === 'number' && !Number.isNaN(value);

const readText: ValueForm['read'] = ({ string }) => string;

export const freeText: ValueForm = { isValid: () => true, read: readText };
export const text: ValueForm = { isValid: ({ string }) => Boolean(string), read: readText };
export const wordOf = (table: Readonly<Record<string, string>>): ValueForm => ({
  isValid: ({ string }) => isValueOf(table, string),
  read: readText,
});

export const answer: ValueForm = {
  isValid: ({ boolean }) => typeof boolean === 'boolean',
  read: ({ boolean }) => boolean,
};

export const count: ValueForm = {
  isValid: ({ number }) => isNumber(number) && number !== 0,
  read: ({ number }) => number,
};

/** The pickers keep the chosen ids themselves. */
export const ids: ValueForm = {
  isValid: ({ list }) => Boolean(list?.length && list.every(Boolean)),
  read: () => undefined,
};
export const idsWithOperation: ValueForm = {
  isValid: (value) => ids.isValid(value) && isValueOf(NodeTimeMapOperation, value.string),
  read: ids.read,
};

/** Minutes. */
export const durationRange: ValueForm = {
  isValid: ({ lowerBound, upperBound }) => isNumber(lowerBound) || isNumber(upperBound),
  read: ({ lowerBound, upperBound }) => ({ lowerBound, upperBound }),
};

export const dateRange: ValueForm = {
  isValid({ string, number, lowerBound, upperBound }) {
    switch (string) {
      case DateRangeType.ABSOLUTE:
        return isNumber(lowerBound) && isNumber(upperBound);
      case DateRangeType.NEXT_X_DAYS:
      case DateRangeType.PAST_X_DAYS:
        return isNumber(number) && number !== 0;
      default:
        return isValueOf(DateRangeType, string);
    }
  },
  read({ string, number, lowerBound, upperBound }) {
    const parts = Object.entries({ string, number, lowerBound, upperBound }).filter(([, part]) => part);
    return parts.length > 0 ? Object.fromEntries(parts) : undefined;
  },
};
