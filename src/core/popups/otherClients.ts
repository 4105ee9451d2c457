// How other clients open and close the popups. This app's screens use ./operations.
import { getPopUpArgs } from '@/core/selectors';
import type { Operation } from '@/core/store/operation';
import { namesOf } from '@/core/vocabulary';
import type { PopUpKey as Key, PopUpEntry } from './arguments';
import { replaceEntry } from './operations';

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

/** Their anchor alone says whether these are open. */
const anchoredKeys: readonly Key[] = [
  'RECURRING_SESSIONS',
  'PAUSE_RECURRING',
  'DEFER',
  'RECURRING',
  'RECURRENCE_SUMMARY',
  'EVENT_POPUPS',
];
const openers = ['isOpen', 'anchorElId', 'anchorEl', 'taskId'] as const;

/**
 * Opens, changes or closes a popup with a value of the builders below, which is merged into its entry. It opens
 * by any opener that the value sets, and closes by a value that only clears some.
 */
export const togglePopUp =
  (key: Key, value: PopUpEntry): Operation =>
  (dispatch, getState) => {
    const entry = getPopUpArgs(getState())[key];
    const given = openers.filter(
      (name) => name in value && (name === 'anchorElId' || !anchoredKeys.includes(key)),
    );
    const isOpen = given.length > 0 ? given.some((name) => value[name]) : Boolean(entry?.isOpen);
    dispatch(replaceEntry(key, { ...entry, ...value, isOpen }));
  };

/** Where a popup was opened from: a press event, or a record that the caller builds around an element's id. */
export interface PopUpAnchor {
  readonly currentTarget?: unknown;
  readonly target?: unknown;
  readonly id?: unknown;
}

type Argument = keyof PopUpEntry;
type ArgumentsOf<Names extends readonly Argument[]> = {
  [Index in keyof Names]?: PopUpEntry[Names[Index]];
};

const idOf = (element: unknown): string | undefined =>
  typeof element === 'object' && element !== null && 'id' in element && typeof element.id === 'string'
    ? element.id || undefined
    : undefined;

/** Only what the caller gave, null included, so that a merge leaves the popup's other arguments as they were. */
const given = (names: readonly Argument[], values: readonly unknown[]): PopUpEntry =>
  Object.fromEntries(
    names.flatMap((name, index) => (values[index] === undefined ? [] : [[name, values[index]]])),
  );

type AnchorRule = (anchor: PopUpAnchor) => string | undefined;

const byElement: AnchorRule = (anchor) => idOf(anchor.currentTarget) ?? idOf(anchor.target);

/**
 * Some popups are open exactly while they have an anchor: with an id of their own, any anchor opens them, even
 * an empty record.
 */
const always =
  (id: string): AnchorRule =>
  () =>
    id;

/** An anchor without an id, and null in its place, clear the id that the popup has. */
const anchorId = (anchor: PopUpAnchor | null | undefined, rule: AnchorRule): PopUpEntry =>
  anchor === undefined ? {} : { anchorElId: anchor ? rule(anchor) : undefined };

/** A builder that takes the named arguments in their order. Those with a default are always there. */
const popUpOf =
  <const Names extends readonly Argument[]>(names: Names, defaults?: PopUpEntry) =>
  (...values: ArgumentsOf<Names>): PopUpEntry => ({ ...defaults, ...given(names, values) });

/** A builder that takes the anchor first. */
const anchored =
  <const Names extends readonly Argument[]>(names: Names, rule = byElement) =>
  (anchor?: PopUpAnchor | null, ...values: ArgumentsOf<Names>): PopUpEntry => ({
    ...anchorId(anchor, rule),
    ...given(names, values),
  });

/** A builder that takes its arguments as one record, with the anchor as `event`. */
const fromRecord =
  <const Names extends readonly Argument[]>(names: Names) =>
  (values: { readonly event?: PopUpAnchor | null } & Pick<PopUpEntry, Names[number]>): PopUpEntry => ({
    ...anchorId(values.event, byElement),
    ...given(
      names,
      names.map((name: Names[number]) => values[name]),
    ),
  });

