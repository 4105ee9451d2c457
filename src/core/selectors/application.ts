import type { PriorityLevel } from '@/core/documents';
import { anyEmpty, gettersOf, noEntries, noItems } from '@/core/getters/field';
import type { DateRange, RootState } from '@/core/store/state';

const field = gettersOf<RootState>();

// Spinners, flags and loading
export const getSchedulingInProgress = field('applicationReducer.schedulingInProgress', false);
export const getShowFullPageSpinner = field('applicationReducer.showFullPageSpinner', false);
export const getShowFullPageSpinnerRescheduleIcon = field(
  'applicationReducer.showFullPageSpinnerRescheduleIcon',
  false,
);
/** Whether the service can be reached. */
export const getOnline = field('applicationReducer.online', true);
export const getLoadedCollections = field('applicationReducer.loadedCollections');

/** Whether each listener has delivered at least once since the sign-in. */
export const isAllDataLoaded = (state: RootState): boolean =>
  Object.values(getLoadedCollections(state)).every((isLoaded) => isLoaded === true);

export const getRequestingByCollection = (state: RootState, storeKey: string): boolean | undefined =>
  state.applicationReducer?.requesting?.[storeKey];

// What popups chose without writing it to a task
const noDateRange: DateRange = Object.freeze({ startDate: null, endDate: null, type: null });

export const getSelectedTimeMapsByPopup = field('applicationReducer.selectedTimeMapsByPopup', noItems);
export const getSelectedTagsByPopup = field('applicationReducer.selectedTagsByPopup', noItems);
export const getSelectedBudgetsByPopup = field('applicationReducer.selectedBudgetsByPopup', noItems);
export const getSelectedColorByPopUp = field('applicationReducer.selectedColorByPopUp', null);
export const getSelectedDateRangeByPopup = field('applicationReducer.selectedDateRangeByPopup', noDateRange);
export const getSelectedFilterObjectByPopup = field('applicationReducer.selectedFilterObjectByPopup', false);

// Priority levels and priority board
/** A new list each time, which the caller may sort in place. */
export const getPriorityMasterList = (state: RootState): PriorityLevel[] => [
  ...state.applicationReducer.priorityMasterList,
];
export const getDefaultPriorityLevel = field('applicationReducer.defaultPriorityLevel');
export const getBoardData = field('applicationReducer.priorityMap');
export const getCherryPickIds = field('applicationReducer.cherryPickIds');
export const getZoneMetricMap = field('applicationReducer.zoneMetricMap');
export const getKanbanDragAndDropInProgress = field('applicationReducer.kanbanDragAndDropInProgress', false);

// Others
export const getExpandedExpansionPanels = field(
  'applicationReducer.expandedExpansionPanels',
  noEntries,
  anyEmpty,
);
export const getMainLeftPaneSelectedId = field('applicationReducer.mainLeftPaneSelectedId');
export const getToday = field('applicationReducer.today');
