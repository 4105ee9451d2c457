import type { PlanType } from '@/core/vocabulary';
import type { Timestamp } from '@/platform/documents/types';

/** A user's stored documents as the store holds them: the fields with the document's id as `id`. */

export interface ColorObject {
  readonly bg: string;
  /** The strip at the edge of a row or chip. */
  readonly sb: string;
  readonly fg: string;
}

export type TimeMapOperation = 'AND' | 'OR';
export type CaptureType = 'EVERNOTE' | 'EMAIL' | 'ASANA' | 'ZAPIER' | 'FIXED_EVENT';

/** One occurrence of a recurring plan. */
export interface SessionId {
  readonly start?: string;
  readonly number?: number;
}

export interface SchedulingOutcome {
  readonly status?: string;
  readonly unscheduledReason?: string;
  /** The item changed since the scheduler last looked at it. */
  readonly invalid?: boolean;
  readonly indirect?: boolean;
  readonly recurring?: boolean;
  readonly partiallyScheduled?: boolean;
  readonly flexible?: boolean;
  readonly timeShortage?: number;
  readonly firstEventStartTime?: string;
  readonly sequentialLimit?: boolean;
  readonly slack?: string;
  readonly conflictingDependencyOwner?: string;
  readonly hot?: boolean;
  readonly triage?: boolean;
  readonly competitors?: readonly unknown[];
  readonly suggestedDate?: string | null;
  readonly suggestionEdited?: boolean;
  readonly ignoredPreferences?: readonly unknown[];
  readonly dismiss?: boolean;
  readonly eventCount?: number;
}

export interface WorkDuration {
  /** Minutes still to schedule. Null where the user's default holds. */
  readonly remainingTime?: number | null;
  /** Minutes already done. */
  readonly completedTime?: number;
  /** Of a session that was never given minutes: these are left of those that its task had. */
  readonly isOfTask?: boolean;
}

/** A task's own scheduling settings. A cleared setting is null. */
export interface ZentConfig {
  readonly plans?: readonly string[];
  readonly hasFixedPlan?: boolean;
  /** The settings do not pass to the subtasks. */
  readonly noInheritance?: boolean;
  readonly recurringTask?: boolean;
  readonly dueDate?: string | null;
  readonly priority?: number | null;
  readonly budgetZoneId?: string | null;
  readonly timeMapIds?: readonly string[];
  readonly timeMapOperation?: TimeMapOperation | null;
  /** Minimum block length in minutes. */
  readonly mbl?: number | null;
  readonly timeBlocked?: boolean | null;
  readonly dontSchedule?: boolean | null;
  readonly sequential?: boolean | null;
  readonly sequentialOAAT?: boolean | null;
  readonly noBuffer?: boolean | null;
  readonly autoPostponeMissed?: boolean | null;
  readonly autoPostponeUnscheduled?: boolean | null;
  readonly dontIgnorePreferences?: boolean | null;
  readonly completed?: boolean | null;
  readonly completedAt?: number | null;
  /** The `completedAt` of a completion with which no plan went. Other clients don't say. */
  readonly unplannedCompletion?: number | null;
  readonly onHold?: boolean | null;
  readonly schedulingCandidate?: boolean;
}

/** What a task receives from the nearest ancestor that sets it. A value that went away is null or an empty list. */
export interface InheritedConfigs {
  readonly plans?: readonly string[];
  readonly dueDate?: string | null;
  readonly priority?: number | null;
  readonly color?: ColorObject | null;
  readonly completed?: boolean | null;
  readonly completedAt?: number | null;
  readonly onHold?: boolean | null;
  readonly inTrash?: boolean | null;
  readonly timeBlocked?: boolean | null;
  readonly dontSchedule?: boolean | null;
  readonly sequential?: boolean | null;
  readonly sequentialOAAT?: boolean | null;
  readonly noBuffer?: boolean | null;
  readonly autoPostponeUnscheduled?: boolean | null;
  readonly autoPostponeMissed?: boolean | null;
  readonly dontIgnorePreferences?: boolean | null;
  readonly timeMapOperation?: TimeMapOperation | null;
  readonly mbl?: number | null;
  readonly budgetZoneId?: string | null;
  readonly timeMapIds?: readonly string[];
}

