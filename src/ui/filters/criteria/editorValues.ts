import type { CriterionValue } from '@/core/documents';
import {
  ADVANCED_FILTER_RELATIVE_DATE_FUTURE_OPTIONS,
  ADVANCED_FILTER_RELATIVE_DATE_OPTIONS,
  ADVANCED_FILTER_RELATIVE_DATE_PRESENT_PAST_OPTIONS,
} from '@/data/filters/editorTables';
import { CriteriaType } from '@/data/filters/vocabulary';
import { durationTextParser, getMinutes } from '@/ui/phrases';
import type { OptionTable } from './criterionTexts';

export function getRelativeOptions(type: CriteriaType | null): OptionTable {
  if (type === CriteriaType.SCHEDULE_PLAN) return ADVANCED_FILTER_RELATIVE_DATE_OPTIONS;
  const looksAhead = type === CriteriaType.SCHEDULE_BLOCKS || type === CriteriaType.SCHEDULE_DUE;
  return {
    ...ADVANCED_FILTER_RELATIVE_DATE_PRESENT_PAST_OPTIONS,
    ...(looksAhead && ADVANCED_FILTER_RELATIVE_DATE_FUTURE_OPTIONS),
  };
}

/** The range of a chosen option. For an option that counts days, none when the text begins with no number. */
export function readRelativeRange(key: string, days: string | undefined): CriterionValue | undefined {
  if (days === undefined) return { string: key };
  const number = Number.parseInt(days, 10);
  return Number.isFinite(number) ? { string: key, number: Math.max(number, 1) } : undefined;
}

export interface DurationBoundField {
  readonly text: string;
  readonly isValid: boolean;
  /** Minutes. Null while the field is empty or invalid. */
  readonly value: number | null;
}

export type Bound = 'lowerBound' | 'upperBound';
export type DurationFields = Readonly<Record<Bound, DurationBoundField>>;

const empty: DurationBoundField = { text: '', isValid: true, value: null };
export const emptyDurationFields: DurationFields = { lowerBound: empty, upperBound: empty };

/** Only the field that is typed in is checked, also for its order with the other one. */
export function typeDurationBound(fields: DurationFields, bound: Bound, text: string): DurationFields {
  if (text === '') return { ...fields, [bound]: empty };
  const reading = durationTextParser(text, true);
  const minutes = getMinutes(reading.hour, reading.minute);
  const isInOrder =
    bound === 'lowerBound'
      ? minutes <= (fields.upperBound.value ?? minutes)
      : minutes >= (fields.lowerBound.value ?? minutes);
  const isValid = reading.isValid && isInOrder;
  return { ...fields, [bound]: { text, isValid, value: isValid ? minutes : null } };
}
