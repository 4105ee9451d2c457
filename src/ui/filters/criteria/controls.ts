import type { RelativeRanges } from '@/data/filters/controls';
import { type CriteriaType, criteriaTypes, criterionKinds } from '@/data/filters/criterionKinds';

/** The criteria of a single value, in the order of their chips. */
export const chipControls = criteriaTypes.flatMap((type) => {
  const { control, record } = criterionKinds[type];
  return control ? [{ ...control, type, action: record[1] }] : [];
});

export type Control = (typeof chipControls)[number];

/** These come first among the rows of the chosen values; the others follow in the order of their chips. */
const firstRows: readonly CriteriaType[] = [
  'STATUS',
  'TIME_BLOCKED',
  'RECURRING',
  'DURATION',
  'SCHEDULING_PLAN_TYPE',
  'DEPENDENT',
  'FAVORITE',
  'SCHEDULE_PLAN',
  'SCHEDULE_BLOCKS',
  'SCHEDULE_DUE',
  'CREATED_IN',
  'COMPLETED_IN',
  'UPDATED_IN',
];

const placeOf = ({ type }: Control) =>
  firstRows.includes(type) ? firstRows.indexOf(type) : firstRows.length;

export const rowControls = [...chipControls].sort((a, b) => placeOf(a) - placeOf(b));

export function getRelativeRanges(type: CriteriaType | null): RelativeRanges | undefined {
  const chooser = type && criterionKinds[type].control?.chooser;
  return chooser && typeof chooser === 'object' && 'options' in chooser ? chooser : undefined;
}
