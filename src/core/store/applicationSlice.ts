/*
 * Reduces the state of the interface around the data: popups, spinners, selection, filtered rows,
 * on-boarding and the priority board. Plain kinds use the setters from settersOf; handlers are
 * written out where the result depends on the old state or on several fields. Loading spans two
 * kinds: UPDATE_REQUESTING raises a flag under a store key, and LISTENER_RESPONSE with that key
 * lowers it and marks the key as loaded.
 */
import { convertToValidDateFormat, getMomentForDate, getNowDate } from '@/core/dates';
import { popUpDefaults } from '@/core/popups/table';
import type { ActionOf } from './actions';
import { getBoardTimeMaps } from './boardTimeMaps';
import { forAll, reducerOf, settersOf } from './cases';
import type { ApplicationState } from './state';

/**
 * The two dates are taken once, when the module loads. An app left open past midnight moves on
 * only through SET_TODAY and SET_CALENDAR_CURRENT_DATE.
 */
const initialState: ApplicationState = {
  popUpArgs: popUpDefaults,
  alertPopUpArgs: {},
  globalPopUpArgs: {},
  snackbarArgs: {},
  alertContent: null,
  showSpinnerIds: {},
  showFullPageSpinner: false,
  showFullPageSpinnerRescheduleIcon: false,
  schedulingInProgress: false,
  calendarCurrentDate: getMomentForDate(getNowDate()),
  today: convertToValidDateFormat(),
  mainLeftPaneSelectedId: null,
  heatMapType: 'Tasks',
  requesting: { taskDetails: false },
  loadedCollections: {
    budgets: false,
    plans: false,
    tags: false,
    timemaps: false,
    tasks: false,
    events: false,
    filters: false,
    completedTasks: false,
  },
  selectedData: [],
  selectedDataById: {},
  clipboardTaskIds: [],
  filteredData: [],
  filteredDataForPopup: [],
  isLoadingFilter: false,
  startLoadingFilter: null,
  selectedDateRangeByPopup: { startDate: null, endDate: null, type: null },
  selectedTimeMapsByPopup: [],
  selectedColorByPopUp: null,
  selectedTagsByPopup: [],
  selectedBudgetsByPopup: [],
  selectedFilterObjectByPopup: {},
  expandedExpansionPanels: {},
  online: true,
  onBoardingInProgress: false,
  showOnBoardingButton: false,
  priorityMasterList: [],
  defaultPriorityLevel: 3,
  priorityMap: {},
  boardTimeMaps: {},
  cherryPickIds: [],
  zoneMetricMap: {},
  awaitingPrepareKanbanData: false,
  kanbanDragAndDropInProgress: false,
  validationInProgress: false,
};

const { set, take, takePresent } = settersOf<ApplicationState>();

const takeFilterRows = takePresent('filteredData', 'filteredDataForPopup');

/**
 * Returns the same object if the flag already has the value, so a second result for "tasks" leaves
 * loadedCollections identical for whoever compares by reference. A key not listed yet is
 * undefined, which differs from false too, and is therefore added.
 */
const withFlag = (flags: Readonly<Record<string, boolean>>, key: string, flag: boolean) =>
  flags[key] === flag ? flags : { ...flags, [key]: flag };

