import type { DateTime } from '@/core/dates/dateTime';
import type {
  AdvancedFilter,
  Budget,
  CalendarEvent,
  ColorObject,
  Plan,
  PriorityLevel,
  SessionException,
  SessionId,
  Tag,
  Task,
  TaskDetails,
  TimeMap,
  User,
} from '@/core/documents';
import type { PopUpArgs } from '@/core/popups/arguments';
import type {
  AgendaSectionType,
  AppScreens,
  CompleteOption,
  ConnectingStatus,
  DeviceKind,
  HeatMapType,
  MessageType,
  PlanOption,
  SnippetType,
  SPINNER_ACTION_TYPE,
  TimeMapHighlightOption,
  ViewFilter,
  ZoneOption,
} from '@/core/vocabulary';
import type { NetworkState } from '@/platform/network/types';
import type { CalendarSnippet } from './viewModels';

export type { CalendarSnippet, DetailSnippetProps } from './viewModels';

/** A failure, warning or piece of information on its way to the user. */
export interface ErrorRecord {
  readonly error: { readonly message?: unknown; readonly error?: unknown } | null | undefined;
  readonly type?: MessageType;
}

export interface AuthState {
  readonly authError: string | null | undefined;
  readonly authMessage: string | null;
  /** The signed-in user's document as last delivered. */
  readonly user: User | null;
  /** From the tree's root down to the task that the outline is zoomed into. */
  readonly breadCrumbsStack: readonly Task[];
}

export interface TaskState {
  readonly searchedTasks: readonly Task[];
  readonly draggedItemId: string;
  /** What the error display shows next. It then sets null, unless it leaves the record where it is. */
  readonly error: ErrorRecord | null;
  /** The reports that came while another one was still there. */
  readonly waitingErrors: readonly ErrorRecord[];
  readonly cycles: readonly unknown[];
  /** The tasks of the current view. */
  readonly filteredTasks: readonly Task[];
  /** Fetched once, because the task listeners may deliver neither of the two. */
  readonly rootAndInboxList: readonly Task[];
  readonly favoriteTasks: readonly Task[];
  /** The open task, for the commands. Screens work out what they show of one: see `useTaskDetail`. */
  readonly taskPropsForDetailSnippet: { readonly id?: string };
  readonly taskPropsForOnBoarding: { readonly id?: string; readonly [field: string]: unknown };
  readonly addedItemIdsInLastView: readonly string[];
  readonly taskWithSessionKeyInSuggestion: readonly unknown[];
  readonly inboxCount: number | null;
  readonly activeQueryHasTrashed: boolean;
  readonly completedQueryHasTrashed: boolean;
  /** From the provisional ids of tasks inserted together to their new documents. */
  readonly mapOfAddedTasksWithFakeId: Readonly<Record<string, Task>>;
  readonly selectedTasks?: readonly SelectedTask[];
}

export interface SelectedTask {
  readonly taskSelectReason: string;
  readonly task: Task;
}

export type TagState = Readonly<Record<string, never>>;
export type TaskDetailsState = Readonly<Record<string, never>>;

/** The quick "Filter Tasks" choice. */
export interface ToggleFilter {
  readonly planOption: PlanOption;
  readonly completeOption: CompleteOption;
  readonly zoneOption: ZoneOption;
}

export interface FilterState {
  readonly searchTerm: string | null;
  readonly enableSearch: boolean;
  readonly enableFilter: boolean;
  readonly lastFilter: ViewFilter;
  readonly toggleFilter: ToggleFilter;
  /** Null for none, never 0. */
  readonly suggestionCount: number | null;
  readonly selectedAdvanceFilter: AdvancedFilter | null;
  readonly timeMapFilter: TimeMapHighlightOption;
}

export interface TreeItem {
  readonly id: string;
  readonly hasChildren: boolean;
  readonly isExpanded: boolean;
  readonly isChildrenLoading: boolean;
  readonly data: {
    readonly hover?: boolean;
    readonly openDetails?: boolean;
    readonly fireStoreData: Task;
  };
  readonly children: readonly string[];
}

export interface Tree {
  readonly rootId: string;
  readonly items: Readonly<Record<string, TreeItem>>;
}

/** From the id of each open task to the same id. */
export type ExpandedMap = Readonly<Record<string, string>>;

export interface TaskTreeState {
  /** What the outline shows; the tree of found tasks while a search is shown. */
  readonly trees: readonly Tree[] | null;
  readonly expanded: ExpandedMap;
  /** A search opens and closes rows of its own, so that the outline's survive it. */
  readonly searchExpanded: ExpandedMap;
}

export interface FavoriteState {
  readonly favoriteTrees: readonly Tree[];
  readonly expandedFavorite: ExpandedMap;
}

