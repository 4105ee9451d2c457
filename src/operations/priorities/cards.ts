import type { SessionId, Task } from '@/core/documents';
import { getBoardData } from '@/core/selectors';
import type { ActionOf } from '@/core/store/actions';
import { ActionType } from '@/core/store/actionTypes';
import type { Operation } from '@/core/store/operation';
import type { BoardCard } from '@/core/store/state';
import { type Changes, mergeChanges, type UpdateObject } from '@/model/changes/changes';
import { getSessionProps } from '@/model/recurrence/exceptions';
import { type Board, checkAndEditCardPros } from '@/priorities/board/cards';
import {
  type CardTarget,
  followTaskChanges,
  moveCard,
  removeTaskCards,
  replaceCard,
} from '@/priorities/board/moves';

export const updateBoardData = (payload: ActionOf<'UPDATE_BOARD_DATA'>['payload']) => ({
  type: ActionType.UPDATE_BOARD_DATA,
  payload,
});

export const updatePriorityMap = (priorityMap: Board) => updateBoardData({ priorityMap });

/** Keeps the cards in step with a command. A board without any costs it nothing. */
export const changeCards =
  (change: (board: Board) => Board): Operation =>
  (dispatch, getState) => {
    const board = getBoardData(getState());
    if (Object.values(board).every((cards) => cards.length === 0)) return;
    const changed = change(board);
    if (changed !== board) dispatch(updatePriorityMap(changed));
  };

/** The cards of changed tasks follow them to another level, or leave the board. */
export const handleTaskChangesForBoardItem = (tasks: Changes<Task> = {}, isRemoval = false) =>
  changeCards((board) =>
    isRemoval ? removeTaskCards(board, Object.keys(tasks)) : followTaskChanges(board, tasks),
  );

/** The card of a session takes over what a write of its task stores for it. */
export const refreshSessionCard = (
  update: UpdateObject<Task> | undefined,
  sessionId: SessionId | undefined,
) =>
  changeCards((board) => {
    const task = update && mergeChanges<Task>(update.original, update.changes);
    const sessionProps = getSessionProps(task, sessionId).exception;
    return task && sessionProps ? replaceCard(board, { task, sessionProps }, { task, sessionProps }) : board;
  });

export const handleMoveCardInKanBan =
  (
    item: BoardCard | null | undefined,
    target: CardTarget = {},
    preventOfCalculateTimeMaps?: boolean,
  ): Operation =>
  (dispatch, getState) => {
    if (!item) return;
    const state = getState();
    const priorityMap = moveCard(getBoardData(state), checkAndEditCardPros(state, item), target);
    dispatch(updateBoardData({ priorityMap, preventOfCalculateTimeMaps }));
  };

export const setCardIsDragged = (kanbanDragAndDropInProgress: boolean) => ({
  type: ActionType.KANBAN_DRAG_AND_DROP_IN_PROGRESS,
  payload: { kanbanDragAndDropInProgress },
});
