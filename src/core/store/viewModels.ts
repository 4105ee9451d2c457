import type { CalendarEvent, Dependency, Task, TimeMapOperation } from '@/core/documents';
import type {
  DependencyStatus,
  InheritanceType,
  PostponeType,
  SnippetType,
  TShirtValue,
} from '@/core/vocabulary';

/** A setting that holds for a task, and where it comes from. */
export interface SettingValue<Value, Default = Value> {
  readonly value: Value;
  /** Not the task's own: from an ancestor or from the user's preferences. */
  readonly inherited: boolean;
  /** Only some settings say whether they are at their default, and what it is. */
  readonly isDefault?: boolean;
  readonly defaultValue?: Default;
}

/** A dependency with what it names. An item that isn't there any more is a record of its id alone. */
export interface NamedDependency extends Omit<Dependency, 'entityType' | 'entityId'> {
  readonly task?: Task;
  readonly event?: CalendarEvent;
  readonly dependencyStatus?: DependencyStatus;
}

/**
 * The view model of the open task detail; an empty record while none is open. A field is absent where nothing
 * is set, and null where the tasks of a multi-selection differ.
 */
export interface DetailSnippetProps {
  readonly id?: string;
  readonly budgetZoneId?: SettingValue<string> | null;
  readonly tagIds?: readonly string[] | null;
  /** Only while the task is kept from the scheduler. */
  readonly dontSchedule?: SettingValue<true> | null;
  readonly inheritance?: SettingValue<InheritanceType, boolean | null> | null;
  /** Plan ids; an empty list without any. */
  readonly plans?: SettingValue<readonly string[]> | readonly never[] | null;
  /** What was last changed automatically in the task's own plans, by plan. */
  readonly autoDeferData?: Readonly<Record<string, Readonly<Record<string, unknown>>>>;
  readonly planBudgets?: readonly PlanBudget[];
  readonly timeMapIds?: SettingValue<readonly string[]> | null;
  readonly timeMapOperation?: SettingValue<TimeMapOperation> | null;
  readonly dueDate?: SettingValue<string> | null;
  /** Minutes. */
  readonly mbl?: SettingValue<number | undefined> | null;
  /** By plan id, and the task's own under its own id. */
  readonly duration?: Readonly<Record<string, RemainingTime>> | null;
  readonly dependencies?: readonly NamedDependency[];
  readonly timeBlocked?: SettingValue<boolean> | null;
  readonly completed?: SettingValue<boolean> | null;
  readonly noBuffer?: SettingValue<boolean> | null;
  readonly priorityLevel?: SettingValue<number> | null;
  /** The default is a flag: whether a task without a choice of its own is postponed. */
  readonly postPone?: SettingValue<PostponeType, boolean> | null;
}

/** A budget of one of the task's plans. `planId` names an own plan. */
export interface PlanBudget {
  readonly inherited: boolean;
  readonly planId?: string;
  readonly [field: string]: unknown;
}

/** Minutes still to do. An empty record says nothing about the item. */
export interface RemainingTime {
  readonly remainingTime?: number | null;
  readonly inherited?: boolean;
}

/** One row of the calendar's list. */
export interface CalendarSnippet {
  readonly snippetType: SnippetType;
  /** The day that the row is listed under. */
  readonly sectionStart: string;
  /** The event, the part of it that lies on this day, or the free time between two events. */
  readonly event?: CalendarEvent | FreeTime;
  readonly startEpoch?: number;
  readonly endEpoch?: number;
  readonly isAllDay?: boolean;
  /** Minutes. Like the other sizes only on rows with a time of day. */
  readonly duration?: number;
  readonly start?: string;
  readonly isBundleMember?: boolean;
  readonly tShirtValue?: TShirtValue;
}

export type FreeTime = Pick<CalendarEvent, 'start' | 'end' | 'startTimeStamp' | 'endTimeStamp' | 'allDay'>;