/** What is known about one session of a recurring task beyond what its plan says. */
export interface SessionException {
  readonly sessionId?: SessionId;
  /** A `SessionStatus`; null after an undo. */
  readonly status?: string | null;
  /** Epoch milliseconds. */
  readonly statusChangedAt?: number | null;
  /** The session's own, before its task's. */
  readonly duration?: WorkDuration | null;
  /** The first and the last day on which the session can be done, where they were chosen. */
  readonly deferredDate?: string | null;
  readonly end?: string | null;
  readonly schedulingOutcome?: SchedulingOutcome | null;
  readonly suggestionInfo?: SuggestionInfo | null;
  /** The session's own priority number, before its task's. */
  readonly priority?: number | null;
  readonly [field: string]: unknown;
}

/** How often the server changed a suggestion, and when. */
export interface SuggestionInfo {
  readonly updatedTimes?: number;
  readonly updatedAt?: number;
  readonly createdAt?: number;
}

export interface RecurrenceInfo {
  readonly exceptions?: readonly SessionException[];
  /** The latest session that the scheduler has looked at. */
  readonly lastSession?: SessionId | null;
  readonly [field: string]: unknown;
}

export interface RecurrencePattern {
  /** The value of an RFC 5545 recurrence rule. */
  readonly rule?: string;
  readonly ruleText?: string;
  /** A `RecurringOptionTypes`. */
  readonly optionType?: string;
  /** One session a week, on any of the rule's weekdays. */
  readonly onAnySelectedDays?: boolean;
  /** Each session follows from the one finished last. */
  readonly periodical?: boolean;
  /** How many sessions each occurrence of the rule stands for. */
  readonly xTimes?: number;
  /** The days on which a session can be done, counted from its start. */
  readonly sessionWindow?: number;
  /** Sessions that were missed, or for which there was no room, stay out of the suggestions. */
  readonly ignoreMissed?: boolean;
  readonly ignoreUnscheduled?: boolean;
  readonly [field: string]: unknown;
}

/** What a task has to wait for, or has to be done before. */
export interface Dependency {
  readonly entityType?: 'TASK' | 'EVENT';
  readonly entityId?: string;
  readonly type?: 'BEFORE' | 'AFTER';
  /** Minutes in between. */
  readonly gap?: number;
  readonly disabled?: boolean;
  readonly cycle?: unknown;
}

/** A file that a task carries. The file itself is kept elsewhere. */
export interface Attachment {
  /** Where it is kept. Tells the attachments of a task apart. */
  readonly link?: string;
  readonly name?: string;
  /** Bytes. */
  readonly size?: number;
  /** Epoch milliseconds. */
  readonly attachedAt?: number;
  /** An `AttachmentHost`. */
  readonly host?: string;
  readonly [field: string]: unknown;
}

interface OwnedDocument {
  readonly id: string;
  readonly userId?: string;
  readonly createdAt?: Timestamp;
  /** Epoch milliseconds of the last write. */
  readonly updatedAt?: number;
}

export interface Task extends OwnedDocument {
  readonly name?: string;
  readonly parent?: string | null;
  readonly parentName?: string | null;
  /** Ids from the root down to the parent. */
  readonly ancestors?: readonly string[];
  readonly order?: number;
  readonly parentTreeOrder?: string;
  readonly isParent?: boolean;
  readonly isRoot?: boolean;
  readonly isInbox?: boolean;
  readonly type?: string | null;
  readonly zentConfig?: ZentConfig;
  readonly inheritedConfigs?: InheritedConfigs;
  readonly duration?: WorkDuration | null;
  readonly tagIds?: readonly string[];
  readonly dependencies?: readonly Dependency[];
  readonly dependents?: readonly string[];
  readonly attachments?: readonly Attachment[];
  readonly shortNote?: string | null;
  readonly noteDigest?: string;
  readonly hyperlink?: string;
  readonly captureType?: CaptureType | null;
  /** Where a task captured from Asana stood there. */
  readonly asana?: { readonly section?: { readonly name?: string } } | null;
  readonly fixedEventId?: string | null;
  readonly filterId?: string | null;
  readonly color?: ColorObject | null;
  readonly favorite?: boolean;
  readonly inTrash?: boolean;
  readonly trashedAt?: number | null;
  readonly recurrenceInfo?: RecurrenceInfo | null;
  readonly schedulingOutcome?: SchedulingOutcome | null;
  readonly completed?: boolean;
  readonly completedAt?: number | null;
  readonly priority?: number;
  readonly priorityUpdatedAt?: number;
  readonly audits?: readonly { readonly timestamp: number; readonly value: string; readonly field: 'name' }[];
}

