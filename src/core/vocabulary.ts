/** A table of texts whose values equal their names. */
export function namesOf<const Name extends string>(...names: Name[]): { readonly [N in Name]: N } {
  return Object.fromEntries(names.map((name) => [name, name])) as { readonly [N in Name]: N };
}

type ValueOf<Table> = Table[keyof Table];

export const DeviceKind = namesOf('WEB', 'ELECTRON', 'MOBILE');
export type DeviceKind = ValueOf<typeof DeviceKind>;

/** The kind of a reported message. "WARING" is how the stored and sent value is spelt. */
export const MessageType = namesOf(
  'INFO',
  'WARING',
  'LOGICAL_ERROR',
  'FATAL_ERROR',
  'EXTERNAL_CALENDAR_ERROR',
  'ASANA_ERROR',
);
export type MessageType = ValueOf<typeof MessageType>;

/** How far a new user has come with the tour of the app. */
export const OnBoardingStep = namesOf('STEP1', 'STEP2', 'STEP3', 'STEP4', 'STEP5', 'STEP6', 'STEP7', 'STEP8');
export type OnBoardingStep = ValueOf<typeof OnBoardingStep>;

/** The `type` of a task; an ordinary task has none. */
export const TaskType = namesOf('SECTION');
export type TaskType = ValueOf<typeof TaskType>;

/** Whether all of several time maps or tags count together, or each by itself. */
export const NodeTimeMapOperation = namesOf('AND', 'OR');
export type NodeTimeMapOperation = ValueOf<typeof NodeTimeMapOperation>;

/** How the subtasks of a task are scheduled; "OAAT" is one at a time, "OFF" leaves them to themselves. */
export const InheritanceType = namesOf('OFF', 'PARALLEL', 'SEQUENTIAL', 'OAAT');
export type InheritanceType = ValueOf<typeof InheritanceType>;

/** Whether the plans that a task missed, or for which there was no room, are put off automatically. */
export const PostponeType = namesOf(
  'ENABLE',
  'DISABLE',
  'ENABLE_MISSED_PLAN',
  'ENABLE_UNSCHEDULE_BAND_WIDTH',
);
export type PostponeType = ValueOf<typeof PostponeType>;

/** The state of what a task depends on. An open item has none. */
export const DependencyStatus = namesOf('NOT_FOUND', 'COMPLETED');
export type DependencyStatus = ValueOf<typeof DependencyStatus>;

/** What the user does to existing tasks. "MULTI_SELECT" gives all of them the same changes. */
export const UserAction = namesOf(
  'COMPLETE',
  'UNDO_COMPLETE',
  'ADD_TO_TRASH',
  'REMOVE_FROM_TRASH',
  'INHERITANCE_OFF',
  'INHERITANCE_ON',
  'ON_HOLD',
  'UNDO_HOLD',
  'MULTI_SELECT',
  'RESET_PRIORITY',
);
export type UserAction = ValueOf<typeof UserAction>;

/** How a task recurs, as chosen in the recurrence wizard. */
export const RecurringOptionTypes = namesOf(
  'DAILY',
  'DAILY_EVERY_SELECTED_DAYS',
  'WEEKLY_EVERY_SELECTED_DAYS',
  'WEEKLY_ANY_SELECTED_DAYS',
  'MONTHLY_CERTAIN_DAY_NUMBER_ON_DAY',
  'MONTHLY_CERTAIN_DAY_NUMBER_ON_LAST_DAY',
  'MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAYS',
  'MONTHLY_CERTAIN_DAY_NUMBER_BETWEEN_DAY_AND_LAST_DAY',
  'MONTHLY_CERTAIN_WEEK_DAYS',
  'MONTHLY_DURING_CERTAIN_WEEK',
  'MONTHLY_X_TIMES',
  'YEARLY_MONTH_OF_YEAR_ON_DAY',
  'YEARLY_MONTH_OF_YEAR_ON_LAST_DAY',
  'YEARLY_MONTH_OF_YEAR_BETWEEN_DAYS',
  'YEARLY_MONTH_OF_YEAR_BETWEEN_DAY_AND_LAST_DAY',
  'YEARLY_MONTH_OF_YEAR_WEEK_DAYS',
  'YEARLY_MONTH_OF_YEAR_CERTAIN_WEEK',
  'YEARLY_MONTH_OF_YEAR_X_TIMES',
  'YEARLY_DURING_CERTAIN_WEEKS',
  'PERIODICALLY',
);
export type RecurringOptionTypes = ValueOf<typeof RecurringOptionTypes>;

/** How a series ends: never, after so many occurrences, or on a date. */
export const RecurringEndType = namesOf('NO_END', 'END_AFTER_N_OCCURRENCE', 'END_UNTIL_DATE');
export type RecurringEndType = ValueOf<typeof RecurringEndType>;

