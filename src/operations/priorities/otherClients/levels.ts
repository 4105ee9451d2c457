import type { ColorObject, PriorityLevel } from '@/core/documents';
import { getBoardData } from '@/core/selectors';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { ChangeSet, ServiceTexts } from '@/model/changes/changes';
import { reportAs } from '@/operations/commands';
import { writeChanges } from '@/operations/frame';
import { updatePriorityMap } from '@/operations/priorities/cards';
import { withSpinner } from '@/operations/priorities/spinner';
import * as rules from '@/priorities/masterList';

/** Once it is written, the board counts as waiting for a new build. */
const writeLevels = (changes: ChangeSet & ServiceTexts) =>
  writeChanges(changes, {
    ...reportAs('UPDATE_USER'),
    successType: ActionType.UPDATE_PRIORITY_MASTER_LIST_SUCCESS,
  });

export const addNewPriorityToMaterList = (name: string) =>
  withSpinner<boolean>((dispatch, getState, { getFirestore }) => {
    const { newPriority, ...changes } = rules.addPriorityToMasterList(getState(), getFirestore(), name);
    if (newPriority)
      dispatch(updatePriorityMap({ ...getBoardData(getState()), [newPriority.priorityLevel]: [] }));
    return dispatch(writeLevels(changes));
  });

export const removePriorityFromMaterList = (level: number) =>
  withSpinner<boolean>((dispatch, getState, { getFirestore }) =>
    dispatch(writeLevels(rules.removePriorityFromMasterList(getState(), getFirestore(), level))),
  );

/** Takes the levels in their new order. */
export const dragAndDropInPriorityMasterList = (levels: readonly PriorityLevel[]) =>
  withSpinner<boolean>((dispatch, getState, { getFirestore }) =>
    dispatch(writeLevels(rules.dragAndDropInMasterList(getState(), getFirestore(), levels))),
  );

export const updatePriority =
  (
    level: number,
    name: string,
    isDefault?: boolean,
    color?: ColorObject,
    longName?: string,
  ): Operation<boolean> =>
  (dispatch, getState, { getFirestore }) => {
    const edit = { name, isDefault, color, longName };
    const changes = rules.updatePriorityInMasterList(getState(), getFirestore(), level, edit);
    return dispatch(
      changes.needToRefreshKanbanBoard
        ? withSpinner(writeLevels(changes))
        : writeChanges(changes, reportAs('UPDATE_USER')),
    );
  };