export const applicationReducer = reducerOf<ApplicationState>(initialState, {
  LISTENER_RESPONSE: (state, action) => {
    const storeKey = action.meta?.storeAs;
    const next = takeFilterRows(state, action);
    return {
      ...next,
      // Any result may be the write that a control waits for.
      showSpinnerIds: initialState.showSpinnerIds,
      loadedCollections: storeKey ? withFlag(next.loadedCollections, storeKey, true) : next.loadedCollections,
      requesting: storeKey ? withFlag(next.requesting, storeKey, false) : next.requesting,
    };
  },
  UPDATE_REQUESTING: (state, { payload }) => ({
    ...state,
    requesting: withFlag(state.requesting, payload, true),
  }),

  // A new view starts without a selection, because the selected rows may not be in it. The
  // filtered rows are dropped as well unless lastFilter is 'FILTER'; the popup's rows go in either
  // case.
  SET_FILTER: (state, { payload }) => ({
    ...state,
    selectedData: initialState.selectedData,
    selectedDataById: initialState.selectedDataById,
    filteredData: payload.lastFilter === 'FILTER' ? state.filteredData : initialState.filteredData,
    filteredDataForPopup: initialState.filteredDataForPopup,
    isLoadingFilter: false,
    startLoadingFilter: null,
  }),
  UPDATE_FILTERED_DATA: takeFilterRows,
  // Notes the time along with the flag. SET_FILTER later resets both.
  UPDATE_LOADING_FLAG: (state, action) => ({
    ...take('isLoadingFilter')(state, action),
    startLoadingFilter: Date.now(),
  }),
  ...forAll(['UPDATE_SELECTED_DATA', 'TOGGLE_SELECT'], take('selectedData', 'selectedDataById')),
  UPDATE_CLIPBOARD_TASK_IDS: set('clipboardTaskIds'),

  TOGGLE_POP_UP: set('popUpArgs'),
  // Resets popUpArgs alone; alert, global popup and snackbar have their own fields and stay.
  CLOSE_ALL_POPUPS: (state) => ({ ...state, popUpArgs: popUpDefaults }),
  TOGGLE_ALERT_POP_UP: take('alertPopUpArgs'),
  TOGGLE_GLOBAL_POP_UP: take('globalPopUpArgs'),
  TOGGLE_SNACKBAR: take('snackbarArgs'),
  SET_ALERT_CONTENT: set('alertContent'),
  UPDATE_SELECTED_TIME_MAP_BY_POPUP: take('selectedTimeMapsByPopup'),
  UPDATE_SELECTED_TAGS_BY_POPUP: take('selectedTagsByPopup'),
  UPDATE_SELECTED_BUDGETS_BY_POPUP: take('selectedBudgetsByPopup'),
  UPDATE_SELECTED_DATE_RANGE_BY_POPUP: take('selectedDateRangeByPopup'),
  UPDATE_SELECTED_COLOR_BY_POPUP: take('selectedColorByPopUp'),
  UPDATE_SELECTED_FILTER_OBJECT_BY_POPUP: take('selectedFilterObjectByPopup'),

  SHOW_FULL_PAGE_SPINNER: take('showFullPageSpinner', 'showFullPageSpinnerRescheduleIcon'),
  UPDATE_SHOW_SPINNER_ID: set('showSpinnerIds'),
  UPDATE_SCHEDULING_IN_PROGRESS: takePresent('schedulingInProgress'),
  VALIDATION_IN_PROGRESS: take('validationInProgress'),
  SET_ONLINE: set('online'),
  SET_CALENDAR_CURRENT_DATE: set('calendarCurrentDate'),
  SET_TODAY: set('today'),
  SET_HEAT_MAP_TYPE: set('heatMapType'),
  MAIN_LEFT_PANE_SELECTED_ID: set('mainLeftPaneSelectedId'),
  SET_EXPANDED_EXPANSION_PANELS: set('expandedExpansionPanels'),
  // With ?? a false ends the progress, while with || a false leaves the button as it was: once
  // shown, it stays shown.
  ON_BOARDING_IN_PROGRESS: (state, { payload }) => ({
    ...state,
    onBoardingInProgress: payload.onBoardingInProgress ?? state.onBoardingInProgress,
    showOnBoardingButton: payload.showOnBoardingButton || state.showOnBoardingButton,
  }),

  // An empty list is truthy and replaces the old one. A level of 0 counts as none: with 3 in the
  // state, 0 leaves 3.
  UPDATE_PRIORITY_MASTER_LIST: (state, { payload }) => ({
    ...state,
    priorityMasterList: payload.priorityMasterList || state.priorityMasterList,
    defaultPriorityLevel: payload.defaultPriorityLevel || state.defaultPriorityLevel,
  }),
  // The counts come from the payload's map, not from the one in the state. Whoever sends just
  // cherryPickIds must set preventOfCalculateTimeMaps, or the counts become empty.
  UPDATE_BOARD_DATA: (state, action) => {
    const next = takePresent('priorityMap', 'cherryPickIds', 'zoneMetricMap')(state, action);
    const { preventOfCalculateTimeMaps, priorityMap } = action.payload;
    return preventOfCalculateTimeMaps
      ? next
      : { ...next, boardTimeMaps: getBoardTimeMaps(priorityMap ?? undefined) };
  },
  SET_AWAITING_PREPARE_KANBAN_DATA: take('awaitingPrepareKanbanData'),
  KANBAN_DRAG_AND_DROP_IN_PROGRESS: take('kanbanDragAndDropInProgress'),
  // The field is not in the initial state, so the first toggle turns undefined into true.
  UPDATE_CHERRY_PICK_MODE: (state) => ({ ...state, cherryPickMode: !state.cherryPickMode }),
  UPDATE_CHERRY_PICK_LIST: (state, { payload }) => ({
    ...state,
    cherryPickIds: togglePick(state.cherryPickIds, payload),
  }),
});

/**
 * Removes the pick if it is there and appends it otherwise. With picks t1 and t1 in session number
 * 2, toggling t1 without a session removes the first alone, since undefined differs from 2.
 */
function togglePick(
  picks: ApplicationState['cherryPickIds'],
  { taskId, sessionId }: ActionOf<'UPDATE_CHERRY_PICK_LIST'>['payload'],
): ApplicationState['cherryPickIds'] {
  if (!taskId) return picks;
  // Sessions are compared by start and number, because two objects for the same session need not
  // be identical. A null session and a missing one match.
  const others = picks.filter(
    (pick) =>
      pick.taskId !== taskId ||
      pick.sessionId?.start !== sessionId?.start ||
      pick.sessionId?.number !== sessionId?.number,
  );
  // A shorter list means that the pick was found, so this call switches it off.
  if (others.length < picks.length) return others;
  return [...picks, sessionId ? { taskId, sessionId } : { taskId }];
}
