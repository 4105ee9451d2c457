/*
 * Turns the outcome of scheduling into a short headline and an explanation. A table leads from
 * reason codes to message keys, and both the type of the codes and the lookup are derived from it,
 * so a new entry extends both. The description is chosen by status first; for an unscheduled item,
 * subtask and session problems come before the reason code. If something was scheduled in part, a
 * sentence about the missing time can precede the explanation. Unknown codes and other statuses
 * give null or an empty object instead of an error.
 */
import { getFormattedDuration } from '@/core/dates';
import type { SchedulingOutcome } from '@/core/documents';
import { SchedulingStatus } from '@/core/vocabulary';
import { ServiceMessages } from '@/model/changes/messages';

type Message = keyof typeof ServiceMessages;

/** By the scheduler's code: the text, and the one for a task that its place in a sequence limits. */
const messages = {
  DEPENDENCY: ['infoUnscheduledForDependency'],
  SEQUENCE: ['infoUnscheduledForSequential'],
  X_TIMES_SEQUENCE: ['infoUnscheduledForXTimesSequential'],
  NOT_PLANNED_SEQUENCE: ['infoNotPlannedSequence'],
  NOT_PLANNED_DEPENDENT: ['infoNotPlannedDependency'],
  DEPENDENCY_WAITING: ['infoUnscheduledForDependencyWaiting'],
  SEQUENCE_WAITING: ['infoUnscheduledForSequenceWaiting'],
  DEPENDENT_TASKS_HAVE_A_CONFLICTING_PLAN: ['infoUnscheduledForDependentTasksHaveAConflictingPlan'],
  SEQUENCE_TASKS_HAVE_A_CONFLICTING_PLAN: ['infoUnscheduledForSequentialTasksHaveAConflictingPlan'],
  SEQUENCE_INSUFFICIENT_TIME_BEFORE_NEXT: ['infoUnscheduledForSequentialInsufficientTimeBeforeNext'],
  DEPENDENT_INSUFFICIENT_TIME_BEFORE_NEXT: ['infoUnscheduledForDependencyInsufficientTimeBeforeNext'],
  X_TIMES_INSUFFICIENT_TIME_AFTER_LAST: ['infoUnscheduledForXTimesInsufficientAfterLast'],
  X_TIMES_INSUFFICIENT_TIME_BEFORE_NEXT: ['infoUnscheduledForXTimesInsufficientBeforeNext'],
  NO_MORE_SESSIONS: ['infoNoMoreSessions'],
  TIGHT_SCHEDULE: [],
  TIME_MAP_OVERLAPPING: ['infoUnscheduledForTimeMapOverLapping'],
  NON_TASK_BLOCKED_SPACE: ['infoUnscheduledForNonTaskBlockedSpace'],
  OTHER_TASK_USED_SPACE: [
    'infoUnscheduledOtherTaskUsedSpace',
    'infoUnscheduledOtherTaskUsedSpaceWithSequentialLimit',
  ],
  SUBTASKS_ISSUE: ['infoUnscheduledForSubTasksIssue'],
  UNAVAILABLE_SPACE_IN_TIME_FRAME: [
    'infoUnscheduledForUnAvailableSpaceInTimeFrame',
    'infoUnscheduledForUnAvailableSpaceInTimeFrameWithSequentialLimit',
  ],
  HOLIDAY_CONFLICT: ['infoHolidayConflict'],
  FIXED_TIME_IN_CHAIN: ['infoFixedTimeInChain'],
  WAITING_OTHER_TASKS: ['infoWaitingForTask'],
  MBL: ['infoUnscheduledForMBL'],
  BUFFER: ['infoUnscheduledForBuffer'],
  INVALID_PLAN: ['infoUnscheduledForInvalidPlan'],
  MULTIPLE_REASONS: ['infoMultiReason'],
  ZERO_DURATION: ['infoZeroDuration'],
  OUT_OF_BUDGET: ['infoOutOfBudget'],
  EMPTY_NAME: ['infoEmptyName'],
  DEPENDENT_EVENTS_HAVE_A_CONFLICTING_PLAN: ['infoDependentEvent'],
  ON_HOLD: ['infoOnHold'],
  NO_ACTIVE_SUBTASK: ['infoNoActiveSubTasks'],
} as const satisfies Readonly<Record<string, readonly [usual?: Message, limitedBySequence?: Message]>>;

/** Why the scheduler found no time for something. */
export type UnscheduledReason = keyof typeof messages;

