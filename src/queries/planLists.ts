import type { CalendarEvent, Plan } from '@/core/documents';

type WithStart = Pick<Plan | CalendarEvent, 'start'>;

/** Stored dates sort as texts. Plans and events without a start come first. */
export function sortPlanWithStart({ start: a }: WithStart, { start: b }: WithStart): number {
  return Number((a ?? '') > (b ?? '')) - Number((a ?? '') < (b ?? ''));
}
