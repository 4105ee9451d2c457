import type { CalendarEvent, Plan, SessionException, Task } from '@/core/documents';
import { namesOf } from '@/core/vocabulary';
import type { SessionTimeFrame } from '@/model/recurrence/timeFrame';

/** The steps of completing something, whole or in part. */
export const CompletionComponent = {
  SELECT_PLANS_COMPONENT: 'SELECT_PLANS',
  ...namesOf(
    'SELECT_SESSIONS_COMPONENT_FOR_PARTIAL_COMPONENT',
    'SELECT_SESSIONS_COMPONENT',
    'COMPLETE_EVENT',
    'COMPLETE_EVENTS',
    'COMPLETE_TASK',
    'COMPLETE_SESSION',
    'PARTIAL_COMPONENT',
    'COMPLETE_OPTION_COMPONENT',
    'UNDO_COMPLETE_TASK',
    'UNDO_COMPLETE_SESSION',
    'UNDO_COMPLETE_EVENT',
    'UNDO_COMPLETE_EVENTS',
    'PRIORITIZE_COMPONENT',
  ),
} as const;
export type CompletionComponent = (typeof CompletionComponent)[keyof typeof CompletionComponent];

/** Which plans the task has, and with that, whose remaining time is edited. */
export const planStatus = namesOf(
  'WITHOUT_PLAN',
  'SINGLE_DIRECT_PLAN',
  'SINGLE_INHERITED_PLAN',
  'MULTI_DIRECT_PLANS',
  'RECURRING',
);
export type PlanStatus = keyof typeof planStatus;

/** What the user did to a block of work since the popup opened. */
export const EventActionForPartialComplete = namesOf('ADDED', 'UPDATED', 'REMOVED');
export type EventActionForPartialComplete = keyof typeof EventActionForPartialComplete;

/** A removed one stays in the list but doesn't count. */
export interface WorkedEvent extends CalendarEvent {
  readonly action?: EventActionForPartialComplete;
  /** Entered in the popup. Its id is only good until it is saved. */
  readonly isNew?: boolean;
}

export interface RemainingWork {
  /** Minutes. */
  readonly remainingTime: number;
  /** Neither stored nor typed: what the user gives every task. */
  readonly isDefault: boolean;
}

export interface PlanEntry {
  readonly plan: Plan;
  readonly inherited: boolean;
  readonly duration: RemainingWork;
  /** The plan's period. */
  readonly text: string;
}

export interface PartialSession extends SessionTimeFrame {
  readonly exception: SessionException;
  readonly sessionText: string;
}

/** What the popup for work done in part shows and changes, until it is saved. */
export interface PartialCompleteData {
  /** Set by the command that opens the popup. */
  readonly component?: CompletionComponent;
  readonly task: Task;
  /** Missing for a session of a task that doesn't recur any more. */
  readonly planStatus?: PlanStatus;
  readonly session?: PartialSession;
  /** By plan id. */
  readonly plans?: Readonly<Record<string, PlanEntry>>;
  /** Of the session, or of a task without plans. */
  readonly duration?: RemainingWork;
  /** In the order of their starts. */
  readonly events: readonly WorkedEvent[];
  /** Minutes. */
  readonly totalCompletedTime: number;
  readonly updated?: boolean;
  /** Nothing is left to do, and the user wants to complete the task or session. */
  readonly fullCompleted?: boolean;
  /** Why the last change was refused. */
  readonly error?: string;
}
