import { Logger } from '@/core/logging/logger';
import {
  getDefaultPriorityLevel,
  getKanbanDragAndDropInProgress,
  getRootNodeId,
  getUser,
} from '@/core/selectors';
import { type FilterObject, ShareCodeValues } from '@/core/shared/shareCodeValues';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import { reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { findRootAndUpdateDefaultPriority } from '@/priorities/masterList';
import { isInLevel } from '@/queries/priorities/numbers';
import { getDirectPriority } from '@/queries/taskPredicates';
import { find } from '@/queries/tasks';
import { type BoardData, prepareKanbanList } from './boardData';
import { setCardIsDragged, updateBoardData } from './cards';
import { withSpinner } from './spinner';

/** Builds the priority board and stores it. */
export const prepareKanbanData = (filterObject: FilterObject | null | undefined, force = false) =>
  withSpinner<BoardData>((dispatch, getState, { batch }) => {
    const state = getState();
    if (getKanbanDragAndDropInProgress(state)) dispatch(setCardIsDragged(false));
    dispatch(keepRootInDefaultLevel());
    const data = prepareKanbanList(state, filterObject, force);
    const { priorityMap, lastFilterObject, zoneDurationMap } = data;
    ShareCodeValues.boardLastFilterObjectInShareCode = lastFilterObject;
    batch(() => {
      dispatch({
        type: ActionType.SET_AWAITING_PREPARE_KANBAN_DATA,
        payload: { awaitingPrepareKanbanData: false },
      });
      dispatch(updateBoardData({ priorityMap, cherryPickIds: [], zoneMetricMap: zoneDurationMap }));
    });
    return data;
  });

const keepRootInDefaultLevel =
  (): Operation =>
  (dispatch, getState, { getFirestore }) => {
    const state = getState();
    const root = find(getRootNodeId(state), state);
    const defaultPriorityLevel = getDefaultPriorityLevel(state);
    if (!root || isInLevel(getDirectPriority(root), defaultPriorityLevel)) return;
    const user = getUser(state)?.id;
    const details = { rootNode: root.id, user, defaultPriorityLevel };
    Logger.logError('prepareKanbanData', user, 'root_with_invalid_priority', details);
    const tasks = findRootAndUpdateDefaultPriority(state, getFirestore(), defaultPriorityLevel);
    dispatch(writeChanges({ tasks }, reportAs('UPDATE_TASK')));
  };
