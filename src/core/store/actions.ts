/*
 * Describes at compile time what actions carry to the store's slices; nothing of it remains at run
 * time. Payloads maps a kind's name to its payload, and ActionOf looks there first: a name without
 * an entry gets an ErrorRecord if it ends in _ERROR or begins with ERROR_, and undefined
 * otherwise. So a new kind that carries data needs an entry before a reducer can read it.
 * LISTENER_RESPONSE and SET_FILTER gather fields of several slices, so that one dispatch lets each
 * slice pick out its own.
 */
import type { PriorityLevel, SessionId, Task, User } from '@/core/documents';
import type { ConnectingStatus, MobileAppActionType, TimeMapHighlightOption } from '@/core/vocabulary';
import type { ActionType } from './actionTypes';
import type {
  ApplicationState,
  AuthState,
  ById,
  CalendarState,
  ErrorRecord,
  EventState,
  FavoriteState,
  FilterState,
  MobileApplicationState,
  PlanState,
  SelectedTask,
  StoredRecord,
  TaskState,
  TaskTreeState,
} from './state';

/** The names of the constants, which differ from the values of a few kinds. */
export type ActionName = keyof typeof ActionType | keyof typeof MobileAppActionType;

/** New values for some of a slice's fields. Absent and null both mean that there is none. */
export type Offered<State, Field extends keyof State> = { readonly [F in Field]?: State[F] | null };

/** A listener's complete result, and what was worked out from it in the same step. */
export interface ListenerPayload
  extends Offered<AuthState, 'breadCrumbsStack'>,
    Offered<
      TaskState,
      | 'filteredTasks'
      | 'favoriteTasks'
      | 'searchedTasks'
      | 'taskPropsForOnBoarding'
      | 'inboxCount'
      | 'activeQueryHasTrashed'
      | 'completedQueryHasTrashed'
    >,
    Offered<TaskTreeState, 'trees' | 'expanded' | 'searchExpanded'>,
    Offered<FavoriteState, 'favoriteTrees' | 'expandedFavorite'>,
    Offered<PlanState, 'plansMapToNodeId' | 'filteredPlans'>,
    Offered<EventState, 'filteredEvents'>,
    Offered<ApplicationState, 'filteredData' | 'filteredDataForPopup'> {
  /** Null when the query found nothing, no value when the listener was cleared. */
  readonly data?: ById<StoredRecord> | null;
  readonly ordered?: readonly StoredRecord[];
  readonly isFirstLoad?: boolean;
}

/**
 * The complete action, with its meta required. A slice sees the same kind through ActionOf, where
 * meta and storeAs may be missing, and so has to check the store key before using it.
 */
export interface ListenerResponseAction {
  readonly type: typeof ActionType.LISTENER_RESPONSE;
  readonly payload: ListenerPayload;
  readonly meta: {
    /**
     * Can differ from storeAs: a result filed under "completedTasks" holds documents of "tasks".
     */
    readonly collection: string;
    /** The store key that the result is filed under. */
    readonly storeAs: string;
    /**
     * Each condition is a tuple whose places are fixed: field, operator, value. The value is
     * unknown, so a reader has to narrow it first.
     */
    readonly where?: readonly (readonly [field: string, operator: string, value: unknown])[];
    readonly isUnconfirmed?: boolean;
  };
  /**
   * Both flags have the literal type true, so an action that turns either off does not compile.
   */
  readonly merge: { readonly docs: true; readonly collections: true };
}

/**
 * Each level is optional, so a reader must be ready for a payload without data and for data
 * without a status.
 */
type ConnectingPayload = {
  readonly data?: { readonly status?: ConnectingStatus };
  readonly message?: string | null;
};

/** What the slices read of each kind of action. A kind that is missing here carries an error, or nothing. */
interface Payloads {
  /**
   * The payload is the user itself, not an object around it; the auth slice stores it as it comes.
   */
  readonly LOGIN_SUCCESS: User;
  readonly SIGNUP_SUCCESS: User;
  readonly LOAD_USER_DATA_SUCCESS: User;
  /**
   * The field is named differently from the state's breadCrumbsStack, so the auth slice copies it
   * by hand instead of using a setter that goes by field name.
   */
  readonly UPDATE_BREADCRUMBS_STACK: { readonly updatedBreadcrumbsStack: readonly Task[] };

