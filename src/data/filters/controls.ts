/*
 * Turns label tables into value controls: what the filter editor offers and the text it shows for
 * a stored value. `oneOf` and `yesOrNo` list the table's entries and later look the stored value
 * up among them. `relativeOrAbsolute` and `fromTo` name an editor instead and hand the text to a
 * shared formatter that also works on its own.
 */
import { getFormattedDate, getFormattedDuration } from '@/core/dates';
import type { CriterionValue } from '@/core/documents';
import { ADVANCED_FILTER_RELATIVE_DATE_OPTIONS } from './editorTables';
import { DateRangeType } from './vocabulary';

/**
 * Goes from stored key to label. The order of the keys is the order of the entries in a sheet.
 */
export type OptionTable = Readonly<Record<string, string>>;

/** Stored keys can be anything. */
export const getLabel = (table: OptionTable, key: string | null | undefined): string | undefined =>
  key && Object.hasOwn(table, key) ? table[key] : undefined;

/** The editor for a range of days that follows the calendar, such as "This week". */
export interface RelativeRanges {
  readonly title: string;
  readonly options: OptionTable;
}

interface Option {
  readonly label: string;
  readonly payload: string | boolean;
}

/** How the filter editor lets the user choose a value, and how it shows the chosen one. */
export interface ValueControl {
  /** The entries of a sheet, or the editor that opens instead. */
  readonly chooser: readonly Option[] | 'duration' | RelativeRanges;
  readonly getText: (value: CriterionValue) => string | null | undefined;
}

export const oneOf = (table: OptionTable): ValueControl => ({
  chooser: Object.entries(table).map(([payload, label]) => ({ label, payload })),
  getText: ({ string }) => getLabel(table, string),
});

export function yesOrNo<Table extends OptionTable>(table: Table, yes: keyof Table): ValueControl {
  // With `yes` as 'COMPLETE', that entry carries true and any other carries false.
  const chooser = Object.entries(table).map(([key, label]) => ({ label, payload: key === yes }));
  return {
    chooser,
    // `Boolean` reads a missing or null answer as false, so it shows the label of the "no" entry.
    getText: ({ boolean }) => chooser.find(({ payload }) => payload === Boolean(boolean))?.label,
  };
}

export const relativeOrAbsolute = (title: string, options: OptionTable): ValueControl => ({
  chooser: { title, options },
  getText: getDateRangeTextValue,
});

export const fromTo: ValueControl = { chooser: 'duration', getText: durationChipTextValue };

/**
 * Labels come from the full table of relative dates, not from the options that a control offers,
 * so a range chosen elsewhere can still be named. An unknown word gives undefined.
 */
export function getDateRangeTextValue(value: CriterionValue): string | undefined {
  const { string, number, lowerBound, upperBound } = value;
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

export function durationChipTextValue(
  value: Pick<CriterionValue, 'lowerBound' | 'upperBound'> | null | undefined,
): string | null {
  if (!value) return null;
  const [lower, upper] = [getFormattedDuration(value.lowerBound), getFormattedDuration(value.upperBound)];
  // The formatted texts are tested, not the numbers: a bound of 0 reads "0 min ", which is truthy,
  // so 0 to 0 still shows as a range.
  if (lower && upper) return `${lower} - ${upper}`;
  return lower ? `Greater than or equal: ${lower}` : `Less than or equal: ${upper ?? ''}`;
}