/** What became of one session of a recurring task. "REMOVE_FROM_EXCEPTION" is never stored: it clears the status. */
export const SessionStatus = namesOf('SKIPPED', 'COMPLETED', 'DELETED', 'REMOVE_FROM_EXCEPTION');
export type SessionStatus = ValueOf<typeof SessionStatus>;

/** What a command does to sessions of a recurring task. */
export const RecurrenceInfoChangesAction = namesOf(
  'SKIP',
  'UNDO_SKIP',
  'COMPLETE',
  'UNDO_COMPLETE',
  'TRASH',
  'UNDO_TRASH',
  'DURATION',
  'DEFER',
);
export type RecurrenceInfoChangesAction = ValueOf<typeof RecurrenceInfoChangesAction>;

/** What a recurring task leaves out. */
export const SkipActionType = namesOf(
  'SKIP_THIS_SESSIONS',
  'SKIP_ALL_HOT_SESSIONS',
  'SKIP_PERIOD_OF_SESSIONS',
  'TASK_ON_HOLD',
  'TASK_UNDO_HOLD',
);
export type SkipActionType = ValueOf<typeof SkipActionType>;

/** A "BUNDLE" stands for the "DYNAMIC" events that share its `bundleId`. "BLOCKED" events are the user's own. */
export const EventType = namesOf(
  'DYNAMIC',
  'BLOCKED',
  'BUNDLE',
  'IMPORTED',
  'BUFFER',
  'CONTEXT',
  'UNSCHEDULED',
);
export type EventType = ValueOf<typeof EventType>;

/** How much room the scheduler left for an item, from plenty to none. */
export const SlackColor = namesOf('GREEN', 'YELLOW', 'RED', 'GRAY', 'WHITE');
export type SlackColor = ValueOf<typeof SlackColor>;

/** The kind of a row in the calendar's list. */
export const SnippetType = namesOf('EVENT', 'SECTION', 'EMPTY_HOLDER', 'OPEN');
export type SnippetType = ValueOf<typeof SnippetType>;

/** How tall a row of the calendar's list is, by its minutes. */
export const TShirtValue = namesOf('SMALL', 'MEDIUM', 'LARGE');
export type TShirtValue = ValueOf<typeof TShirtValue>;

/** The part of a day that an agenda's header or row belongs to. */
export const AgendaSectionType = namesOf('DAY', 'UNSCHEDULED', 'PLUS', 'NEW');
export type AgendaSectionType = ValueOf<typeof AgendaSectionType>;

/** The list or screen the user is looking at. */
export const ViewFilter = namesOf(
  'TREE',
  'CALENDAR',
  'TODAY',
  'NEXT_7_DAYS',
  'HOT_LIST',
  'TRASH',
  'INBOX',
  'SETTINGS',
  'SUGGESTION',
  'FILTER',
  'MOBILE_CALENDAR',
  'BOARD',
);
export type ViewFilter = ValueOf<typeof ViewFilter>;

/** A "FIXED" plan says exactly when the work happens; within a "DYNAMIC" one the scheduler finds the time. */
export const PlanType = namesOf('FIXED', 'DYNAMIC', 'DUE_DATE');
export type PlanType = ValueOf<typeof PlanType>;

export const PlanOption = namesOf('SHOW_ALL', 'SHOW_TASKS_WITH_PLANS', 'SHOW_TASKS_WITHOUT_PLANS');
export type PlanOption = ValueOf<typeof PlanOption>;

export const CompleteOption = namesOf('SHOW_ALL', 'HIDE_ALL_COMPLETED', 'HIDE_OLD_COMPLETED');
export type CompleteOption = ValueOf<typeof CompleteOption>;

export const ZoneOption = namesOf('HIGHLIGHT_ZONE', 'HIGHLIGHT_WITH_PRIORITY_COLOR', 'DONT_HIGHLIGHT_ZONE');
export type ZoneOption = ValueOf<typeof ZoneOption>;

export const TimeMapHighlightOption = namesOf('HIGHLIGHT_TIMEMAP', 'DONT_HIGHLIGHT_TIMEMAP');
export type TimeMapHighlightOption = ValueOf<typeof TimeMapHighlightOption>;

/** The calendar's colour mode. */
export const HeatMapType = { ZONES: 'Zones', TASKS: 'Tasks', HEAT_MAP: 'Heatmap' } as const;
export type HeatMapType = ValueOf<typeof HeatMapType>;

/** The connection state of a calendar account. */
export const ConnectingStatus = namesOf(
  'INVALID',
  'WAITING',
  'SUCCESS',
  'CANCELLED',
  'FAILED',
  'DUPLICATE',
  'TIMED_OUT',
);
export type ConnectingStatus = ValueOf<typeof ConnectingStatus>;

