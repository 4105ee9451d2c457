import { getFormattedDate } from '@/core/dates';
import type { SelectedFilterValues } from '@/data/filters/editorActions';
import { ADVANCED_FILTER_RELATIVE_DATE_OPTIONS } from '@/data/filters/editorTables';
import { DateRangeType } from '@/data/filters/vocabulary';

export type OptionTable = Readonly<Record<string, string>>;

/** Stored keys can be anything. */
export const getLabel = (table: OptionTable, key: string | null | undefined): string | undefined =>
  key && Object.hasOwn(table, key) ? table[key] : undefined;

export function getDateRangeTextValue(values: SelectedFilterValues): string | undefined {
  const { string, number, lowerBound, upperBound } = values;
  switch (string) {
    case DateRangeType.NEXT_X_DAYS:
      return `Next ${number} days`;
    case DateRangeType.PAST_X_DAYS:
      return `Past ${number} days`;
    case DateRangeType.ABSOLUTE:
      return `${getFormattedDate(lowerBound) ?? ''} - ${getFormattedDate(upperBound) ?? ''}`;
    default:
      return getLabel(ADVANCED_FILTER_RELATIVE_DATE_OPTIONS, string);
  }
}
