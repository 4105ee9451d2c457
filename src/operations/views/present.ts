import { convertToValidDateFormat, getStartOfToday } from '@/core/dates';
import {
  getFilteredEvents,
  getFilteredTasks,
  getLastFilter,
  getSchedulingInProgress,
  getToday,
  getToggleFilter,
  getUser,
} from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { EventState, RootState } from '@/core/store/state';
import { keepList } from '@/core/utils';
import type { ViewFilter } from '@/core/vocabulary';
import { loadDatedCollections } from '@/data/listeners/load';
import { doPlanFilter, getFilteredPlans } from '@/queries/plans';
import { listTasksOfView } from '@/queries/views';
import { doEventFilter } from '@/services/calendar/eventsOfView';

/** What the lists on screen are worked out from. While all of it stays the same, so do they. */
export const getSourcesOfLists = (state: RootState): readonly unknown[] => [
  state.firestore.data,
  getUser(state),
  getToggleFilter(state),
  getToday(state),
  getSchedulingInProgress(state),
];

/**
 * Works the shown view out again, as it would open now. What stayed the same keeps its object, and nobody sees a
 * spinner. The outline keeps itself up to date with each document.
 */
export const refreshView =
  (view: ViewFilter): Operation =>
  (dispatch, getState) => {
    const state = getState();
    if (getLastFilter(state) !== view) return;
    const tasks = getFilteredTasks(state);
    const plans = getFilteredPlans(state);
    const events: EventState['filteredEvents'] = getFilteredEvents(state);
    const filteredTasks = keepList(tasks, listTasksOfView(view, state));
    const filteredPlans = keepList(plans, doPlanFilter(null, view, state).filteredPlans);
    const filteredEvents = keepList(events, doEventFilter(null, view, state).filteredEvents);
    if (filteredTasks === tasks && filteredPlans === plans && filteredEvents === events) return;
    dispatch({
      type: ActionType.LISTENER_RESPONSE,
      payload: { filteredTasks, filteredPlans, filteredEvents },
    });
  };

/**
 * Tells the store which day it is. Called whenever that may have changed, it is the one place from which lists, labels
 * and the listeners' windows learn of a new day.
 */
export const noticeDay = (): Operation => (dispatch, getState) => {
  const today = convertToValidDateFormat(getStartOfToday());
  if (today === getToday(getState())) return;
  dispatch({ type: ActionType.SET_TODAY, payload: today });
  dispatch(loadDatedCollections());
};
