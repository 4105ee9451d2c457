import type { SchedulingStatus } from '@/core/vocabulary';
import type { UnscheduledReason } from '@/model/views/unscheduledReasons';
import type { Cause } from './graph';
import type { Span } from './spans';

/** An instant that work has to stay before or after for the sake of something else. */
export interface Bound {
  readonly time: number;
  readonly cause?: Cause;
  /** The task that sets it. */
  readonly taskId?: string;
}

/** A predecessor that has no time of its own to be after. */
export interface Obstacle {
  readonly isOnHold: boolean;
  readonly cause?: Cause;
  readonly taskId: string;
}

/** What the other tasks and the events ask of a unit. */
export interface Limits {
  readonly earliest?: Bound;
  readonly latest?: Bound;
  readonly obstacle?: Obstacle;
  /** Its turn comes when the tasks before it are completed. */
  readonly isWaiting: boolean;
}

/** What a run made of a unit. */
export interface Verdict {
  readonly status: SchedulingStatus;
  readonly reason?: UnscheduledReason;
  /** The open blocks that stayed, and those that were found for the rest of its minutes. */
  readonly kept: readonly Span[];
  readonly placed: readonly Span[];
  /** Minutes without a block. */
  readonly shortage: number;
  readonly isEndLifted?: boolean;
  readonly isLimitedBySequence?: boolean;
  readonly conflictingTaskId?: string;
}
