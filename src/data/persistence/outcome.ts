import type { UnknownAction } from '@reduxjs/toolkit';
import { Logger } from '@/core/logging/logger';
import { ActionType } from '@/core/store/actionTypes';
import type { AppDispatch, Operation } from '@/core/store/operation';
import type { TaskState } from '@/core/store/state';
import { MessageType } from '@/core/vocabulary';
import type { ServiceTexts } from '@/model/changes/changes';
import { ServiceMessages } from '@/model/changes/messages';
import { integrityError } from './check';
import type { Subjects } from './gone';

const { errorItemIsGone, errorParentIsGone } = ServiceMessages;

/** What a command does and says once its write has ended. */
export interface Outcome extends ServiceTexts {
  /** Names the command. It is never dispatched: what the write changed comes through the listeners. */
  readonly successType: ActionType;
  /** Takes every report to the error display, also warnings and information. */
  readonly errorType: ActionType;
  readonly about?: Subjects;
  /** Runs whatever became of the write, for example to take away a spinner. */
  readonly followUp?: UnknownAction | Operation<unknown>;
  readonly mapOfAddedTasksWithFakeId?: TaskState['mapOfAddedTasksWithFakeId'];
}

/** The priority board waits for these two commands. */
const boardActions: Readonly<Partial<Record<ActionType, UnknownAction>>> = {
  UPDATE_PRIORITY_MASTER_LIST_SUCCESS: {
    type: ActionType.SET_AWAITING_PREPARE_KANBAN_DATA,
    payload: { awaitingPrepareKanbanData: true },
  },
  KANBAN_ITEM_DRAG_AND_DROP_SUCCESS: {
    type: ActionType.KANBAN_DRAG_AND_DROP_IN_PROGRESS,
    payload: { kanbanDragAndDropInProgress: false },
  },
};

/** Tells the user what became of a write. Nobody needs to wait for it. */
export const handleResponse =
  (write: Promise<void>, outcome: Outcome): Operation =>
  (dispatch, getState) => {
    const { successType, errorType, error, warning, info, mapOfAddedTasksWithFakeId } = outcome;
    const { uid } = getState().firebase.auth;
    // The answer can come hours later, when somebody else has signed in.
    const isSameAccount = () => getState().firebase.auth.uid === uid;
    const report = (type: MessageType, failure: unknown) =>
      dispatch({
        type: errorType,
        payload: { error: typeof failure === 'string' ? { message: failure } : failure, type },
      });

    if (error) {
      runFollowUp(dispatch, outcome);
      report(MessageType.LOGICAL_ERROR, error);
      write.catch((failure: unknown) => {
        // Refused by our own rules: that the command failed has been said already.
        if (typeof failure !== 'string' && isSameAccount()) report(MessageType.FATAL_ERROR, failure);
      });
      return;
    }

    const succeed = () => {
      if (!isSameAccount()) return;
      runFollowUp(dispatch, outcome);
      const boardAction = boardActions[successType];
      if (boardAction) dispatch(boardAction);
      if (mapOfAddedTasksWithFakeId) {
        dispatch({
          type: ActionType.UPDATE_MAP_OF_INSERTED_TASK_WITH_FAKE_ID,
          payload: { mapOfAddedTasksWithFakeId },
        });
      }
      if (warning) report(MessageType.WARING, warning);
      else if (info) report(MessageType.INFO, info);
    };
    const fail = (failure: unknown) => {
      if (!isSameAccount()) return;
      runFollowUp(dispatch, outcome);
      const isGone = failure === errorItemIsGone || failure === errorParentIsGone;
      report(
        isGone || failure === integrityError ? MessageType.LOGICAL_ERROR : MessageType.FATAL_ERROR,
        failure,
      );
      if (warning && !isGone) report(MessageType.WARING, warning);
    };
    write
      .then(succeed, fail)
      .catch((failure) => Logger.logError('handleResponse', null, 'outcome_failed', { error: failure }));
  };

/** One that throws must not make a saved change look lost, nor keep a failure from being told. */
function runFollowUp(dispatch: AppDispatch, { followUp, successType }: Outcome): void {
  const log = (error: unknown) =>
    Logger.logError('handleResponse', null, 'follow_up_failed', { error, successType });
  if (!followUp) return;
  try {
    const result = typeof followUp === 'function' ? dispatch(followUp) : dispatch(followUp);
    Promise.resolve(result).catch(log);
  } catch (error) {
    log(error);
  }
}
