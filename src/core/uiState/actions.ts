import { shallowEqual } from 'react-redux';
import {
  getExpandedExpansionPanels,
  getLastFilter,
  getSelectedData,
  getSelectedDataById,
  populateSelectedDataById,
} from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { ApplicationState, ListRow } from '@/core/store/state';
import { ExpandCollapseAction, type SPINNER_ACTION_TYPE } from '@/core/vocabulary';
import { getItemUniqueKey } from './itemKeys';

export * from './workingSelections';

type State = ApplicationState;

/** An action whose payload is the whole new value of one field. */
const setter =
  <Field extends keyof State>(type: ActionType) =>
  (payload: State[Field]) => ({ type, payload });

/** An action whose payload names the one field that it replaces. */
const fieldSetter =
  <Field extends keyof State>(type: ActionType, field: Field) =>
  (value: State[Field]) => ({ type, payload: { [field]: value } });

export const setAlertContent = setter<'alertContent'>(ActionType.SET_ALERT_CONTENT);
/** The id of the drawer's entry that shows as selected. */
export const setMainLeftPaneSelectedId = setter<'mainLeftPaneSelectedId'>(
  ActionType.MAIN_LEFT_PANE_SELECTED_ID,
);
export const setOnline = setter<'online'>(ActionType.SET_ONLINE);
export const setCalendarCurrentDate = setter<'calendarCurrentDate'>(ActionType.SET_CALENDAR_CURRENT_DATE);
export const setHeatMapType = setter<'heatMapType'>(ActionType.SET_HEAT_MAP_TYPE);
export const setClipboardTaskIds = setter<'clipboardTaskIds'>(ActionType.UPDATE_CLIPBOARD_TASK_IDS);

/** An empty record takes the toast, the alert or the popup away. */
export const toggleSnackbar = fieldSetter(ActionType.TOGGLE_SNACKBAR, 'snackbarArgs');
export const toggleAlertPopUp = fieldSetter(ActionType.TOGGLE_ALERT_POP_UP, 'alertPopUpArgs');
export const toggleGlobalPopUp = fieldSetter(ActionType.TOGGLE_GLOBAL_POP_UP, 'globalPopUpArgs');

export const toggleShowFullPageSpinner = (show: boolean, withRescheduleIcon?: boolean) => ({
  type: ActionType.SHOW_FULL_PAGE_SPINNER,
  payload: {
    showFullPageSpinner: show,
    showFullPageSpinnerRescheduleIcon: show && withRescheduleIcon,
  },
});

/** Adds a row to the selection, or removes every copy of it. */
export const toggleSelect =
  (row: ListRow, action: ExpandCollapseAction, isAdvancedFilter?: boolean): Operation =>
  (dispatch, getState) => {
    const state = getState();
    const view = getLastFilter(state);
    const keyOf = (item: ListRow) => getItemUniqueKey(item, view, isAdvancedFilter);
    const key = keyOf(row);
    const selected = getSelectedData(state);
    const selectedData =
      action === ExpandCollapseAction.ADD
        ? [...selected, row]
        : selected.filter((other) => keyOf(other) !== key);
    const selectedDataById = populateSelectedDataById(selectedData, view, isAdvancedFilter);
    dispatch({ type: ActionType.TOGGLE_SELECT, payload: { selectedData, selectedDataById } });
  };

/** Replaces the selection. Rows that only changed their contents are not stored again. */
export const updateSelectedData =
  (selectedData: readonly ListRow[], isAdvancedFilter?: boolean): Operation =>
  (dispatch, getState) => {
    const state = getState();
    const selectedDataById = populateSelectedDataById(selectedData, getLastFilter(state), isAdvancedFilter);
    if (shallowEqual(selectedDataById, getSelectedDataById(state))) return;
    dispatch({ type: ActionType.UPDATE_SELECTED_DATA, payload: { selectedData, selectedDataById } });
  };

/** Marks a control as waiting for a write. */
export const addShowSpinnerId =
  (elementId: string, kind: SPINNER_ACTION_TYPE): Operation =>
  (dispatch, getState) => {
    const payload = { ...getState().applicationReducer.showSpinnerIds, [elementId]: kind };
    dispatch({ type: ActionType.UPDATE_SHOW_SPINNER_ID, payload });
  };

export const removeShowSpinnerId =
  (elementId: string): Operation =>
  (dispatch, getState) => {
    const { [elementId]: _removed, ...payload } = getState().applicationReducer.showSpinnerIds;
    dispatch({ type: ActionType.UPDATE_SHOW_SPINNER_ID, payload });
  };

export const setExpandedExpansionPanels =
  (key: string, isExpanded: boolean): Operation =>
  (dispatch, getState) => {
    const payload = { ...getExpandedExpansionPanels(getState()), [key]: isExpanded };
    dispatch({ type: ActionType.SET_EXPANDED_EXPANSION_PANELS, payload });
  };

/** A new document id, free in every collection. Nothing is written. */
export const getEmptyDocId =
  (_collection: string): Operation<string> =>
  (_dispatch, _getState, { getFirestore }) =>
    getFirestore().newId();