  /**
   * The name also fits the _ERROR pattern of ActionOf, but the table is asked first, and this
   * entry is what allows null.
   */
  readonly SET_ERROR: ErrorRecord | null;
  /**
   * Pick makes a field required with the state's own type, while Offered, as in the next entry,
   * lets the sender leave it out or send null. The choice decides whether a reducer may store the
   * value unchecked.
   */
  readonly SET_CYCLES: Pick<TaskState, 'cycles'>;
  readonly UPDATE_TASK_SUCCESS: Offered<TaskState, 'searchedTasks'>;
  readonly UPDATE_SUGGESTION_TASK_SESSION_KEY: Pick<TaskState, 'taskWithSessionKeyInSuggestion'>;
  readonly UPDATE_ROOT_INBOX_LIST: Offered<TaskState, 'rootAndInboxList'>;
  readonly SHOW_TASK_DETAIL: Offered<TaskState, 'taskPropsForOnBoarding'> &
    Partial<Pick<TaskState, 'taskPropsForDetailSnippet'>>;
  /**
   * Here the payload as a whole may be missing, not just a field in it, so check it before going
   * through the ids.
   */
  readonly ADD_TASK_ID_IN_DRAFT: readonly string[] | null | undefined;
  readonly SELECT_TASK: SelectedTask;
  /**
   * Carries a reason without naming a task, whereas the next kind lists complete selections.
   */
  readonly CLEAR_SELECTED_TASK: Pick<SelectedTask, 'taskSelectReason'>;
  readonly CLEAR_SELECTED_TASK_INCLUDING: readonly SelectedTask[];
  readonly UPDATE_MAP_OF_INSERTED_TASK_WITH_FAKE_ID: Pick<TaskState, 'mapOfAddedTasksWithFakeId'>;

  readonly LISTENER_RESPONSE: ListenerPayload;
  /**
   * Handled by more than one slice: the auth slice looks for the breadcrumbs, and the application
   * slice uses lastFilter to decide whether its filtered rows survive.
   */
  readonly SET_FILTER: Offered<AuthState, 'breadCrumbsStack'> &
    Offered<TaskState, 'filteredTasks'> &
    Offered<FilterState, 'lastFilter'> &
    Offered<EventState, 'filteredEvents'> &
    Offered<PlanState, 'filteredPlans'> & {
      /** Quick add is open over the view, and the open detail belongs to it. */
      readonly addTaskIsOpen?: boolean;
    };
  /**
   * The term and the flag must be sent with each search, even if the term is null; the results and
   * trees may be left out.
   */
  readonly SEARCH: Offered<TaskState, 'searchedTasks'> &
    Offered<EventState, 'searchedEvents'> &
    Offered<TaskTreeState, 'trees' | 'searchExpanded'> & {
      readonly term: string | null;
      readonly enableSearch: boolean;
    };
  /**
   * Being unknown, the payload cannot be read until it has been narrowed.
   */
  readonly SET_CURRENT_FILTER: unknown;
  readonly SET_TOGGLE_FILTER: Offered<FilterState, 'toggleFilter'>;
  readonly SET_TOGGLE_TIMEMAP_FILTER: TimeMapHighlightOption | null;
  readonly UPDATE_SUGGESTION_COUNT: { readonly suggestionCount?: number | null };
  readonly UPDATE_FILTERED_DATA: Offered<FilterState, 'selectedAdvanceFilter'> &
    Offered<ApplicationState, 'filteredData' | 'filteredDataForPopup'>;

  readonly BUNDLE_ID_AND_MEMBERS: Pick<EventState, 'filteredEvents' | 'bundleId'>;
  readonly SET_SEARCHED_EVENTS: EventState['searchedEvents'];

  readonly UPDATE_TREES: Offered<TaskTreeState, 'trees' | 'expanded'>;
  /**
   * The flag tells the two shapes apart: with enableSearch true the payload has searchExpanded,
   * and with false or no flag it has expanded. Test the flag first, and the compiler knows which
   * field is there.
   */
  readonly TOGGLE_EXPAND_COLLAPSE:
    | ({ readonly enableSearch: true } & Pick<TaskTreeState, 'searchExpanded'>)
    | ({ readonly enableSearch?: false } & Pick<TaskTreeState, 'expanded'>);
  readonly TOGGLE_EXPAND_COLLAPSE_FAVORITE: Pick<FavoriteState, 'expandedFavorite'>;