/**
 * Looks at own keys only, so a name that objects inherit, such as `toString`, doesn't pass for a
 * code.
 */
const isKnown = (reason: string | null | undefined): reason is UnscheduledReason =>
  Object.hasOwn(messages, reason ?? '');

/** The reason in words. Null for one that has none. */
export function getUnscheduledReason(
  reason: string | null | undefined,
  sequentialLimit?: boolean | null,
): string | null {
  // An unknown code is treated like `TIGHT_SCHEDULE`, whose entry is empty: both texts are
  // undefined and the result is null.
  const [usual, limitedBySequence]: readonly Message[] = isKnown(reason) ? messages[reason] : [];
  // With a sequential limit, `OTHER_TASK_USED_SPACE` gives its second text, while `MBL` has only
  // one and falls back to that.
  const message = (sequentialLimit && limitedBySequence) || usual;
  return message ? ServiceMessages[message] : null;
}

/**
 * The wide element type lets `includes` take any string or null without a cast, while `satisfies`
 * still checks that each entry is a code in the table.
 */
const dependencyReasons: readonly (string | null | undefined)[] = [
  'DEPENDENCY',
  'DEPENDENCY_WAITING',
  'DEPENDENT_EVENTS_HAVE_A_CONFLICTING_PLAN',
  'DEPENDENT_TASKS_HAVE_A_CONFLICTING_PLAN',
  'DEPENDENT_INSUFFICIENT_TIME_BEFORE_NEXT',
] satisfies readonly UnscheduledReason[];

export const hasDependencyReason = (reason: string | null | undefined): boolean =>
  dependencyReasons.includes(reason);

/**
 * Both fields are optional, and an empty object means that there is nothing to tell. A null
 * `reason` stands beside a headline whose code has no text.
 */
export interface Obstacle {
  readonly hot?: string;
  readonly reason?: string | null;
}

/**
 * One shared object that is handed out as it is, like `missedPlan`, so callers must not change it.
 */
export const outOfRange: Obstacle = {
  hot: 'Out of Range',
  reason: 'Will be scheduled later once it falls into the scheduling horizon.',
};
export const missedPlan: Obstacle = { hot: 'Plan Missed' };

/** Why something is not, or not in full, on the calendar. */
export function describeObstacle(outcome: SchedulingOutcome): Obstacle {
  const { status, partiallyScheduled, indirect, recurring, unscheduledReason, sequentialLimit } = outcome;
  // Empty unless the item is partially scheduled, so the branches below can put it in front of
  // their text without a check.
  const shortage = partiallyScheduled ? describeShortage(outcome) : '';
  switch (status) {
    case SchedulingStatus.UNSCHEDULED: {
      const hot = partiallyScheduled ? 'Partially Scheduled' : 'Unscheduled';
      // The order of the checks matters: an outcome that is both indirect and recurring gets the
      // text about subtasks. The recurring case also replaces the headline, even for a partially
      // scheduled item.
      if (indirect) return { hot, reason: `${shortage}One or more subtasks have an issue.` };
      if (recurring) {
        return {
          hot: 'Some Sessions unscheduled',
          reason: `${shortage}One or more sessions of this task are unscheduled.`,
        };
      }
      // For a partially scheduled item with a shortage and the code `MBL`, the sentence about the
      // remaining time comes first and the text of `infoUnscheduledForMBL` follows. With neither
      // part the reason is an empty string, not null as for the backlog.
      return { hot, reason: shortage + (getUnscheduledReason(unscheduledReason, sequentialLimit) ?? '') };
    }
    case SchedulingStatus.MISSED_PLAN:
      return missedPlan;
    case SchedulingStatus.BACKLOG:
      return { hot: 'Backlog', reason: getUnscheduledReason(unscheduledReason, sequentialLimit) };
    case SchedulingStatus.OUT_OF_RANGE:
      // Only the partial case needs a text of its own, because part of the item is already on the
      // calendar and the shortage belongs in front.
      return partiallyScheduled
        ? {
            hot: 'Partially Scheduled',
            reason: `${shortage}This task is partially scheduled and the remainder will be scheduled later once it falls into the scheduling horizon.`,
          }
        : outOfRange;
    default:
      return {};
  }
}

/**
 * A shortage of zero or none gives no sentence. The space at the end separates it from the text
 * that callers append.
 */
const describeShortage = ({ timeShortage }: SchedulingOutcome): string =>
  timeShortage ? `Could not schedule remaining ${getFormattedDuration(timeShortage)?.trim()}. ` : '';