export const getQuickAddTaskPopupValue = popUpOf(
  ['isOpen', 'taskId', 'isEditMode', 'shouldLoadData', 'name', 'callFromWidget', 'shortNote', 'longNote'],
  { name: '' },
);
export const getPlanSummaryPopupValue = anchored([
  'taskId',
  'eventId',
  'planId',
  'sessionId',
  'uniqueKey',
  'isOpen',
]);
export const getRecurringSessionsPopupValue = anchored(
  ['taskId', 'planId', 'hasSkipAction', 'uniqueKey'],
  always('RecurringSessions'),
);
export const getPauseRecurringPopupValue = anchored(['taskId', 'planId'], always('PauseRecurring'));
export const getPartialMarkCompletePopupValue = anchored(['taskId', 'uniqueKey', 'partialObj', 'isOpen']);
export const getTagPopupValue = anchored(['taskId', 'tagId', 'disableRealTime', 'uniqueKey']);
export const getBudgetPopupValue = anchored(['taskId', 'uniqueKey', 'disableRealTime']);
export const getTimeMapPopupValue = anchored(['taskId', 'disableRealTime', 'uniqueKey']);
export const getDurationPopupValue = anchored([
  'taskId',
  'planId',
  'sessionId',
  'uniqueKey',
  'isOpen',
  'disableRealTime',
]);
export const getPlanPopupValue = anchored([
  'taskId',
  'planId',
  'isMultiSelect',
  'uniqueKey',
  'isOpen',
  'isInherited',
]);
export const getBubblePopupValue = (anchorEl?: unknown): PopUpEntry => ({ anchorEl });
export const getColorPickerPopupValue = anchored([
  'itemId',
  'type',
  'showToastMessage',
  'uniqueKey',
  'disableRealTime',
  'isOpen',
]);
export const getFilterTasksPopupValue = anchored(['isOpen']);
export const getNodeMenuValue = anchored(
  [
    'taskId',
    'eventId',
    'type',
    'uniqueKey',
    'recurringPlanId',
    'sessionId',
    'isEventSkipped',
    'planId',
    'isTreeHeader',
    'isOpen',
    'isEditMode',
    'boardObject',
    'onTaskDelete',
  ],
  (anchor) => byElement(anchor) ?? idOf(anchor),
);
export const getTriageValue = anchored(['taskId', 'planId', 'sessionId']);
export const getPrioritizationPopupValue = fromRecord(['taskId', 'planPopupAnchorId', 'plan']);
export const getTimeMapDataEditorPopupValue = anchored(['timeMapId', 'taskId']);
export const getDeferPopupValue = anchored(
  ['eventId', 'taskId', 'planId', 'sessionId', 'uniqueKey'],
  always('DeferPopup'),
);
export const getAutoDeferPopupValue = anchored(['planId', 'uniqueKey']);
export const getRecurringPopupValue = anchored(['planId', 'taskId'], always('Recurring'));
export const getJumpDependentMovePopupValue = anchored(['taskIds', 'type', 'uniqueKey', 'isOpen']);
export const getPlanBudgetPopupValue = fromRecord(['taskId', 'planId', 'budgetId', 'isOpen']);
export const geAutoRePlanPopupValue = anchored(['taskIds']);
export const geEditDetailsPopupValue = anchored(['taskIds', 'isOpen']);
export const geAdvanceFilterPopupValue = popUpOf(['isOpen', 'filterId', 'searchingTerm', 'filterObjOnly'], {
  filterObjOnly: false,
});
export const getQuickBoardFilterPopupValue = (anchorEl?: unknown): PopUpEntry => ({
  anchorEl: anchorEl ?? undefined,
});
export const geDateRangePickerPopupValue = anchored([
  'taskId',
  'uniqueKey',
  'disableRealTime',
  'type',
  'sessionId',
  'initialStartDate',
  'initialEndDate',
]);
export const getTagTimeMapBudgetPopupValue = anchored([
  'isOpen',
  'taskId',
  'isTag',
  'isTimeMap',
  'isBudget',
  'disableRealTime',
  'replaceItemId',
  'uniqueKey',
]);
export const getFullscreenMediaViewerPopupValue = popUpOf(
  ['anchorElId', 'isOpen', 'mediaUrl', 'isMovie', 'fileName', 'uniqueKey'],
  { isMovie: false },
);
export const getRecurrenceSummaryPopupValue = anchored(
  ['taskId', 'planId', 'uniqueKey'],
  always('RecurrenceSummary'),
);
export const getAddEditTaskDetailsPopupValue = popUpOf(['isOpen', 'taskId', 'isEditMode', 'shouldLoadData']);
export const getTaskNotePopupValue = popUpOf(['isOpen', 'taskId']);
export const getEventPopupValue = anchored(['eventId'], always('EventPopups'));
export const getRescheduleSpinnerPopupValue = popUpOf(['isOpen']);
export const getErrorPopupValue = popUpOf(['isOpen']);