  readonly GOOGLE_CALENDAR_GET_CONNECTING_STATUS_SUCCESS: ConnectingPayload;
  readonly GRAPH_CALENDAR_GET_CONNECTING_STATUS_SUCCESS: ConnectingPayload;
  /**
   * This kind and the next three carry the accounts field in its full type, so a change to one
   * account is also sent as the whole field.
   */
  readonly CONNECT_TO_EXCHANGE_OR_ICLOUD_SUCCESS: CalendarState['accounts'];
  readonly CALENDAR_GET_ALL_ACCOUNTS_SUCCESS: CalendarState['accounts'];
  readonly UPDATE_CALENDAR_ACCOUNT_CONFIG_SUCCESS: CalendarState['accounts'];
  readonly DISCONNECT_CALENDAR_ACCOUNT_SUCCESS: CalendarState['accounts'];
  /**
   * As with the accounts, the five kinds from here on send the calendars field whole.
   */
  readonly GET_ALL_CALENDARS_OF_ACCOUNT_SUCCESS: CalendarState['calendars'];
  readonly UPDATE_SELECTED_CALENDARS_SUCCESS: CalendarState['calendars'];
  readonly FETCH_CALENDAR_SUCCESS: CalendarState['calendars'];
  readonly DE_SELECTED_CALENDAR_SUCCESS: CalendarState['calendars'];
  readonly UPDATE_CALENDAR_CONFIG_SUCCESS: CalendarState['calendars'];
  readonly SET_CALENDAR_MESSAGE: unknown;
  readonly SET_ASANA_MESSAGE: unknown;