export type PlansById = Readonly<Record<string, Plan>>;
export type PlansByTask = Readonly<Record<string, PlansById>>;

export interface PlanState {
  readonly plansMapToNodeId: PlansByTask;
  /** The plans of the current view. */
  readonly filteredPlans: readonly Plan[];
}

export interface EventState {
  /** The events of the current view; in the calendar its rows. */
  readonly filteredEvents: readonly CalendarEvent[] | readonly CalendarSnippet[];
  readonly searchedEvents: readonly CalendarEvent[];
  readonly needToReschedule: boolean;
  readonly bundleId: string | null;
}

export interface CalendarState {
  readonly connectingStatus: ConnectingStatus | null | undefined;
  readonly message: string | null | undefined;
  readonly accounts: readonly Readonly<Record<string, unknown>>[];
  readonly calendars: readonly Readonly<Record<string, unknown>>[];
}

export interface Dimensions {
  readonly windowWidth: number;
  readonly windowHeight: number;
  readonly screenWidth: number;
  readonly screenHeight: number;
}

/** What only the phone's screens need: sizes, the multi-selection and scratch values of popups. */
export interface MobileApplicationState {
  readonly device: DeviceKind;
  readonly netInfoState: NetworkState | null;
  readonly dimensions: Dimensions | null;
  readonly isMultiSelectionMode: boolean;
  /** The parent chosen for the task being added. */
  readonly taskParent: Task | null;
  readonly popupContentHeight: number;
  /** Without the bottom safe-area inset. */
  readonly keyboardHeight: number;
  /** Blank space that keeps the last rows clear of quick add and the keyboard. */
  readonly listFooterHeight: number;
  readonly appOpeningStartPage: AppScreens;
  /** Minutes chosen in the duration popup when it does not write at once. */
  readonly duration: number;
  readonly highlightExceptions: readonly unknown[];
}

export interface AlertPopUpArgs {
  readonly message?: string;
  readonly type?: string;
  readonly okText?: string;
  readonly okAction?: () => void;
  readonly secondaryOkText?: string;
  readonly secondaryOkAction?: () => void;
  readonly nodeId?: string;
  readonly planId?: string;
}

export interface SnackbarArgs {
  readonly message?: string;
}

/** A row of a list, as the list hands it over: a task itself, or what names the task, event or session shown. */
export interface ListRow {
  readonly id?: string;
  readonly task?: Task | null;
  readonly event?: CalendarEvent | null;
  readonly plan?: Plan | null;
  /** The day that the row is listed under. */
  readonly sectionStart?: string | null;
  /** The session that a row of a saved filter stands for. */
  readonly sessionProps?: SessionException | null;
  /** The session that a suggestion stands for. */
  readonly session?: { readonly sessionId?: SessionId | null } | null;
  readonly snippetType?: SnippetType;
  /** Epoch milliseconds at which a free gap of the calendar list starts. */
  readonly startEpoch?: number;
  /** The row is a header, of the day `date`. */
  readonly isSection?: boolean;
  readonly sectionType?: AgendaSectionType | null;
  readonly date?: string;
  /** What a saved filter's rows can be sorted by; every row carries the same names. */
  readonly sortOptions?: Readonly<Record<string, unknown>>;
  /** What the scheduler found for the session that the row stands for. */
  readonly status?: string | null;
  /** Epoch milliseconds of the first and the last moment at which that session can be done. */
  readonly planStart?: number;
  readonly planEnd?: number;
}

/** A row of Today and the next days: the header of a part of a day, or an event with its task. */
export interface AgendaRow extends ListRow {
  readonly sectionType: AgendaSectionType;
  readonly draggable: boolean;
  /** The task has no open subtasks. */
  readonly isLeaf?: boolean;
  /** Was just dropped into the agenda. */
  readonly focused?: boolean;
  readonly endEpoch?: number;
}

export interface DateRange {
  readonly startDate: unknown;
  readonly endDate: unknown;
  readonly type: string | null | undefined;
}

export interface CherryPick {
  readonly taskId: string;
  readonly sessionId?: SessionId;
}

/** One session of a recurring task. Without `sessionProps` it stands for the task. */
export interface SessionCard {
  readonly task: Task;
  readonly sessionProps?: SessionException | null;
}

/** A card of the priority board: a task, or a session that carries its task. */
export type BoardCard = (Task | SessionCard) & {
  readonly rollUp?: boolean;
  /** The card can be split. */
  readonly hasSubItems?: boolean;
  readonly isParent?: boolean;
  /** The card has a priority number of its own. */
  readonly directPriority?: boolean;
  /** What a group stands for. */
  readonly subTasks?: readonly Task[];
  readonly subSessions?: readonly SessionCard[];
};

