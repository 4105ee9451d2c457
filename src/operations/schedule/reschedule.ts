import { getNowEpoch } from '@/core/dates';
import { Logger } from '@/core/logging/logger';
import { ApiService } from '@/core/rest/apiService';
import { getIdToken, getLastFilter, getSchedulingInProgress, schedulingInProgress } from '@/core/selectors';
import { ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { removeShowSpinnerId, toggleShowFullPageSpinner } from '@/core/uiState/actions';
import { ElementIds } from '@/core/uiState/elementIds';
import { MessageType, ViewFilter } from '@/core/vocabulary';
import { prepareKanbanData } from '@/operations/priorities';
import { checkDataValidityAndHandleTrashedItems } from '@/operations/tasks/housekeeping';
import { loadFilter } from '@/operations/views/selection';

/** Milliseconds between two looks at whether the schedule is still arriving. */
const POLL_INTERVAL = 250;

const viewsOfSchedule: readonly ViewFilter[] = [
  ViewFilter.TODAY,
  ViewFilter.NEXT_7_DAYS,
  ViewFilter.MOBILE_CALENDAR,
  ViewFilter.SUGGESTION,
];

const setRunning =
  (isRunning: boolean): Operation =>
  (dispatch) => {
    dispatch({
      type: ActionType.UPDATE_SCHEDULING_IN_PROGRESS,
      payload: { schedulingInProgress: isRunning },
    });
    dispatch(toggleShowFullPageSpinner(isRunning, isRunning));
    if (!isRunning) dispatch(removeShowSpinnerId(ElementIds.rescheduleButtonId));
  };

/**
 * "Update Schedule". The server's answer carries no schedule: that comes through the listeners, so the run ends
 * when they have fallen quiet. The answer comes then, and tells whether there is a new schedule.
 */
export const reschedule =
  (): Operation<Promise<boolean>> =>
  async (dispatch, getState, { getFirebase, batch }) => {
    const { uid } = getState().firebase.auth;
    // Signing out has reset what the run has set.
    const isSameAccount = () => getState().firebase.auth.uid === uid;
    Logger.sendEventLog('rescheduled_clicked', { uid, now_epoch: getNowEpoch() });
    dispatch(setRunning(true));
    const clickTime = getNowEpoch();
    ShareCodeValues.keepFilteredData = false;
    dispatch(checkDataValidityAndHandleTrashedItems());

    try {
      await ApiService.reschedule(() => getIdToken(getFirebase()));
    } catch (error) {
      if (!isSameAccount()) return false;
      batch(() => {
        dispatch({ type: ActionType.RESCHEDULE_ERROR, payload: { error, type: MessageType.FATAL_ERROR } });
        dispatch(setRunning(false));
      });
      return false;
    }

    ShareCodeValues.lastUpdateTimestampInData = getNowEpoch();
    do await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL));
    while (schedulingInProgress(getState(), clickTime));
    if (!isSameAccount()) return false;
    batch(() => dispatch(finishRun()));
    return true;
  };

const finishRun = (): Operation => (dispatch, getState) => {
  // Read only now: loading the view of a second ago would take the user back to it.
  const view = getLastFilter(getState());
  dispatch(setRunning(false));
  dispatch({ type: ActionType.RESCHEDULE_SUCCESS });
  if (viewsOfSchedule.includes(view)) dispatch(loadFilter(view));
  if (view === ViewFilter.BOARD) return;

  // The board isn't shown, so it waits until the view has painted. A new run keeps its spinner.
  const { uid } = getState().firebase.auth;
  setTimeout(() => {
    if (getState().firebase.auth.uid !== uid || getSchedulingInProgress(getState())) return;
    dispatch(prepareKanbanData(ShareCodeValues.boardLastFilterObjectInShareCode, true));
  });
};