  /**
   * The list and its lookup by id travel together, here and in TOGGLE_SELECT. The sender has to
   * derive both from the same selection, since the application slice does not compare them.
   */
  readonly UPDATE_SELECTED_DATA: Pick<ApplicationState, 'selectedData' | 'selectedDataById'>;
  readonly TOGGLE_SELECT: Pick<ApplicationState, 'selectedData' | 'selectedDataById'>;
  readonly UPDATE_CLIPBOARD_TASK_IDS: ApplicationState['clipboardTaskIds'];
  /**
   * Both flags are required, so a sender who wants the spinner without the icon has to say false
   * for the icon.
   */
  readonly SHOW_FULL_PAGE_SPINNER: Pick<
    ApplicationState,
    'showFullPageSpinner' | 'showFullPageSpinnerRescheduleIcon'
  >;
  readonly UPDATE_SCHEDULING_IN_PROGRESS: Offered<ApplicationState, 'schedulingInProgress'>;
  readonly UPDATE_SHOW_SPINNER_ID: ApplicationState['showSpinnerIds'];
  /**
   * The store key being waited for. The flag raised under it is lowered by the LISTENER_RESPONSE
   * whose storeAs is the same key.
   */
  readonly UPDATE_REQUESTING: string;
  /**
   * Carries the flag alone; the start time comes from the application slice.
   */
  readonly UPDATE_LOADING_FLAG: Pick<ApplicationState, 'isLoadingFilter'>;
  readonly SET_ALERT_CONTENT: unknown;
  readonly SET_CALENDAR_CURRENT_DATE: ApplicationState['calendarCurrentDate'];
  readonly SET_TODAY: string;
  readonly MAIN_LEFT_PANE_SELECTED_ID: string | null;
  readonly SET_HEAT_MAP_TYPE: ApplicationState['heatMapType'];
  readonly TOGGLE_SNACKBAR: Pick<ApplicationState, 'snackbarArgs'>;
  readonly TOGGLE_ALERT_POP_UP: Pick<ApplicationState, 'alertPopUpArgs'>;
  readonly TOGGLE_GLOBAL_POP_UP: Pick<ApplicationState, 'globalPopUpArgs'>;
  /**
   * The popUpArgs value itself, whereas the alert, global and snackbar kinds above wrap theirs in
   * an object with the field's name.
   */
  readonly TOGGLE_POP_UP: ApplicationState['popUpArgs'];
  readonly UPDATE_SELECTED_TIME_MAP_BY_POPUP: Pick<ApplicationState, 'selectedTimeMapsByPopup'>;
  readonly UPDATE_SELECTED_TAGS_BY_POPUP: Pick<ApplicationState, 'selectedTagsByPopup'>;
  readonly UPDATE_SELECTED_BUDGETS_BY_POPUP: Pick<ApplicationState, 'selectedBudgetsByPopup'>;
  readonly UPDATE_SELECTED_DATE_RANGE_BY_POPUP: Pick<ApplicationState, 'selectedDateRangeByPopup'>;
  readonly UPDATE_SELECTED_COLOR_BY_POPUP: Pick<ApplicationState, 'selectedColorByPopUp'>;
  readonly UPDATE_SELECTED_FILTER_OBJECT_BY_POPUP: Pick<ApplicationState, 'selectedFilterObjectByPopup'>;
  readonly SET_EXPANDED_EXPANSION_PANELS: ApplicationState['expandedExpansionPanels'];
  readonly SET_ONLINE: boolean;
  readonly ON_BOARDING_IN_PROGRESS: Offered<
    ApplicationState,
    'onBoardingInProgress' | 'showOnBoardingButton'
  >;
  readonly VALIDATION_IN_PROGRESS: Pick<ApplicationState, 'validationInProgress'>;
  readonly UPDATE_PRIORITY_MASTER_LIST: {
    readonly priorityMasterList?: readonly PriorityLevel[] | null;
    readonly defaultPriorityLevel?: number | null;
  };
  /**
   * Unless preventOfCalculateTimeMaps is set, the counts per time map are worked out anew from the
   * priorityMap sent here.
   */
  readonly UPDATE_BOARD_DATA: Offered<ApplicationState, 'priorityMap' | 'cherryPickIds' | 'zoneMetricMap'> & {
    readonly preventOfCalculateTimeMaps?: boolean;
  };
  readonly SET_AWAITING_PREPARE_KANBAN_DATA: Pick<ApplicationState, 'awaitingPrepareKanbanData'>;
  readonly KANBAN_DRAG_AND_DROP_IN_PROGRESS: Pick<ApplicationState, 'kanbanDragAndDropInProgress'>;
  /**
   * Names the pick to switch on or off. Without a taskId the list stays as it is; without a
   * sessionId the pick stands for the task as a whole.
   */
  readonly UPDATE_CHERRY_PICK_LIST: {
    readonly taskId?: string | null;
    readonly sessionId?: SessionId | null;
  };

  readonly SET_NET_INFO_STATE: MobileApplicationState['netInfoState'];
  readonly SET_DIMENSIONS: MobileApplicationState['dimensions'];
  readonly SET_MULTI_SELECTION_MODE: boolean;
  readonly SET_TASK_PARENT: MobileApplicationState['taskParent'];
  readonly SET_POPUP_CONTENT_HEIGHT: number;
  readonly SET_KEYBOARD_HEIGHT: number;
  readonly SET_LIST_FOOTER_HEIGHT: number;
  readonly SET_APP_OPENING_START_PAGE: MobileApplicationState['appOpeningStartPage'];
  readonly SET_TASK_DURATION: number;
  readonly SET_HIGHLIGHT_EXCEPTIONS: MobileApplicationState['highlightExceptions'];
}

/**
 * The payload is a required property even for kinds that carry nothing, where its type is
 * undefined.
 */
interface ActionWith<Payload> {
  readonly payload: Payload;
  /** Where the sign-in failures carry what went wrong. */
  readonly err?: { readonly message?: string | null } | null;
  /** Why a sign-in failed, where it was not the password. */
  readonly reason?: string;
  readonly meta?: { readonly storeAs?: string | null; readonly isUnconfirmed?: boolean };
}

/** An action as the slices see it. */
export type ActionOf<Name extends ActionName> = ActionWith<
  Name extends keyof Payloads
    ? Payloads[Name]
    : Name extends `${string}_ERROR` | `ERROR_${string}`
      ? ErrorRecord
      : undefined
>;
