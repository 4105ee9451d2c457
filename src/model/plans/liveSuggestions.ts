import type { SchedulingOutcome } from '@/core/documents';
import { SessionStatus } from '@/core/vocabulary';

/** What a plan, a task and an exception of a session have in common here. */
interface SuggestionItem {
  readonly schedulingOutcome?: SchedulingOutcome | null;
  readonly inTrash?: unknown;
  readonly completed?: unknown;
  readonly status?: string | null;
}

/** Whether the scheduler's suggestion for the item still waits for the user. */
export function itemIsIncludedSuggestion(item: SuggestionItem | null | undefined): boolean {
  if (!item || item.inTrash === true || item.completed === true) return false;
  if (item.status === SessionStatus.COMPLETED || item.status === SessionStatus.SKIPPED) return false;
  const { hot, dismiss } = item.schedulingOutcome ?? {};
  return hot === true && dismiss !== true;
}
