import { getAdvancedFilterId } from '@/core/getters/advancedFilter';
import {
  getAdvanceFilterById,
  getFilteredData,
  getInboxNodeId,
  getLastFilter,
  getRootNodeId,
  getSelectedAdvanceFilter,
  getToggleFilter,
} from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { ToggleFilter } from '@/core/store/state';
import { ViewFilter } from '@/core/vocabulary';
import { applyToggleFilterOnAdvancedFilterItems } from '@/data/filters/engine';
import { doPlanFilter } from '@/queries/plans';
import { doTaskFilter } from '@/queries/views';
import { doEventFilter } from '@/services/calendar/eventsOfView';
import { getRootIdOfBreadCrumbs, updateBreadCrumbsStack, zoomIn } from './zoom';

/** Works out a view's lists from scratch and stores them in one action, so that the screens change once. */
const showView =
  (view: ViewFilter): Operation =>
  (dispatch, getState) => {
    const state = getState();
    dispatch({
      type: ActionType.SET_FILTER,
      payload: {
        ...doTaskFilter(dispatch, view, state),
        ...doPlanFilter(dispatch, view, state),
        ...doEventFilter(dispatch, view, state),
      },
    });
  };

/** Chooses what the list screens show. The outline is chosen by zooming into it. */
export const loadFilter =
  (view: ViewFilter): Operation =>
  (dispatch, getState) => {
    switch (view) {
      case ViewFilter.INBOX: {
        const inboxId = getInboxNodeId(getState());
        if (inboxId) dispatch(zoomIn(inboxId));
        break;
      }
      // Their rows come from the commands on saved filters and on the board.
      case ViewFilter.FILTER:
      case ViewFilter.BOARD:
        dispatch({ type: ActionType.SET_FILTER, payload: { lastFilter: view } });
        break;
      default:
        dispatch(showView(view));
    }
  };

/** Changes the quick filter by the options that are given, and applies it to what is shown. */
export const setToggleFilter =
  (
    planOption?: ToggleFilter['planOption'] | null,
    completeOption?: ToggleFilter['completeOption'] | null,
    zoneOption?: ToggleFilter['zoneOption'] | null,
  ): Operation =>
  (dispatch, getState) => {
    const state = getState();
    const toggleFilter: ToggleFilter = {
      ...getToggleFilter(state),
      ...(planOption && { planOption }),
      ...(completeOption && { completeOption }),
      ...(zoneOption && { zoneOption }),
    };
    dispatch({ type: ActionType.SET_TOGGLE_FILTER, payload: { toggleFilter } });

    const view = getLastFilter(state);
    switch (view) {
      case ViewFilter.FILTER: {
        const selected = getSelectedAdvanceFilter(state);
        if (!selected) break;
        // Rows that a stricter choice took away come back when the saved filter runs again.
        const filteredData = applyToggleFilterOnAdvancedFilterItems(
          getFilteredData(state),
          toggleFilter,
          getAdvanceFilterById(state, getAdvancedFilterId(selected)),
        );
        dispatch({ type: ActionType.UPDATE_FILTERED_DATA, payload: { filteredData } });
        break;
      }
      case ViewFilter.TREE:
      case ViewFilter.INBOX:
        dispatch(updateBreadCrumbsStack(dispatch(getRootIdOfBreadCrumbs()) ?? getRootNodeId(state)));
        break;
      // Its rows stay until the view is loaded again.
      case ViewFilter.SUGGESTION:
        break;
      default:
        dispatch(showView(view));
    }
  };
