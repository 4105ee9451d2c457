/*
 * Shapes plans and sessions into the rows of the suggestions screen and decides what each row
 * offers. Both kinds of dated row get their verdict from the same reading of the scheduler's
 * outcome. They differ in the action: a plan's depends on its outcome and on how often it was
 * suggested anew, while a session is offered its suggested date. The section is worked out apart
 * from the row, from the status alone, so a caller can drop an item before building a row for it.
 */
import type { Plan, SchedulingOutcome, SessionException, Task } from '@/core/documents';
import { noItems } from '@/core/getters/field';
import { SchedulingStatus } from '@/core/vocabulary';
import { getEndOfSession, isDeScheduledItem } from '@/model/recurrence/timeFrame';
import { isDueDateInherited } from '@/queries/settings';
import { getDueDate } from '@/queries/taskPredicates';
import { SuggestionPrimaryAction } from './vocabulary';

/** What the rows of a plan and of a session say about the scheduler's verdict. */
interface Verdict {
  readonly schedulingOutcome: SchedulingOutcome;
  /** A `SchedulingStatus`. */
  readonly status?: string;
  readonly unscheduledReason: string | null;
  readonly hasCompetitor: boolean;
  readonly ignoredPreferences: readonly unknown[];
  readonly triage: boolean;
  /** The user chose the suggested date. */
  readonly suggestionEdited: boolean;
}

interface DatedRow extends Verdict {
  readonly task: Task;
  /** The last day as it is planned now. */
  readonly first: string | null;
  readonly planSortValue: string | null;
  readonly primaryAction: SuggestionPrimaryAction;
  /** The suggested last day, or the name of the action where there is none. */
  readonly second?: string | null;
}

export interface PlanSuggestionRow extends DatedRow {
  readonly plan: Plan;
  readonly showDatePicker: true;
}

export interface SessionSuggestionRow extends DatedRow {
  readonly sessionProps: SessionException;
  readonly dueDate: string | null;
  readonly inheritedDueDate?: boolean;
  readonly treeOrder?: string;
}

/** All sessions of a recurring task that wait for the user. */
export interface RecurringSuggestionRow {
  readonly task: Task;
  readonly isRecurring: true;
  readonly hotSessions: readonly SessionException[];
  readonly treeOrder?: string;
}

export type SuggestionRow = PlanSuggestionRow | SessionSuggestionRow | RecurringSuggestionRow;

export type SuggestionSection = 'missedPlans' | 'insufficient' | 'tight';

export const hasCompetitors = (outcome: SchedulingOutcome | null | undefined): boolean =>
  Boolean(outcome?.competitors?.length);

/** None without a status. */
export function getItemSection({ status }: Pick<Verdict, 'status'>): SuggestionSection | undefined {
  if (!status) return undefined;
  if (status === SchedulingStatus.MISSED_PLAN) return 'missedPlans';
  // Whatever is neither missed nor scheduled lands in insufficient: UNSCHEDULED and OVERDUE do,
  // and so would a status added later.
  return status === SchedulingStatus.SCHEDULED ? 'tight' : 'insufficient';
}

/**
 * Fills the gaps of an outcome, so that a row has null, an empty list or false where a field is
 * missing. For a missed plan hasCompetitor is false even if the outcome lists competitors.
 */
const getVerdict = (outcome: SchedulingOutcome): Verdict => ({
  schedulingOutcome: outcome,
  status: outcome.status,
  unscheduledReason: outcome.unscheduledReason ?? null,
  hasCompetitor: outcome.status !== SchedulingStatus.MISSED_PLAN && hasCompetitors(outcome),
  ignoredPreferences: outcome.ignoredPreferences ?? noItems,
  triage: Boolean(outcome.triage),
  suggestionEdited: Boolean(outcome.suggestionEdited),
});

/** A plan whose suggestion never settles is offered for removal in place of yet another date. */
function getPrimaryAction(
  { end, suggestionInfo }: Plan,
  { triage, suggestedDate }: SchedulingOutcome,
): Pick<PlanSuggestionRow, 'primaryAction' | 'second'> {
  const { APPLY_SUGGESTION, DE_SCHEDULE, NONE } = SuggestionPrimaryAction;
  // Triage is tested before the date, so such a row shows the plan's present end even if there is
  // a suggestion: with end 2025-03-04 and suggested date 2025-03-09, second is 2025-03-04.
  if (triage) return { primaryAction: APPLY_SUGGESTION, second: end };
  // This stands before the test for removal, so a plan without a suggested date is not offered for
  // removal, however often it was changed.
  if (!suggestedDate) return { primaryAction: NONE, second: NONE };
  return isDeScheduledItem(suggestionInfo)
    ? { primaryAction: DE_SCHEDULE, second: DE_SCHEDULE }
    : { primaryAction: APPLY_SUGGESTION, second: suggestedDate };
}

/**
 * A plan without an end gets null both as its shown day and as its sort value, and still has a
 * row.
 */
export const getPlanRow = (task: Task, plan: Plan, outcome: SchedulingOutcome): PlanSuggestionRow => ({
  task,
  plan,
  first: plan.end ?? null,
  planSortValue: plan.end ?? null,
  ...getVerdict(outcome),
  ...getPrimaryAction(plan, outcome),
  showDatePicker: true,
});

export function getSessionDataRowInSuggestion(
  task: Task,
  exception: SessionException,
  recurringPlan: Plan,
  outcome: SchedulingOutcome,
): SessionSuggestionRow {
  // The last day is computed from the session and the plan of its series: with a window of 2, the
  // session of 2025-03-06 ends on 2025-03-07. It is shown and also used for sorting.
  const end = getEndOfSession(exception.sessionId ?? {}, exception, recurringPlan, true);
  return {
    task,
    sessionProps: exception,
    first: end,
    planSortValue: end,
    ...getVerdict(outcome),
    dueDate: getDueDate(task) ?? null,
    inheritedDueDate: isDueDateInherited(task),
    primaryAction: SuggestionPrimaryAction.APPLY_SUGGESTION,
    second: outcome.suggestedDate,
  };
}