export interface Plan extends OwnedDocument {
  readonly taskId?: string;
  readonly type?: PlanType;
  readonly status?: string | null;
  readonly start?: string | null;
  readonly end?: string | null;
  readonly duration?: WorkDuration | null;
  readonly recurrencePattern?: RecurrencePattern | null;
  readonly budgets?: readonly Record<string, unknown>[];
  readonly schedulingOutcome?: SchedulingOutcome | null;
  readonly suggestionInfo?: SuggestionInfo | null;
  readonly planChange?: Record<string, unknown> | null;
}

/** Minutes that are kept free around an event. */
export interface EventBuffer {
  readonly enabled?: boolean;
  readonly before?: number | null;
  readonly after?: number | null;
}

/** A block of time on the calendar; `Event` is the browser's own name. */
export interface CalendarEvent extends OwnedDocument {
  readonly name?: string | null;
  /** Its task's short note. */
  readonly note?: string | null;
  readonly type?: string;
  readonly taskId?: string | null;
  readonly planId?: string | null;
  readonly start?: string;
  readonly end?: string;
  readonly startTimeStamp?: number;
  readonly endTimeStamp?: number;
  readonly allDay?: boolean;
  readonly dontShowOnCalendar?: boolean;
  /** Only stands in for a session that was skipped. */
  readonly temp?: boolean;
  readonly bundleId?: string | null;
  readonly pinned?: boolean;
  readonly completed?: boolean;
  readonly completedAt?: number | null;
  /** Minutes that were taken from the remaining time when it was completed, and come back with it. */
  readonly doneMinutes?: number | null;
  readonly inTrash?: boolean;
  /** Only of an event that went to the trash because of its task, and comes back with it. */
  readonly trashedAt?: number | null;
  readonly hyperlink?: string | null;
  readonly captureType?: CaptureType | null;
  readonly budgetZoneId?: string | null;
  readonly zoneColor?: ColorObject | null;
  readonly parent?: string | null;
  readonly parentName?: string | null;
  readonly timeBlocked?: boolean | null;
  readonly filterId?: string | null;
  /** The user's own blocks and those of other calendars may lack parts of it. */
  readonly color?: Partial<ColorObject> | null;
  readonly dependents?: readonly string[];
  readonly sessionId?: SessionId;
  /** Names the session behind the task's name. */
  readonly sessionText?: string | null;
  /** Minutes, of an event that is hidden from the calendar. */
  readonly duration?: number | null;
  /** Minutes from the start of its bundle, of a member. */
  readonly startOffset?: number | null;
  readonly buffer?: EventBuffer | null;
  /** Over how many events the scheduler split the task's time, and their minutes in all. */
  readonly siblingEventsCount?: number | null;
  readonly totalDuration?: number | null;
  /** A `SlackColor`: how much room the scheduler left. */
  readonly slack?: string | null;
  /** Does not take the user's time. */
  readonly free?: boolean | null;
  readonly sideLined?: boolean | null;
  /** Where an imported event comes from. */
  readonly externalCalendar?: { readonly type?: string; readonly holiday?: boolean } | null;
}

/** Besides its name and colour, a tag can hold settings that a task receives together with it. */
export interface Tag extends OwnedDocument {
  readonly name?: string;
  readonly color?: ColorObject | null;
  /** A stretch of days such as "THIS_WEEK". */
  readonly plan?: string | null;
  /** Minutes. */
  readonly duration?: number | null;
  readonly timeMapIds?: readonly string[] | null;
  readonly timeMapOperation?: TimeMapOperation | null;
  readonly budgetZoneId?: string | null;
  readonly timeBlocked?: boolean | null;
  readonly priorityLevel?: number | null;
  readonly [field: string]: unknown;
}

/** A zone in the screens' words. */
export interface Budget extends OwnedDocument {
  readonly name?: string;
  readonly color?: ColorObject | null;
  readonly [field: string]: unknown;
}

export type WeekdayName = 'sun' | 'mon' | 'tue' | 'wed' | 'thu' | 'fri' | 'sat';

/** Each day is 288 characters, one for each five minutes; "0" is time outside the map. */
export interface WeekTemplate extends Readonly<Partial<Record<WeekdayName, string | null>>> {
  readonly startYear: number;
  readonly startWeek: number;
  /** Applies to every n-th week from the start week on; null and 0 mean every week. */
  readonly interval?: number | null;
}

