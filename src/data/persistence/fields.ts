import { convertToValidDateTimeFormat } from '@/core/dates';
import type { SchedulingOutcome } from '@/core/documents';

/** What an operation stores. In an update a name may be a path, such as "zentConfig.plans". */
export type Fields = Readonly<Record<string, unknown>>;

/** Some pickers put a "Z" behind local clock digits. The digits count. */
export const toLocalTime = (date: string): string =>
  date.includes('Z') ? convertToValidDateTimeFormat(date.replace('Z', '')) : date;

/** Has the scheduler look at the item again. What it found last stays until then. */
export const withInvalidOutcome = (outcome?: SchedulingOutcome | null): Fields =>
  outcome ? { schedulingOutcome: { ...outcome, invalid: true } } : { 'schedulingOutcome.invalid': true };
