import { namesOf } from '@/core/vocabulary';

/** What applying a suggestion does: take the suggested date, remove the plan, or skip the session. */
export const SuggestionPrimaryAction = namesOf('APPLY_SUGGESTION', 'DE_SCHEDULE', 'SKIP', 'NONE');
export type SuggestionPrimaryAction = keyof typeof SuggestionPrimaryAction;

/** The order in which the agenda's list shows the kinds of suggestions. */
export const SuggestionStatusOrder = {
  MISSED_THE_PLAN_WITH_SUGGESTION: 1,
  MISSED_THE_PLAN_WITHOUT_SUGGESTION: 2,
  UNSCHEDULED_WITH_SUGGESTION: 3,
  UNSCHEDULED_WITHOUT_SUGGESTION: 4,
  UNSCHEDULED_WITH_SUGGESTION_BUDGET: 5,
  UNSCHEDULED_WITHOUT_SUGGESTION_BUDGET: 6,
  SCHEDULED_WITH_IGNORED_PREFERENCES: 7,
} as const;
export type SuggestionStatusOrder = (typeof SuggestionStatusOrder)[keyof typeof SuggestionStatusOrder];