export interface TimeMap extends OwnedDocument {
  readonly name?: string;
  readonly color?: ColorObject | null;
  readonly ignoreHolidays?: boolean;
  readonly defaultTimeMap?: boolean;
  readonly templates?: readonly WeekTemplate[];
  readonly exceptions?: readonly WeekTemplate[];
}

/** What a criterion compares with. Which fields count depends on its kind. */
export interface CriterionValue {
  readonly string?: string | null;
  readonly boolean?: boolean | null;
  readonly number?: number | null;
  readonly list?: readonly string[] | null;
  /** Minutes of a duration, epoch milliseconds of a date range. */
  readonly lowerBound?: number | null;
  readonly upperBound?: number | null;
  /** Plans without a start and an end pass as well. */
  readonly includeFlexible?: boolean | null;
}

export interface Criterion {
  /** A `CriteriaType`; other clients may store kinds that this one doesn't know. */
  readonly type: string;
  readonly value: CriterionValue;
}

/** A saved filter. */
export interface AdvancedFilter extends OwnedDocument {
  readonly name?: string;
  readonly color?: ColorObject | null;
  /** At most one of each kind. */
  readonly criteria?: readonly Criterion[] | null;
  /** A `SortField`, in upper or lower case. */
  readonly sort?: string | null;
  /** Ascending unless it is "DESC". */
  readonly sortOrder?: string | null;
  /** Made for the priority board. */
  readonly isBoardFilter?: boolean;
  readonly [field: string]: unknown;
}

/** The long note of one task, as HTML. */
export interface TaskDetails extends OwnedDocument {
  readonly taskId?: string;
  readonly note?: string | null;
  readonly [field: string]: unknown;
}

export interface CalendarSettings {
  readonly dateFormat?: string;
  readonly timeFormat?: string;
  readonly startDayOfWeek?: string;
  readonly timezone?: string;
}

export interface BufferOptions {
  readonly type?: 'PERCENT' | 'FIXED' | null;
  readonly percent?: number | null;
  readonly fixed?: number | null;
}

export interface SchedulingPrefs {
  readonly slotLength?: number;
  readonly defaultMbl?: number;
  readonly windowLength?: number;
  readonly timeBlocked?: boolean;
  readonly bufferOptions?: BufferOptions;
  readonly smallTaskBuffer?: number | null;
  readonly defaultTaskDuration?: number;
  readonly continueSeqScheduling?: boolean;
  readonly sequentialOAAT?: boolean;
  readonly autoPostponeMissed?: boolean;
  readonly autoPostponeUnscheduled?: boolean;
  readonly dontAutoPostponeOverDueDate?: boolean;
  readonly ignoreBuffer?: boolean;
  readonly ignoreTimeMap?: boolean;
  readonly ignoreMBL?: boolean;
  readonly ignoreBudget?: boolean;
  readonly defaultPriorityLevel?: number;
  readonly defaultBudget?: { readonly maxDaily?: number | null; readonly maxWeekly?: number | null };
}

export interface PriorityLevel {
  /** One to four characters. */
  readonly name: string;
  readonly longName?: string;
  /** 1 to 9, the first digit of the priority numbers that belong to it. */
  readonly priorityLevel: number;
  readonly isDefault?: boolean;
  readonly color?: ColorObject;
}

export interface SchedulingInfo {
  readonly suggestionCount?: number | null;
  readonly lastScheduleTime?: number;
  readonly inProgress?: boolean;
}

export interface User {
  readonly id: string;
  readonly email?: string;
  readonly firstName?: string;
  readonly lastName?: string;
  readonly fullName?: string;
  readonly photo?: string;
  readonly rootNode?: string;
  readonly inboxNode?: string;
  readonly tutorialNode?: string;
  readonly productTourNode?: string;
  /** Without them the account is not set up yet. */
  readonly calendarSettings?: CalendarSettings;
  readonly schedulingPrefs?: SchedulingPrefs;
  readonly priorityLevels?: readonly PriorityLevel[];
  readonly schedulingInfo?: SchedulingInfo;
  readonly suggestionPrefs?: { readonly recurringLinearList?: boolean };
  readonly onBoardingInfo?: {
    readonly dismiss?: boolean;
    readonly skip?: boolean;
    readonly onBoardingStep?: string;
  };
  readonly theme?: string;
  readonly useNLP?: boolean;
  readonly asanaInfo?: { readonly accountId?: string };
  readonly referral?: { readonly refereeCount?: number; readonly activeRefereeCount?: number };
  readonly updatedAt?: number;
}