export interface ApplicationState {
  readonly popUpArgs: PopUpArgs;
  readonly alertPopUpArgs: AlertPopUpArgs;
  readonly globalPopUpArgs: Readonly<Record<string, unknown>>;
  readonly snackbarArgs: SnackbarArgs;
  readonly alertContent: unknown;
  /** From element id to the write that the element waits for. Every listener result empties it. */
  readonly showSpinnerIds: Readonly<Record<string, SPINNER_ACTION_TYPE>>;
  readonly showFullPageSpinner: boolean;
  readonly showFullPageSpinnerRescheduleIcon: boolean | undefined;
  readonly schedulingInProgress: boolean;
  readonly calendarCurrentDate: DateTime;
  /** "YYYY-MM-DD". Whatever is shown of days and times is worked out again when it changes. */
  readonly today: string;
  readonly mainLeftPaneSelectedId: string | null;
  readonly heatMapType: HeatMapType;
  readonly requesting: Readonly<Record<string, boolean>>;
  /** The listeners that have delivered at least once. */
  readonly loadedCollections: Readonly<Record<string, boolean>>;
  /** Always replaced together with `selectedDataById`. */
  readonly selectedData: readonly ListRow[];
  readonly selectedDataById: Readonly<Record<string, string>>;
  readonly clipboardTaskIds: readonly string[];
  readonly filteredData: readonly ListRow[];
  readonly filteredDataForPopup: readonly ListRow[];
  readonly isLoadingFilter: boolean;
  readonly startLoadingFilter: number | null;
  readonly selectedDateRangeByPopup: DateRange;
  readonly selectedTimeMapsByPopup: readonly string[];
  readonly selectedColorByPopUp: ColorObject | null;
  readonly selectedTagsByPopup: readonly string[];
  readonly selectedBudgetsByPopup: readonly string[];
  readonly selectedFilterObjectByPopup: Readonly<Partial<AdvancedFilter>>;
  readonly expandedExpansionPanels: Readonly<Record<string, boolean>>;
  readonly online: boolean;
  readonly onBoardingInProgress: boolean;
  readonly showOnBoardingButton: boolean;
  readonly priorityMasterList: readonly PriorityLevel[];
  readonly defaultPriorityLevel: number;
  /** From priority level to the cards of its column. */
  readonly priorityMap: Readonly<Record<string, readonly BoardCard[]>>;
  readonly boardTimeMaps: Readonly<Record<string, number>>;
  readonly cherryPickIds: readonly CherryPick[];
  readonly cherryPickMode?: boolean;
  readonly zoneMetricMap: Readonly<Record<string, unknown>>;
  readonly awaitingPrepareKanbanData: boolean;
  readonly kanbanDragAndDropInProgress: boolean;
  readonly validationInProgress: boolean;
}

/** What all stored documents have in common. */
export type StoredRecord = { readonly id: string };

/** What the listeners file under each store key. */
export interface StoredDocuments {
  readonly tasks: Task;
  readonly completedTasks: Task;
  readonly plans: Plan;
  readonly events: CalendarEvent;
  readonly tags: Tag;
  readonly budgets: Budget;
  readonly timemaps: TimeMap;
  readonly filters: AdvancedFilter;
  readonly taskDetails: TaskDetails;
  readonly headerDetails: TaskDetails;
}

/** From document id to document. */
export type ById<Document> = Readonly<Record<string, Document>>;

/** The listeners' last results under their store keys. A cleared listener leaves its key without a value. */
export interface FirestoreState {
  /** Null where the query found nothing. */
  readonly data: { readonly [Key in keyof StoredDocuments]?: ById<StoredDocuments[Key]> | null };
  readonly ordered: { readonly [Key in keyof StoredDocuments]?: readonly StoredDocuments[Key][] };
  /** True while only the device has answered: what such a result lacks may lie on the server. */
  readonly unconfirmed?: { readonly [Key in keyof StoredDocuments]?: boolean };
}

/** The authentication state: who is signed in at the accounts service. */
export interface FirebaseState {
  readonly auth: { readonly uid?: string };
}

export interface RootState {
  readonly authReducer: AuthState;
  readonly taskReducer: TaskState;
  readonly tagReducer: TagState;
  readonly filterReducer: FilterState;
  readonly applicationReducer: ApplicationState;
  readonly taskTreeReducer: TaskTreeState;
  readonly favoriteReducer: FavoriteState;
  readonly planReducer: PlanState;
  readonly taskDetailsReducer: TaskDetailsState;
  readonly eventReducer: EventState;
  readonly calendarReducer: CalendarState;
  readonly mobileApplicationReducer: MobileApplicationState;
  readonly firestore: FirestoreState;
  readonly firebase: FirebaseState;
}