export const ExpandCollapseAction = namesOf('ADD', 'REMOVE');
export type ExpandCollapseAction = ValueOf<typeof ExpandCollapseAction>;

/** The kind of write that a control waits for. */
export const SPINNER_ACTION_TYPE = namesOf('ADD', 'DELETE', 'UPDATE');
export type SPINNER_ACTION_TYPE = ValueOf<typeof SPINNER_ACTION_TYPE>;

/** The kinds that the device slice alone handles. */
export const MobileAppActionType = namesOf(
  'SET_NET_INFO_STATE',
  'SET_DIMENSIONS',
  'SET_MULTI_SELECTION_MODE',
  'SET_TASK_PARENT',
  'SET_POPUP_CONTENT_HEIGHT',
  'SET_KEYBOARD_HEIGHT',
  'SET_LIST_FOOTER_HEIGHT',
  'SET_APP_OPENING_START_PAGE',
  'SET_TASK_DURATION',
  'SET_HIGHLIGHT_EXCEPTIONS',
);
export type MobileAppActionType = ValueOf<typeof MobileAppActionType>;

/** The route names of the signed-in app. Some of them are titles that the user reads. */
export const AppScreens = {
  INBOX_PAGE_SCREEN: 'InboxPage',
  CALENDAR_SCREEN: 'Calendar',
  CALENDAR_SCREEN_STACK: 'CalendarStack',
  TASK_TREE_SCREEN: 'TaskTreeScreen',
  OUTLINE_STACK: 'OutlineStack',
  TASK_TREE_SCREEN_STACK: 'TaskTreeStack',
  TODAY: 'Today',
  TODAY_STACK: 'TodayStack',
  INBOX_PAGE_SCREEN_STACK: 'InboxPageStack',
  ADVANCE_FILTER: 'Advanced Filter',
  SUGGESTIONS: 'Suggestions',
  SUGGESTIONS_STACK: 'SuggestionsStack',
  TRASH: 'Trash',
  TRASH_STACK: 'TrashStack',
  SETTINGS: 'Settings',
} as const;
export type AppScreens = ValueOf<typeof AppScreens>;

/** What the node menu is opened for. */
export const NodeMenuType = namesOf(
  'SINGLE_TREE',
  'MULTI_TREE',
  'SINGLE_FLAT_LIST',
  'MULTI_FLAT_LIST',
  'DETAILED_SNIPPET',
  'BOARD_MENU',
);
export type NodeMenuType = ValueOf<typeof NodeMenuType>;

/** The job of the picker that chooses a task, an event or a saved filter. */
export const JumpDependentMovePopUpType = namesOf(
  'MOVE_TASKS',
  'JUMP_TO_TASK',
  'DEPENDENT',
  'SET_FILTER',
  'TASK_SET_FILTER',
  'SELECT_TASK',
);
export type JumpDependentMovePopUpType = ValueOf<typeof JumpDependentMovePopUpType>;

/** What the colour picker colours. */
export const ColorPickerItemType = namesOf('TASK', 'ZONE', 'TIME_MAP', 'TAG', 'FILTER', 'PRIORITY');
export type ColorPickerItemType = ValueOf<typeof ColorPickerItemType>;

/** The scheduler's verdict on a task, a plan or a session. */
export const SchedulingStatus = namesOf(
  'UNSCHEDULED',
  'SCHEDULED',
  'COMPLETED',
  'DRAFT',
  'OVERDUE',
  'NEW',
  'OUT_OF_RANGE',
  'BACKLOG',
  'ON_HOLD',
  'MISSED_PLAN',
);
export type SchedulingStatus = ValueOf<typeof SchedulingStatus>;

/** The icon in which that verdict is shown. The chips are texts. */
export const IconShapeValue = namesOf(
  'BROKEN_CALENDAR',
  'UNSCHEDULED_CHIP',
  'MISSED_CHIP',
  'HAND',
  'RIGHT_ARROW',
  'BROKEN_ARROW',
  'HOURGLASS',
  'DIM_CALENDAR',
  'EVENT_CHIP',
  'CALENDAR',
  'FLEXIBLE',
);
export type IconShapeValue = ValueOf<typeof IconShapeValue>;

/** The colour in which the scheduler's verdict on a plan is shown. */
export const IconColorValue = namesOf('LIGHT_GREY', 'RED', 'GREY', 'GREEN', 'YELLOW');
export type IconColorValue = ValueOf<typeof IconColorValue>;

/** What is being fetched from a connected Asana account. */
export const AsanaLoadingState = namesOf(
  'LOADING_ASANA_ACCOUNT',
  'LOADING_ASANA_WORKSPACES',
  'LOADING_ASANA_PROJECTS',
  'LOADING_ASANA_CUSTOM_FIELDS',
);
