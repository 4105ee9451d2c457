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

/** The `type` of a task; an ordinary task has none. */
export const TaskType = namesOf('SECTION');
export type TaskType = ValueOf<typeof TaskType>;

/** What became of one session of a recurring task. "REMOVE_FROM_EXCEPTION" is never stored: it clears the status. */
export const SessionStatus = namesOf('SKIPPED', 'COMPLETED', 'DELETED', 'REMOVE_FROM_EXCEPTION');
export type SessionStatus = ValueOf<typeof SessionStatus>;

/** The kind of a row in the calendar's list. */
export const SnippetType = namesOf('EVENT', 'SECTION', 'EMPTY_HOLDER', 'OPEN');
export type SnippetType = ValueOf<typeof SnippetType>;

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

export const PopUpKey = namesOf(
  'QUICK_ADD_TASK',
  'PLAN_SUMMARY',
  'RECURRING_SESSIONS',
  'PARTIAL_MARK_COMPLETE',
  'TAG',
  'TIME_MAP',
  'BUDGET',
  'DURATION',
  'PLAN',
  'COLOR_PICKER',
  'FILTER_TASKS',
  'NODE_MENU',
  'TRIAGE',
  'PRIORITIZATION',
  'TIME_MAP_DATA_EDITOR_POPUP',
  'DEFER',
  'AUTO_DEFER',
  'PAUSE_RECURRING',
  'RECURRING',
  'AUTO_RE_PLAN',
  'EDIT_DETAILS',
  'JUMP_DEPENDENT_MOVE',
  'ADVANCE_FILTER',
  'DATE_RANGE_PICKER',
  'RECURRENCE_SUMMARY',
  'TAG_TIME_MAP_BUDGET',
  'FULLSCREEN_MEDIA_VIEWER',
  'ADD_EDIT_TASK_DETAILS',
  'TASK_NOTE',
  'EVENT_POPUPS',
  'RESCHEDULE_POPUP',
  'TASK_BUDGET',
  'QUICK_BOARD_FILTER',
  'ONBOARDING_POPUP',
);
export type PopUpKey = ValueOf<typeof PopUpKey>;

/** The colour in which the scheduler's verdict on a plan is shown. */
export const IconColorValue = namesOf('LIGHT_GREY', 'RED', 'GREY', 'GREEN', 'YELLOW');
export type IconColorValue = ValueOf<typeof IconColorValue>;
