import type { Plan, SessionId } from '@/core/documents';
import type { ColorPickerItemType, JumpDependentMovePopUpType, NodeMenuType } from '@/core/vocabulary';

type Id = string | null | undefined;

/** How often each setting was chosen by its own control. */
export type SettingChoices = Readonly<Partial<Record<'plan' | 'dueDate' | 'duration', number>>>;
type Nothing = Readonly<Record<string, never>>;

/** What each popup is opened with. A new popup starts with its row here. */
export interface PopUpArguments extends Readonly<Record<ForeignPopUp, PopUpEntry>> {
  /** Without a task it adds one. */
  readonly QUICK_ADD_TASK: {
    readonly taskId?: Id;
    readonly isEditMode?: boolean;
    readonly name?: string;
    readonly shortNote?: string | null;
    readonly longNote?: string | null;
    /** From outside the app's screens: the task goes to the inbox, whatever list is shown. */
    readonly callFromWidget?: boolean;
    /** Since the popup opened. What was typed into the name for such a setting no longer counts. */
    readonly choices?: SettingChoices;
  };
  readonly ADD_EDIT_TASK_DETAILS: { readonly taskId: Id; readonly isEditMode?: boolean };
  readonly TASK_NOTE: { readonly taskId: Id };
  readonly EDIT_DETAILS: { readonly taskIds: readonly string[] };
  /** Without a task it is about the selected ones. */
  readonly NODE_MENU: {
    readonly type: NodeMenuType;
    readonly taskId?: Id;
    readonly isEditMode?: boolean;
    readonly recurringPlanId?: Id;
    readonly sessionId?: SessionId | null;
    readonly isEventSkipped?: boolean;
  };
  readonly JUMP_DEPENDENT_MOVE: {
    readonly type: JumpDependentMovePopUpType;
    readonly taskIds: readonly string[];
  };
  readonly PARTIAL_MARK_COMPLETE: { readonly taskId: Id; readonly partialObj: object };

  readonly PLAN: { readonly taskId?: Id; readonly planId?: Id; readonly isMultiSelect?: boolean };
  readonly PLAN_SUMMARY: {
    readonly taskId: Id;
    readonly eventId?: Id;
    readonly planId?: Id;
    readonly sessionId?: SessionId | null;
  };
  readonly DEFER: {
    readonly eventId?: Id;
    readonly taskId?: Id;
    readonly planId?: Id;
    readonly sessionId?: SessionId | null;
  };
  readonly RECURRING: { readonly taskId: Id; readonly planId: Id };
  readonly RECURRING_SESSIONS: {
    readonly taskId: Id;
    readonly planId: Id;
    /** Without it, completing a session closes the popup. */
    readonly hasSkipAction?: boolean;
  };
  readonly RECURRENCE_SUMMARY: { readonly taskId: Id; readonly planId: Id };
  readonly PAUSE_RECURRING: { readonly taskId: Id; readonly planId: Id };

  readonly DURATION: {
    readonly taskId: Id;
    readonly planId?: Id;
    readonly sessionId?: SessionId | null;
    readonly disableRealTime?: boolean;
  };
  /** One of the three flags says what is picked. */
  readonly TAG_TIME_MAP_BUDGET: {
    readonly taskId?: Id;
    readonly isTag?: boolean;
    readonly isTimeMap?: boolean;
    readonly isBudget?: boolean;
    readonly disableRealTime?: boolean;
  };
  readonly COLOR_PICKER: {
    readonly type: ColorPickerItemType;
    readonly itemId?: Id;
    readonly showToastMessage?: boolean;
    readonly disableRealTime?: boolean;
  };

  /** Without an event it makes one. */
  readonly EVENT_POPUPS: { readonly eventId?: Id };
  /** Without a filter it makes one. */
  readonly ADVANCE_FILTER: { readonly filterId?: Id };
  readonly FILTER_TASKS: Nothing;
  readonly RESCHEDULE_POPUP: Nothing;
}

export type PopUpKey = keyof PopUpArguments;

/** Only other clients draw these. Here nothing shows when one is opened. */
export type ForeignPopUp =
  | 'TAG'
  | 'TIME_MAP'
  | 'BUDGET'
  | 'TRIAGE'
  | 'PRIORITIZATION'
  | 'TIME_MAP_DATA_EDITOR_POPUP'
  | 'AUTO_DEFER'
  | 'AUTO_RE_PLAN'
  | 'DATE_RANGE_PICKER'
  | 'FULLSCREEN_MEDIA_VIEWER'
  | 'TASK_BUDGET'
  | 'QUICK_BOARD_FILTER'
  | 'ONBOARDING_POPUP';

/** Whether a popup is open, and the arguments that it was opened with. Absent and null read the same way. */
export interface PopUpEntry {
  /** Alone says whether the popup is open. */
  readonly isOpen?: boolean | null;
  readonly anchorElId?: string | null;
  readonly anchorEl?: unknown;
  readonly taskId?: string | null;
  readonly taskIds?: readonly string[] | null;
  readonly planId?: string | null;
  readonly eventId?: string | null;
  readonly sessionId?: SessionId | null;
  readonly tagId?: string | null;
  readonly timeMapId?: string | null;
  readonly budgetId?: string | null;
  readonly itemId?: string | null;
  readonly filterId?: string | null;
  readonly recurringPlanId?: string | null;
  readonly replaceItemId?: string | null;
  readonly planPopupAnchorId?: string | null;
  /** The list row that opened the popup; it shows as selected meanwhile. */
  readonly uniqueKey?: string | null;
  /** The choice goes into the working selections instead of the task. */
  readonly disableRealTime?: boolean | null;
  readonly type?: string | null;
  readonly isEditMode?: boolean | null;
  readonly shouldLoadData?: boolean | null;
  readonly name?: string | null;
  readonly shortNote?: string | null;
  readonly longNote?: string | null;
  readonly callFromWidget?: boolean | null;
  readonly choices?: SettingChoices | null;
  readonly hasSkipAction?: boolean | null;
  readonly partialObj?: unknown;
  readonly isMultiSelect?: boolean | null;
  readonly isInherited?: boolean | null;
  readonly showToastMessage?: boolean | null;
  readonly isEventSkipped?: boolean | null;
  readonly isTreeHeader?: boolean | null;
  readonly boardObject?: unknown;
  readonly onTaskDelete?: (() => void) | null;
  readonly plan?: Plan | null;
  readonly isTag?: boolean | null;
  readonly isTimeMap?: boolean | null;
  readonly isBudget?: boolean | null;
  readonly searchingTerm?: string | null;
  readonly filterObjOnly?: boolean | null;
  readonly initialStartDate?: unknown;
  readonly initialEndDate?: unknown;
  readonly mediaUrl?: string | null;
  readonly isMovie?: boolean | null;
  readonly isMoveTask?: boolean | null;
  readonly isJumpTo?: boolean | null;
  readonly taskSelectReason?: string | null;
  readonly fileName?: string | null;
}

export type PopUpArgs = Readonly<Partial<Record<PopUpKey, PopUpEntry>>>;
