import type { CalendarEvent, SchedulingOutcome, SessionId } from '@/core/documents';
import { namesOf } from '@/core/vocabulary';
import type { IconShapeAndColor } from '@/model/recurrence/statusIcon';

/** What the main button of the plan summary does. */
export const PrimaryActionType = namesOf(
  'VIEW_ON_CALENDAR',
  'SEE_SUGGESTION',
  'DONE',
  'EDIT_PLAN',
  'VIEW_SUB_ITEMS',
  'VIEW_SESSIONS',
  'VIEW_CONFLICT',
);
export type PrimaryActionType = keyof typeof PrimaryActionType;

export interface PlanLine {
  readonly planId: string;
  readonly text: string;
}

/** Whether and when the work is scheduled, and why not. A field is absent where there is nothing to say. */
export interface PlanSummary extends IconShapeAndColor {
  readonly taskId?: string;
  /** Only for one of the task's own plans. */
  readonly planId?: string;
  readonly sessionId?: SessionId;
  readonly event?: CalendarEvent;
  /** Also the event that the main button shows on the calendar. */
  readonly eventId?: string;
  readonly schedulingOutcome?: SchedulingOutcome;
  /** A `SchedulingStatus`; null for a skipped session. */
  readonly status?: string | null;
  readonly indirect?: boolean;
  readonly unscheduledReason?: string | null;
  /** When the first event starts. Not `eventStart`, which belongs to the icon. */
  readonly evenStart?: string;
  readonly type?: string;
  readonly date?: string | null;
  /** What catches the eye. */
  readonly hot?: string;
  readonly reason?: string | null;
  readonly slack?: string | null;
  /** A `SlackColor`. */
  readonly slackType?: string;
  readonly dueDate?: string | null;
  readonly plans?: readonly PlanLine[];
  /** The recurring plans. */
  readonly repeat?: readonly PlanLine[];
  readonly isRecurring?: true;
  /** The scheduler has seen everything as it is now. */
  readonly isValid?: boolean;
  readonly showDefer?: true;
  readonly showSkip?: true;
  readonly showComplete?: true;
  readonly priorityLevel?: {
    readonly value: number | null;
    readonly inherited: boolean;
    readonly isDefault?: true;
  };
  readonly primaryAction?: PrimaryActionType;
  /** The task whose plan is in the way. */
  readonly conflictingDependencyOwner?: string;
}
